#pragma once

#include "kit/tables/record_list.h"
#include "services/messages/message_service.h"
#include "shell/loading/loader.h"

// The wishes that are back in stock, have become cheaper or take part in a promotion.
class FavourableVC : public ui::ViewController {
public:
    FavourableVC();

private:
    void viewDidLoad() override;
    void viewWillAppear() override;
    void requestPage(int page);
    void showPage(const VLDiscountInfo &reply);

    const Ref<RecordList<VLDiscount>> list_ = make<RecordList<VLDiscount>>();
    VLMessageService messageService_;
    Loader loader_ { this, &FavourableVC::requestPage };
};
