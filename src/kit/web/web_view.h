#pragma once

#include "kit/web/page_frame.h"

// A page that anybody may have made, with the steps back and forward, and shrunk to fit.
class VLWebView : public PageFrame {
public:
    explicit VLWebView(QRectF frame = {});

    // An empty text leaves the page as it is.
    void showWebforURL(const QString &url); // What is no web address gets "http://" in front.
    void showWebforHtmlString(const QString &html);
    const QString &webShowURL() const { return webShowURL_; }

    void webGoBack();
    void webGoForward();
    void webRefresh();
    void clearWebContent();
    void closeWeb(); // Spare. Stops and clears.

    // Spare.
    void onLoadState(Action<bool /*canGoBack*/, bool /*canGoForward*/> changed) { loadState_ = std::move(changed); }

protected:
    bool shouldLoad(ui::WebPage &page, const QString &url, bool tapped) override;
    void didStartLoad(ui::WebPage &page) override;
    void didFinishLoad(ui::WebPage &page) override;

private:
    QString webShowURL_;
    Action<bool, bool> loadState_;
};
