#pragma once

#include "ui/scrolling/scroll_view.h"
#include "ui/touch/gesture.h"
#include "ui/views/label.h"

namespace ui {

// One column of a picker: a list that comes to rest with a row in its middle.
class PickerWheel : public ScrollView, public ScrollDelegate {
public:
    explicit PickerWheel(Action<int> didChoose);

    void place(QRectF frame, double rowHeight);
    void setTitles(const QStringList &titles);

    int selectedRow() const { return selected_; }
    void select(int row, Animated animated);

private:
    void didScroll(ScrollView &) override;
    void didEndDragging(ScrollView &, bool willDecelerate) override;
    void didEndDecelerating(ScrollView &) override { choose(rowInMiddle()); }
    void wheelDidTurn(QPointF, QPointF distance, Finger::Wheel kind) override;
    void didTap(TapGesture &tap);

    int rowInMiddle() const;
    void choose(int row);
    void refill();
    void showRows();
    void showRow(Label &label, int row);

    const Action<int> didChoose_;
    QStringList titles_;
    QList<Ref<Label>> labels_; // Only as many as are in sight; row n takes label n modulo their number.
    double rowHeight_ = 1;
    int selected_ = -1;
    double lastOffset_ = 0;
    double lastMoveTime_ = 0;
    double wheelRows_ = 0; // What the touchpad has turned, short of a whole row.
};

}
