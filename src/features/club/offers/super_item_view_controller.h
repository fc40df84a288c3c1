/*
 * Declares a list screen whose loader calls getSuperItems for each piece it needs.
 */
#pragma once

#include "features/club/club_list.h"
#include "features/club/offers/offer_cells.h"
#include "services/content/cms_service.h"
#include "shell/loading/loader.h"

// The products of one of the club's special offers, as large cards.
class SuperItemViewController : public ui::ViewController {
public:
    explicit SuperItemViewController(const QString &pageID);

    void pushNextView(const QString &productId);

private:
    using List = ClubList<SuperItemInfo, SuperItemCell, &SuperItemCell::show>;

    void viewDidLoad() override;

    void getSuperItems(int page);
    void cmsContentDidLoad(const VLCmsInfo &page);

    // Fixed for the life of the screen, so that every piece the loader asks for comes from the
    // same offer.
    const QString pageID_;
    VLCmsService cmsService_;
    Loader loader_ { this, &SuperItemViewController::getSuperItems };
    const Ref<List> list_;
};
