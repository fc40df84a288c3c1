/*
 * Declares a screen that makes a single request, for the barcode it was built with.
 */
#pragma once

#include "kit/tables/table_view_v2.h"
#include "services/search/search_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"

// The products that have a barcode.
class ScanResultCtrlor : public ui::ViewController, public ForAnybody {
public:
    explicit ScanResultCtrlor(const QString &barcode);

private:
    void viewDidLoad() override;
    void requestProducts();
    void productsDidLoad(const IsbnProduct &reply);
    void scanAgain();

    // Fixed for the life of the screen: another barcode needs another screen, which is why
    // scanAgain() leaves this one.
    const QString barcode_;
    VLSearchService service_;
    Loader loader_ { this, &ScanResultCtrlor::requestProducts };
    const Ref<VLTableViewV2> list_ = make<VLTableViewV2>();
};
