#include "kit/web/web_view.h"

#include "core/support/links.h"
#include "kit/overlays/loading_view.h"
#include "net/http.h"
#include "ui/views/window.h"

VLWebView::VLWebView(QRectF frame)
    : View(frame)
{
    webView_->setResizing(ui::FlexibleSize);
    webView_->setFitsWidth(true);
    webView_->setDelegate(this);
    add(webView_);
    add(waitSpinner_);
}

VLWebView::~VLWebView()
{
    stopWaitWeb();
}

void VLWebView::showWebforURL(const QString &url)
{
    if (url.isEmpty())
        return;
    // Only the beginning counts: "file:///secret#http://" must not open a local file.
    webShowURL_ = VLFunction::isWebAddress(url) ? url : "http://" + url;
    webView_->load({ webShowURL_ });
}

void VLWebView::showWebforHtmlString(const QString &html)
{
    if (!html.isEmpty())
        webView_->loadHtml(html);
}

void VLWebView::webGoBack()
{
    if (webView_->canGoBack())
        webView_->goBack();
}

void VLWebView::webGoForward()
{
    if (webView_->canGoForward())
        webView_->goForward();
}

void VLWebView::webRefresh()
{
    webView_->reload();
}

void VLWebView::clearWebContent()
{
    webView_->loadHtml(R"(<html><head><META HTTP-EQUIV="pragma" CONTENT="no-cache">)"
                       R"(<META HTTP-EQUIV="Cache-Control" CONTENT="no-cache, must-revalidate"></head>)"
                       R"(<body></body><html>)");
}

void VLWebView::closeWeb()
{
    webView_->stop();
    stopWaitWeb();
    clearWebContent();
}

void VLWebView::layout()
{
    waitSpinner_->setPosition(bounds().center());
}

bool VLWebView::shouldLoad(ui::WebPage &, const QString &, bool tapped)
{
    if (tapped)
        loadState_(true, false);
    return true;
}

void VLWebView::didStartLoad(ui::WebPage &page)
{
    VLLoadingView::closeFromView(page);
    startWaitWeb();
    loadState_(page.canGoBack(), page.canGoForward());
}

void VLWebView::didFinishLoad(ui::WebPage &page)
{
    hasPage_ = true;
    stopWaitWeb();
    loadState_(page.canGoBack(), page.canGoForward());
}

void VLWebView::didFailLoad(ui::WebPage &page)
{
    constexpr double RoomForPicture = 300;
    stopWaitWeb();
    if (hasPage_ || page.isLoading() || webShowURL_.isEmpty())
        return;
    const Action<> retry { this, [this] { webView_->load({ webShowURL_ }); } };
    if (height() >= RoomForPicture)
        VLLoadingView::showView(page, VLLoadingView::Type::NoNetwork, retry);
    else
        VLLoadingView::showReloadFromView(page, retry);
}

void VLWebView::startWaitWeb()
{
    waitSpinner_->start();
    ui::StatusBar::setBusy(true);
}

void VLWebView::stopWaitWeb()
{
    if (!waitSpinner_->isSpinning())
        return;
    waitSpinner_->stop();
    ui::StatusBar::setBusy(false);
}
