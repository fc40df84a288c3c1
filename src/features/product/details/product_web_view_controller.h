/*
 * Declares a screen around one web page whose HTML comes either from the product or from a
 * request. Both ways end in webView_, and the loader is needed for the second alone.
 */
#pragma once

#include "kit/web/page_frame.h"
#include "services/product/product_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"

// A section of a product's description that is HTML. `category` is its title, such as "图文详情".
class ProductWebViewController : public ui::ViewController, public ForAnybody {
public:
    ProductWebViewController(const QString &category, const ProductV2 &product, const Ref<ui::View> &buyBar);

private:
    void viewDidLoad() override;
    void viewWillDisappear() override { webView_->stop(); }
    void loadSection();
    void requestDescription();
    // The fetched HTML is shown as it comes, without the recolouring that the stored sections get.
    void dataDidLoad(const ProductContenthtml &reply) { webView_->loadHtml(reply.html); }

    const QString category_;
    // Held by value, because loadSection and requestDescription read it after the constructor has
    // returned.
    const ProductV2 productInfo_;
    VLProductService service_;
    Loader loader_ { this, &ProductWebViewController::requestDescription };

    const Ref<ui::View> buyBar_;
    const Ref<PageFrame> webView_ = make<PageFrame>();
};
