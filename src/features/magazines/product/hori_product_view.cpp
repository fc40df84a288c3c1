/*
 * Loads a product by its id and builds a pop-up from it: paged pictures on the left, and on the
 * right a scrolling column with name, price and choices. update() starts over for each product,
 * from the cache if it can, else through loader_, which calls requestProduct(); both ways end in
 * updateWithProduct(). A press on the cart button checks the choice and sends the item, and
 * didAdd() reports the success.
 */
#include "features/magazines/product/hori_product_view.h"

#include "base/notices.h"
#include "core/images/image_view.h"
#include "core/logs/user_operate_log.h"
#include "features/magazines/product/hori_cart_view.h"
#include "kit/view_parts.h"
#include "shell/cart_count.h"
#include "ui/controls/page_dots.h"
#include "ui/overlays/info_panel.h"
#include "ui/scrolling/scroll_view.h"

namespace {

constexpr QSizeF PopUpSize { 445, 320 };
constexpr double PicturesWidth = 200;
constexpr double PanelSeconds = 2;

class HoriScrollView : public ui::View, public ui::ScrollDelegate {
public:
    explicit HoriScrollView(const QStringList &images)
        : View({ 0, 0, PicturesWidth, PopUpSize.height() })
    {
        auto &row = add(make<ui::ScrollView>(bounds()));
        row.setPaging(true);
        row.setIndicators(false);
        row.setDelegate(this);
        row.setContentSize({ width() * images.size(), height() });
        for (int page = 0; page < images.size(); ++page) {
            auto &picture = row.add(make<VLImageView>(QRectF(0, 0, 180, 180)));
            // A page is 200 wide and a picture 180, so the picture of page 2 has its centre at 100
            // + 400 = 500.
            picture.setPosition(bounds().center() + QPointF(width() * page, 0));
            picture.setImageURL(images[page]);
        }
        add(pageControl_).setCount(images.size());
        pageControl_->setColors(Palette::line, Palette::red);
        pageControl_->setInteractive(false);
    }

private:
    void didScroll(ui::ScrollView &row) override
    {
        // Rounding moves the dot halfway between two pages: an offset of 90 gives 0, one of 110
        // gives 1.
        pageControl_->setCurrent(qRound(row.contentOffset().x() / width()));
    }

    const Ref<ui::PageDots> pageControl_ = make<ui::PageDots>(QRectF(0, 270, PicturesWidth, 20));
};

class HoriBasicInfo : public ui::View {
public:
    explicit HoriBasicInfo(const ProductInfoNewV2 &product)
    {
        const ui::Font font = ui::bold(12);
        // Measured with the font and width of the label below, so the price can sit right under
        // the name. A name 30 high puts the price at 48 and makes the view 73 high.
        const double nameHeight = std::ceil(graphics::textSize(product.product_name, font, { 210, 100 }).height());
        setSize({ PopUpSize.width() - PicturesWidth, nameHeight + 43 });
        addLabel(*this, { 20, 13, 210, nameHeight }, product.product_name, font, MagazineBrown).setLines(0);
        addLabel(*this, { 20, nameHeight + 18, 55, 20 }, "Velora价: ", font, MagazineBrown)
            .setLineBreak(ui::LineBreak::Clip);
        addLabel(*this, { 75, nameHeight + 18, 140, 20 }, "￥ " + product.sale_price, ui::bold(16), Palette::red);
    }
};

}

HoriProductView::HoriProductView(Action<> goToCart)
    : View({ QPointF(), PopUpSize })
    , goToCart_(std::move(goToCart))
    , adding_(this,
          { .waiting = Waiting::none(),
              .doubt = CartCount::Doubt,
              .refused = { this, [this](const VLModel &reply) {
                              ui::showInfoPanel(*this, ui::InfoKind::Error, reply.getErrorMsg(), PanelSeconds);
                          } } })
{
    setBackground(Palette::white);
    loader_.setUp({ .failure = FailureCover::line(), .login = LoaderOptions::Login::Never });
}

void HoriProductView::update(const QString &productId)
{
    // Set before load(), as requestProduct() reads it.
    productId_ = productId;
    // A reply still on its way for the previous product must not fill the view of this one.
    loader_.cancel();
    removeSubviews();
    if (const auto kept = productsDataCache_.constFind(productId); kept != productsDataCache_.cend())
        updateWithProduct(*kept);
    else
        loader_.load();
}

void HoriProductView::requestProduct()
{
    productService_.getProductV2(
        productId_, VLProductService::WholePage, loader_.expect(this, &HoriProductView::productDataDidLoad));
}

void HoriProductView::productDataDidLoad(const ProductV2 &product)
{
    // A reply without an id is shown but not kept, since it has no key to be found by.
    if (!product.productInfoNew->product_id.isEmpty())
        productsDataCache_.insert(product.productInfoNew->product_id, product);
    updateWithProduct(product);
}

void HoriProductView::updateWithProduct(const ProductV2 &product)
{
    add(make<HoriScrollView>(product.productInfoNew->images));

    // Many colours and sizes need more room than there is.
    auto &column = add(make<ui::ScrollView>(bounds().adjusted(PicturesWidth, 0, 0, 0)));
    const auto &header = column.add(make<HoriBasicInfo>(*product.productInfoNew));
    auto &choice
        = column.add(make<HoriCartView>(product, Action<const HoriCartView &>(this, &HoriProductView::cartBtnPressed)));
    // The header is as high as the name needs, so the choices follow its measured height.
    choice.setY(header.height());
    column.setContentSize({ column.width(), choice.frame().bottom() + 10 });
}

void HoriProductView::cartBtnPressed(const HoriCartView &choice)
{
    // A missing choice is asked for first, because itemId() can only name what has been chosen. An
    // empty id is then reported as out of stock, also for a product with several variants and no
    // buttons.
    if (const QString missing = choice.missingName(); !missing.isNull())
        ui::showInfoPanel(*this, ui::InfoKind::Error, "请选择" + missing, PanelSeconds);
    else if (const QString item = choice.itemId(); item.isEmpty())
        ui::showInfoPanel(*this, ui::InfoKind::Error, "该款式暂时缺货", PanelSeconds);
    else
        adding_.sendBy<Cart>(CartCount::thingsIn(item), { this, &HoriProductView::didAdd },
            [item](const CartCount::Done &done) { CartCount::shared().addItems(item, done); });
}

void HoriProductView::didAdd()
{
    UserOperateLog::addUserOperate(LogPage::Magazines, LogEvent::AddToCart);
    notify(UserOperateLog::analyticsNotice,
        Value::dictionary({ { "event", "MagazineCartClick" }, { "label", "画报中点击购物车" } }));
    ui::showInfoPanel(*this, ui::InfoKind::Information, "已成功添加到购物车中！", PanelSeconds);
}
