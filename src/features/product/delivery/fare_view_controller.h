/*
 * Declares a screen that shows a merchant's delivery charges as lines of text and lets the
 * customer pick a place to ask about. Two kinds of request run here: one fills the region picker
 * level by level, the other goes through the loader to requestFare. A fare reply passes through
 * dataDidLoad, which hands its word_arr to showRules.
 */
#pragma once

#include "kit/controls/region_picker.h"
#include "services/account/address_service.h"
#include "services/product/product_page.h"
#include "services/trade/check_out_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/controls/button.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"

// What a merchant charges for bringing a product: in general, and to a place that the customer picks.
class FareViewController : public ui::ViewController, public ForAnybody {
public:
    explicit FareViewController(const ProductV2 &product);

private:
    void viewDidLoad() override;
    void addHead();
    void areaButtonPressed();

    // The level is also a parameter of regionsDidLoad, since the reply type is the same whichever
    // level was asked for.
    void loadRegions(RegionPicker::Level level, const QString &parentId);
    void regionsDidLoad(RegionPicker::Level level, const VLModel &reply);
    void doneAction();
    void requestFare();
    void dataDidLoad(const ShopFare &reply) { showRules(reply.word_arr); }
    void showRules(const QStringList &rules);

    const Shared<ShopInfo> shop_;
    const QString templeteID_;
    // Unlike shop_ and templeteID_, which are fixed for the life of the screen, this changes while
    // it is open.
    QString regionId_; // Null until the customer has picked a place.
    VLAddressService regionService_;
    VLCheckOutService listShopFareService_;
    Loader loader_ { this, &FareViewController::requestFare };

    const Ref<ui::Button> areaButton_ = make<ui::Button>(QRectF(77, 70, 100, 34), "", 14);
    const Ref<ui::ScrollView> textView_ = make<ui::ScrollView>();
    const Ref<ui::Label> rulesLabel_ = make<ui::Label>(QRectF(), "", 14, Palette::dark);
    // Has no initializer here, unlike the controls above, so the constructor's initializer list is
    // the one place that can set it.
    const Ref<RegionPicker> picker_;
};
