#pragma once

#include "kit/web/page_frame.h"
#include "ui/screens/view_controller.h"

// The usual checkout: the shop's web page, signed for the customer. The page settles and places the order, and
// talks back by links.
class H5SettlementViewController : public ui::ViewController, public ui::WebDelegate {
public:
    static constexpr auto AllShops = "0";

    explicit H5SettlementViewController(const QString &shopId = AllShops);

private:
    void viewDidLoad() override;
    void viewWillAppear() override { setBarHidden(true, ui::Animated::Yes); }
    void viewDidAppear() override;
    void viewWillDisappear() override;

    bool shouldLoad(ui::WebPage &, const QString &url, bool) override;

    void grantWish();
    void follow(const QString &link);
    void loadHtml5CheckoutWebView();
    void pageDidEnd(const QString &link);
    void tellOfDoubt();
    void share(const QString &link);
    void onReceiveWeixinShareResult();

    const QString shopId_;
    QString wish_; // The last link by which the page has asked something of the client.
    bool isGranted_ = true;
    bool hasNewLogin_ = false; // Since the page was loaded.
    bool isSharing_ = false;
    bool hasEnded_ = false; // The page has, and has said what there was to say; or its customer has gone.
    const Ref<PageFrame> checkoutWebView_ = make<PageFrame>();
};
