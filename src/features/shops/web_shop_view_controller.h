#pragma once

#include "kit/web/page_frame.h"
#include "services/content/shop_service.h"
#include "shell/current_customer.h"
#include "ui/screens/view_controller.h"

// A merchant's home as a web page. The shop's own pages stay in it; all other links are the client's to follow.
class WebShopViewController : public ui::ViewController, public ForAnybody, public ui::WebDelegate {
public:
    static QString shopIndexPageUrl(const QString &shopId, const QString &pageId); // Empty without a shop.

    WebShopViewController(const QString &shopId, const QString &pageId); // The page is that of an activity, or none.

private:
    void viewDidLoad() override;
    void viewWillAppear() override { setBarHidden(true, ui::Animated::Yes); }
    bool shouldLoad(ui::WebPage &, const QString &url, bool tapped) override;

    void loadPage();
    void follow(const QString &link);
    void turnTo(const QString &pageId);
    void showCategories();
    void categoriesDidLoad(const VLShopstore &shop);

    const QString shopId_;
    QString pageId_; // The last that was asked for.
    std::optional<Records<Storecategorite>> categories_;
    VLShopService service_;
    const Ref<PageFrame> webView_ = make<PageFrame>();
};
