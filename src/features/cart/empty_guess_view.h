#pragma once

#include "kit/dialogs/choice.h"
#include "services/content/ads_service.h"
#include "ui/scrolling/scroll_view.h"

// "猜你喜欢": products from the advert server, three at a time.
class ADGuessYouLike : public ui::View {
public:
    static constexpr double Height = 168;

    explicit ADGuessYouLike(QRectF frame);

    void setProductNumber(int number); // So many at a time instead.

private:
    static constexpr int UsualProductNumber = 3;

    void GuessYouLikeDidLoad(const VLADList &reply);
    void showTiles();
    void addTile(const CommonProduct &product, double x, double side);

    int productNumber_ = UsualProductNumber;
    Records<CommonProduct> productList_;
    VLAdsService adsService_;
    const Ref<ui::ScrollView> scrollView_ = make<ui::ScrollView>(QRectF(15, 24, 290, Height - 24));
};

// The empty page, with a strip of recommended products below it. The strip leaves if there are none.
class VLEmptyGuessView : public ui::View {
public:
    // One that is already there stays as it is.
    static void showFromView(
        View &host, const ui::Image &image, const QString &message, const Choice &left = {}, const Choice &right = {});
    static void closeFromView(View &host);

    using View::View;

private:
    void superviewDidResize() override { setSize(superview()->size()); }
};
