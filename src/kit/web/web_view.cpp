/*
 * Adds browser commands to a PageFrame and reports through `loadState_` whether the page can go
 * back and forward. The overrides hand each event on to PageFrame, whose waiting and failure
 * covers depend on it.
 */
#include "kit/web/web_view.h"

#include "core/support/links.h"

VLWebView::VLWebView(QRectF frame)
    : PageFrame(frame)
{
    page().setFitsWidth(true);
}

void VLWebView::showWebforURL(const QString &url)
{
    if (url.isEmpty())
        return;
    // Only the beginning counts: "file:///secret#http://" must not open a local file.
    webShowURL_ = VLFunction::isWebAddress(url) ? url : "http://" + url;
    load({ webShowURL_ });
}

void VLWebView::showWebforHtmlString(const QString &html)
{
    if (!html.isEmpty())
        loadHtml(html);
}

void VLWebView::webGoBack()
{
    if (page().canGoBack())
        page().goBack();
}

void VLWebView::webGoForward()
{
    if (page().canGoForward())
        page().goForward();
}

void VLWebView::webRefresh()
{
    // Goes straight to the page, not through PageFrame::reload(), which would first forget that a
    // page has come.
    page().reload();
}

void VLWebView::clearWebContent()
{
    loadHtml(R"(<html><head><META HTTP-EQUIV="pragma" CONTENT="no-cache">)"
             R"(<META HTTP-EQUIV="Cache-Control" CONTENT="no-cache, must-revalidate"></head>)"
             R"(<body></body><html>)");
}

void VLWebView::closeWeb()
{
    // Clearing is itself a load, so it follows the stop. It also becomes the last load, the one
    // that PageFrame repeats on a retry unless its options bring their own.
    stop();
    clearWebContent();
}

bool VLWebView::shouldLoad(ui::WebPage &page, const QString &url, bool tapped)
{
    // Reported ahead of the load, even if PageFrame then refuses the link; didStartLoad() replaces
    // it with the page's own answers.
    if (tapped)
        loadState_(true, false);
    return PageFrame::shouldLoad(page, url, tapped);
}

void VLWebView::didStartLoad(ui::WebPage &page)
{
    PageFrame::didStartLoad(page);
    loadState_(page.canGoBack(), page.canGoForward());
}

void VLWebView::didFinishLoad(ui::WebPage &page)
{
    PageFrame::didFinishLoad(page);
    loadState_(page.canGoBack(), page.canGoForward());
}
