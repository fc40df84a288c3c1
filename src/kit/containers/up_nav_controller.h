#pragma once

#include "ui/screens/view_controller.h"

// A stack of screens without a bar. A new one rises from the bottom over the others, which fade meanwhile.
// While screens move, it takes no further orders to present or dismiss.
class VLUpNavController : public ui::ViewController {
public:
    enum class DealMethod { Keep = 0, DropPrevious = 1, DropAll = 2 }; // The root is never "previous".

    VLUpNavController(const Ref<ViewController> &root, QRectF frame); // The root may be null.

    QList<Ref<ViewController>> viewControllers() const { return stack_; } // The root first.
    ViewController *rootViewCtrlor() const { return stack_.value(0).get(); }
    ViewController *visibleViewCtrlor() const { return stack_.value(stack_.size() - 1).get(); } // Spare.

    void presentViewController(const Ref<ViewController> &screen, DealMethod dealMethod = DealMethod::Keep);
    void dismissTopViewController() { dismissDownTo(stack_.size() - 1); }
    void dismissToRootViewController() { dismissDownTo(1); }

    void fixUpNavFrame(QRectF frame); // Spare. It also becomes white.
    void moveWithOffset(QPointF offset, ui::Animated animated); // Spare.

private:
    void loadView() override;
    void didPresent(DealMethod dealMethod);
    void dismissDownTo(qsizetype count);
    void drop(qsizetype from, qsizetype to);

    const QRectF firstFrame_;
    QList<Ref<ViewController>> stack_;
    bool isActioning_ = false;
};
