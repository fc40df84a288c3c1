#pragma once

#include "features/old_lists/list_query.h"
#include "ui/controls/control.h"

// Above an older list: words to search for, if there are any, and a bar for whose goods it shows, and how.
class OldListHeader : public ui::View {
public:
    static constexpr double BarHeight = 46;

    struct Words {
        QString heading;
        QStringList all; // The first six show.
        Action<int> tapped;
    };
    struct Bar {
        std::optional<ShopType> current;
        bool isImageModel;
        Action<ShopType> chooseShopType; // Never the current one.
        Action<> changeImageModel;
    };

    OldListHeader(const Words &words, const Bar &bar);

private:
    double addWords(const Words &words); // Gives their height.
    void addBar(const Bar &bar, double y);
};

// The brands of a list, under its sort bar. It dims what lies below them; a touch there is for closing it.
class BrandDropDown : public ui::View {
public:
    BrandDropDown(QRectF frame, const QStringList &brands, Action<int> choose, Action<> close);
};
