/*
 * Fills an HTML template with one item and shows it in a web page that covers the view. The way
 * back into the program is a link: shouldLoad sees an address before it loads, takes one that
 * begins with BuyLink as a purchase, runs buy_ and refuses the load.
 */
#include "app/example/goods_page.h"

#include "kit/palette.h"

static constexpr auto BuyLink = "example://buy";

// Takes the picture, the name, the price and the link.
static constexpr auto Page = R"(<!doctype html>
<meta name="viewport" content="width=device-width, initial-scale=1">
<style>
  body { margin: 0; font: 14px/1.5 "Liberation Sans", "Noto Sans CJK SC"; color: #323232 }
  img { display: block; width: 100vw; height: 220px; object-fit: contain; padding: 10px 0; background: #fafafa }
  main { padding: 12px 15px }
  h1 { margin: 0; font-size: 15px }
  b { display: block; margin: 4px 0 8px; font-size: 20px; font-weight: normal; color: #ff463c }
  a { display: block; border-radius: 3px; line-height: 40px; text-align: center; text-decoration: none;
      color: white; background: #ff463c }
  input { box-sizing: border-box; width: 100%; height: 36px; margin-bottom: 10px; padding: 0 10px;
          border: 1px solid #dcdcdc; border-radius: 3px; outline: none; font: inherit }
  h2 { margin: 20px 0 4px; padding-left: 8px; border-left: 3px solid #ff463c; font-size: 15px; line-height: 1 }
  p { margin: 8px 0; color: #969696 }
</style>
<img src="data:image/png;base64,%1">
<main>
  <h1>%2</h1>
  <b>%3</b>
  <input placeholder="给卖家留言">
  <a href="%4">加入购物车</a>
  <h2>配送</h2><p>由 Velora 发货。上午 11 点前下单，当天送达。</p>
  <h2>售后</h2><p>七天无理由退货，十五天内质量问题免费换新。</p>
</main>)";

// The goods are copied into the page, because a purchase can make the screen below replace the
// list that they came from.
GoodsPage::GoodsPage(const Goods &goods, Action<const Goods &> buy)
    : goods_(goods)
    , buy_(std::move(buy))
{
}

void GoodsPage::viewDidLoad()
{
    setTitle("商品详情");
    view().setBackground(Palette::white);

    ui::WebPage &page = view().add(make<ui::WebPage>(view().bounds()));
    page.setResizing(ui::FlexibleSize);
    page.setDelegate(this);
    // Inlined as base64, so the page has no second address to fetch. The 220 matches the height of
    // img in the style sheet.
    const QString picture = goods_.picture().resized({ 220, 220 }).png().toBase64();
    // One call with four arguments replaces the markers in a single pass, so a "%2" inside a name
    // stays as it is. Chained calls would fill it in. The name is escaped because it lands in
    // markup.
    page.loadHtml(QString(Page).arg(picture, goods_.name.toHtmlEscaped(), goods_.price(), BuyLink));
}

bool GoodsPage::shouldLoad(ui::WebPage &, const QString &url, bool)
{
    if (!url.startsWith(BuyLink))
        return true;
    buy_(goods_);
    return false;
}
