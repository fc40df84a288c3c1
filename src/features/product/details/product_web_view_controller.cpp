/*
 * Shows one HTML section of a product's description above the buy bar. The category picks the
 * source: the picture description is fetched through the loader and shown when the reply comes,
 * while the other three sections are already in the product and are loaded at once. Those three
 * are first recoloured to a grey background.
 */
#include "features/product/details/product_web_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "features/reviews/buy_bar.h"

// Replaces exact strings, so markup with other spacing or letter case passes through unchanged.
// The padding is put inside the style attribute right after the colour, so it must begin with a
// semicolon.
static QString onGreyGround(QString html, const QString &padding = {})
{
    return html.replace("background-color:#ffffff", "background-color:#efefef")
        .replace(R"(<body style="background-color: transparent">)",
            R"(<body style="background-color: #EFEFEF)" + padding + R"(">)");
}

ProductWebViewController::ProductWebViewController(
    const QString &category, const ProductV2 &product, const Ref<ui::View> &buyBar)
    : category_(category)
    , productInfo_(product)
    , buyBar_(buyBar)
{
}

void ProductWebViewController::viewDidLoad()
{
    setTitle(category_);
    ui::View &content = addContentAbove(buyBar_, *this);
    content.add(webView_).setFrame(content.bounds());
    webView_->setResizing(ui::FlexibleHeight);
    webView_->setUp({ .showsBar = true });
    // Has to be set up before loadSection, which may start the loader straight away.
    loader_.setUp(content, { .toast = LoaderOptions::Toast::Always });
    loadSection();
}

// Logs the section and fills the page. A category that matches none of the four titles does
// neither.
void ProductWebViewController::loadSection()
{
    constexpr auto TextPadding = ";padding-left:10px;padding-right:10px;padding-top:5px";
    const ProductInfoNewV2 &product = *productInfo_.productInfoNew;
    const ProductDesc &description = *productInfo_.productDesc;
    const auto log
        = [&](LogEvent event) { UserOperateLog::addUserOperate(LogPage::Product, event, { product.product_id }); };

    if (category_ == "图文详情") {
        log(LogEvent::Description);
        // Set before the request, so the page is already adjusted when the HTML arrives.
        webView_->page().setFitsWidth(true);
        loader_.load();
    } else if (category_ == "媒体评论") {
        log(LogEvent::MediaReviews);
        webView_->loadHtml(onGreyGround(description.mediafeeback, TextPadding));
    } else if (category_ == "试读章节") {
        log(LogEvent::TrialChapter);
        webView_->loadHtml(onGreyGround(description.extract, TextPadding));
    } else if (category_ == "书摘插画") {
        log(LogEvent::Illustrations);
        // Recoloured but given no padding, so the pictures can use the full width.
        webView_->loadHtml(onGreyGround(description.beautiful_image));
    }
}

// Called by the loader, which also wraps the reply handler, so that request and reply both pass
// through it.
void ProductWebViewController::requestDescription()
{
    const ProductInfoNewV2 &product = *productInfo_.productInfoNew;
    service_.getProductContenthtml(
        product.product_id, product.category_id, loader_.expect(this, &ProductWebViewController::dataDidLoad));
}
