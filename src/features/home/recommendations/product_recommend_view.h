#pragma once

#include "ui/controls/button.h"

struct CommonProduct;

// A card with one product that rises above the tab bar for a while. There is at most one.
class VLProductRecommendView : public ui::Control {
public:
    enum class Choice { Open, Close, Wish }; // It stays after the last one.

    static void showProductRecommend(const CommonProduct &product, double closeAfterDelay, Action<Choice> chosen);
    static void closeView();
    static void changeColllectState(); // The product has become a favourite.

    VLProductRecommendView(const CommonProduct &product, Action<Choice> chosen);

private:
    void addPrices(const CommonProduct &product);
    void choose(Choice choice);
    void close();

    const Action<Choice> chosen_;
    const Ref<ui::Button> wishButton_ = make<ui::Button>(QRectF(260, 40, 40, 40));
};
