#pragma once

#include "kit/controls/arrow_button.h"
#include "ui/views/animation.h"

// Tabs of equal width with a red bar under the selected one. Says Changed for every new selection, also one by code.
class VLSegmentedControl : public ui::Control {
public:
    // Titles may mark a sort direction: see VLArrowButton. Their number never changes.
    explicit VLSegmentedControl(const QStringList &items, QRectF frame = { 0, 0, 320, 44 });

    int segmetCount() const { return segments_.size(); }
    int selectedSegmentIndex() const { return selectedSegmentIndex_; }
    void setSelectedSegmentIndex(int index, ui::Animated animated = ui::Animated::No) { select(index, animated); }
    void setSendActionWhenSelected(bool sends) { sendActionWhenSelected_ = sends; } // Also for the selected one.

    void resetItems(const QStringList &titles);
    void setTitle(const QString &title, int index);
    void setTextFont(const ui::Font &font);
    void setSelectedTitleColor(QColor color); // Ink at first.
    void setSelectIndicatorPosition(QPointF corner); // Lets the bar follow a pager.
    void setHideSegments(bool hides); // Leaves the ground and the bottom line.

private:
    static constexpr double BarHeight = 2;

    void didResize(QSizeF) override { placeParts(); }
    void addSegment(const QString &title);
    void select(int index, ui::Animated animated);
    void placeParts();
    void placeSelectionBar();
    double segmentWidth() const { return width() / segmetCount(); }

    QList<Ref<VLArrowButton>> segments_;
    const Ref<View> bottomLine_ = make<View>();
    const Ref<View> selectionBar_ = make<View>();
    int selectedSegmentIndex_ = 0;
    bool sendActionWhenSelected_ = false;
};
