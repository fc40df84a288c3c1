#pragma once

#include "kit/overlays/loading_view.h"
#include "ui/screens/view_controller.h"
#include "ui/web/web_page.h"

namespace ui {
class ProgressBar;
}

// The usual checkout: the shop's web page, signed for the customer. The page settles and places the order, and
// talks back by links.
class H5SettlementViewController : public ui::ViewController, public ui::WebDelegate {
public:
    static constexpr auto AllShops = "0";

    explicit H5SettlementViewController(const QString &shopId = AllShops);
    ~H5SettlementViewController() override;

private:
    void viewDidLoad() override;
    void viewWillAppear() override;
    void viewDidAppear() override;
    void viewWillDisappear() override;

    bool shouldLoad(ui::WebPage &, const QString &url, bool) override;
    void didStartLoad(ui::WebPage &) override;
    void didLoadResources(ui::WebPage &, int finished, int started) override;
    void didFinishLoad(ui::WebPage &) override;
    void didShowErrorPage(ui::WebPage &) override { showFailure(VLLoadingView::Type::Busy); }
    void didFailLoad(ui::WebPage &) override { showFailure(VLLoadingView::Type::NoNetwork); }

    void loadHtml5CheckoutWebView();
    void showFailure(VLLoadingView::Type type);
    void pageDidEnd(const QString &link);
    void share(const QString &link);
    void onReceiveWeixinShareResult();

    const QString shopId_;
    bool isSharing_ = false;
    bool wasInterrupted_ = false; // By another screen, before a page had come.
    const Ref<ui::WebPage> checkoutWebView_ = make<ui::WebPage>();
    const Ref<ui::View> headerView_; // Until the page brings its own.
    const Ref<ui::ProgressBar> webProgressView_;
};
