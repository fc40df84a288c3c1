#include "features/product/details/product_web_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "features/reviews/buy_bar.h"
#include "ui/views/window.h"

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

ProductWebViewController::~ProductWebViewController()
{
    setLoading(false);
}

void ProductWebViewController::viewDidLoad()
{
    setTitle(category_);
    ui::View &content = addContentAbove(buyBar_, *this);
    webView_->setFrame(content.bounds());
    webView_->setResizing(ui::FlexibleHeight);
    webView_->setDelegate(this);
    content.add(webView_);
    progressView_->setFrame({ 0, 0, content.width(), ui::ProgressBar::Height });
    content.add(progressView_).setHidden(true);
    loader_.setUp(content, { .toast = LoaderOptions::Toast::Always });
    loadSection();
}

void ProductWebViewController::viewWillDisappear()
{
    if (!isLoading_)
        return;
    webView_->stop();
    didFailLoad(*webView_); // A page that is stopped says nothing more.
}

void ProductWebViewController::loadSection()
{
    constexpr auto TextPadding = ";padding-left:10px;padding-right:10px;padding-top:5px";
    const ProductInfoNewV2 &product = *productInfo_.productInfoNew;
    const ProductDesc &description = *productInfo_.productDesc;
    const auto log
        = [&](LogEvent event) { UserOperateLog::addUserOperate(LogPage::Product, event, { product.product_id }); };

    if (category_ == "图文详情") {
        log(LogEvent::Description);
        webView_->setFitsWidth(true);
        loader_.load();
    } else if (category_ == "媒体评论") {
        log(LogEvent::MediaReviews);
        webView_->loadHtml(onGreyGround(description.mediafeeback, TextPadding));
    } else if (category_ == "试读章节") {
        log(LogEvent::TrialChapter);
        webView_->loadHtml(onGreyGround(description.extract, TextPadding));
    } else if (category_ == "书摘插画") {
        log(LogEvent::Illustrations);
        webView_->loadHtml(onGreyGround(description.beautiful_image));
    }
}

void ProductWebViewController::requestDescription()
{
    const ProductInfoNewV2 &product = *productInfo_.productInfoNew;
    service_.getProductContenthtml(
        product.product_id, product.category_id, loader_.expect(this, &ProductWebViewController::dataDidLoad));
}

void ProductWebViewController::didStartLoad(ui::WebPage &)
{
    setLoading(true);
    fadeTimer_.stop();
    progressView_->setProgress(0);
    progressView_->setAlpha(1);
    progressView_->setHidden(false);
}

void ProductWebViewController::didLoadResources(ui::WebPage &, int finished, int started)
{
    if (started > 0)
        progressView_->setProgress(std::max(progressView_->progress(), double(finished) / started), ui::Animated::Yes);
}

void ProductWebViewController::didFinishLoad(ui::WebPage &)
{
    setLoading(false);
    fadeTimer_.once(0.5, { this, [this] { ui::animate(0.3, [this] { progressView_->setAlpha(0); }); } });
}

void ProductWebViewController::didFailLoad(ui::WebPage &)
{
    setLoading(false);
    progressView_->setHidden(true);
}

void ProductWebViewController::setLoading(bool loading)
{
    if (std::exchange(isLoading_, loading) != loading)
        ui::StatusBar::setBusy(loading);
}
