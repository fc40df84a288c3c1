#pragma once

#include "ui/controls/spinner.h"
#include "ui/web/web_page.h"

// A web page with a spinner that turns while it loads. If not even the first page comes, a cover offers to try again.
class VLWebView : public ui::View, public ui::WebDelegate {
public:
    explicit VLWebView(QRectF frame = {});
    ~VLWebView() override;

    // An empty text leaves the page as it is.
    void showWebforURL(const QString &url); // What is no web address gets "http://" in front.
    void showWebforHtmlString(const QString &html);
    const QString &webShowURL() const { return webShowURL_; }

    void webGoBack();
    void webGoForward();
    void webRefresh();
    void clearWebContent();
    void closeWeb(); // Stops and clears.

    void onLoadState(Action<bool /*canGoBack*/, bool /*canGoForward*/> changed) { loadState_ = std::move(changed); }

protected:
    bool shouldLoad(ui::WebPage &, const QString &url, bool tapped) override;
    void didStartLoad(ui::WebPage &) override;
    void didFinishLoad(ui::WebPage &) override;
    void didFailLoad(ui::WebPage &) override;

private:
    static constexpr double SpinnerSide = 25;

    void layout() override;
    void startWaitWeb();
    void stopWaitWeb();

    const Ref<ui::WebPage> webView_ = make<ui::WebPage>(bounds());
    const Ref<ui::Spinner> waitSpinner_ = make<ui::Spinner>(QRectF(0, 0, SpinnerSide, SpinnerSide));
    QString webShowURL_;
    Action<bool, bool> loadState_;
    bool hasPage_ = false;
};
