#pragma once

#include "base/value.h"
#include "ui/controls/control.h"

// Up to six words that the customer might search for instead, under a title.
class VLProductListRelateKeywordsView : public ui::View {
public:
    VLProductListRelateKeywordsView(
        double width, const QString &title, const QStringList &keywords, Action<const QString &> keywordClick);
};

// The merchant whom the search has named. A tap opens the shop.
class VLProductListShopView : public ui::Control {
public:
    static constexpr double Height = 50;

    VLProductListShopView(QRectF frame, const Value &shopInfo);

private:
    void didTap(QPointF) override;
    void stateDidChange() override;

    const QString shopId_;
};

// What lies above the sort bar of a product list: the keywords, then the shop. Without either it has no height.
class ProductListHeader : public ui::View {
public:
    struct Content {
        QString keywordsTitle;
        QStringList keywords;
        Value shopInfo;
    };

    ProductListHeader(double width, const Content &content, Action<const QString &> keywordClick);

    double keywordsHeight() const { return keywordsHeight_; }

private:
    double keywordsHeight_ = 0;
};
