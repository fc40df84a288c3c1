/*
 * Declares the screen with the recommended list, which is its own scroll delegate so that it
 * notices a pull past the top.
 */
#pragma once

#include "services/content/ads_service.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"

class ProductTable;

// The recommended products below the home page.
class ProductRecommentViewController : public ui::ViewController, public ui::ScrollDelegate {
public:
    ProductRecommentViewController(Action<> pulledDown, Action<> topTapped);
    // Defined in the .cpp, where ProductTable is a complete type.
    ~ProductRecommentViewController() override;

    void scrollToTop();

private:
    void viewDidLoad() override;
    void didEndDragging(ui::ScrollView &table, bool) override;

    void requestPage(int page);
    void pageDidLoad(const VLADList &reply);

    const Action<> pulledDown_;
    VLAdsService service_;
    // Asks for pages through requestPage().
    Loader loader_ { this, &ProductRecommentViewController::requestPage };
    const Ref<ProductTable> products_;
};
