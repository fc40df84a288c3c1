#pragma once

#include "services/product/bang_service.h"
#include "shell/current_customer.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"

// A strip of recommended products, or of best sellers if there are none. It stays out of sight until it has some.
class GuessYouLikeNewViewController : public ui::ViewController, public ForAnybody {
public:
    static constexpr double Height = 170;

private:
    void viewDidLoad() override;
    void recommendationsDidLoad(const Reco &reply);
    void bestSellersDidLoad(const ProductRanks &reply);
    void addProduct(const QString &id, const QString &picture, const QString &name, const QString &price);

    VLBangService service_;
    const Ref<ui::ScrollView> strip_ = make<ui::ScrollView>(QRectF(0, 32, 320, Height - 32));
};
