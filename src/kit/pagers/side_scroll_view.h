#pragma once

#include "kit/palette.h"
#include "ui/scrolling/scroll_view.h"

struct VLSideScrollViewItem {
    QString imageURL;
    QString title = {};
    Action<> action = {}; // For a tap.
    QColor backgroundColor = Palette::white;
    ui::Image selectedBackgroundImage = {}; // While pressed.
};

// A row of square pictures that scrolls sideways.
class VLSideScrollView : public ui::ScrollView {
public:
    enum class Type { Large = 0, Small = 1, Titled = 2 }; // Small squares take no taps.

    VLSideScrollView(QRectF frame, Type type);

    void populateSideScrollViewWithItems(const QList<VLSideScrollViewItem> &items); // In place of the old ones.
    void scrollToLeftmost(); // Spare.
    void scrollToItemAtIndex(int index); // Spare. Brings what follows the item into sight.

private:
    double side() const { return type_ == Type::Small ? 50 : 67; }
    void addItem(const VLSideScrollViewItem &item, double x);

    const Type type_;
};
