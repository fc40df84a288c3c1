#pragma once

#include "features/club/club_list.h"
#include "features/club/offers/offer_cells.h"
#include "services/wallet/yuanbao_service.h"
#include "shell/loading/loader.h"

// The products of one of the club's categories, or those that a coupon on offer is good for, as a plain list.
class YBProductListController : public ui::ViewController {
public:
    enum class Type { Category = 0, Offer = 1 };

    YBProductListController(Type type, const QString &id);

private:
    using List = ClubList<ProductInfoNewV2, YuanbaoProductCell, &YuanbaoProductCell::updateProduct>;

    void viewDidLoad() override;

    void getProducts(int page);
    void listDataDidLoad(const VLYuanbaoProductList &reply);

    const Type type_;
    const QString id_;
    VLYuanbaoService service_;
    Loader loader_ { this, &YBProductListController::getProducts };
    const Ref<List> list_;
};
