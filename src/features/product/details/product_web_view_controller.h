#pragma once

#include "base/clock.h"
#include "services/product/product_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/controls/progress_bar.h"
#include "ui/screens/view_controller.h"
#include "ui/web/web_page.h"

// A section of a product's description that is HTML. `category` is its title, such as "图文详情".
class ProductWebViewController : public ui::ViewController, public ForAnybody, public ui::WebDelegate {
public:
    ProductWebViewController(const QString &category, const ProductV2 &product, const Ref<ui::View> &buyBar);
    ~ProductWebViewController() override;

private:
    void viewDidLoad() override;
    void viewWillDisappear() override;
    void loadSection();
    void requestDescription();
    void dataDidLoad(const ProductContenthtml &reply) { webView_->loadHtml(reply.html); }

    void didStartLoad(ui::WebPage &) override;
    void didLoadResources(ui::WebPage &, int finished, int started) override;
    void didFinishLoad(ui::WebPage &) override;
    void didFailLoad(ui::WebPage &) override;
    void setLoading(bool loading);

    const QString category_;
    const ProductV2 productInfo_;
    VLProductService service_;
    Loader loader_ { this, &ProductWebViewController::requestDescription };
    bool isLoading_ = false;
    Timer fadeTimer_;

    const Ref<ui::View> buyBar_;
    const Ref<ui::WebPage> webView_ = make<ui::WebPage>();
    const Ref<ui::ProgressBar> progressView_ = make<ui::ProgressBar>();
};
