#pragma once

#include "ui/controls/button.h"
#include "ui/tables/table_cell.h"
#include "ui/touch/gesture.h"
#include "ui/views/animation.h"

namespace ui {

// What a cell has while its row can be deleted: the swipe, the round control at its left and the button at its right.
class TableCell::Deletion : public Object, public GestureDelegate {
public:
    explicit Deletion(TableCell &cell);

    EditState state() const;
    double indent() const; // What the control takes from the content.
    double slide() const { return slide_; } // How far everything has moved to the left.
    bool isButton(const View *view) const { return view == button_.get(); }

    void show(bool control, bool confirmation, Animated animated);
    void closeConfirmation() { show(showsControl_, false, Animated::Yes); }
    void place();
    void leaveCell();

private:
    bool gestureShouldBegin(Gesture &) override;
    void didPan();
    void makeParts();
    void commit();

    TableCell &cell_;
    const Ref<PanGesture> pan_;
    Ref<Control> control_;
    Ref<View> strip_; // Uncovers the button.
    Ref<Button> button_;
    double slide_ = 0;
    bool showsControl_ = false;
    bool showsConfirmation_ = false;
};

}
