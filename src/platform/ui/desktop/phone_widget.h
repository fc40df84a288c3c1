#pragma once

#include "base/object.h"
#include "ui/views/frame.h"

#include <QWidget>

#include <optional>

namespace ui::desktop {

// The phone's screen on the desktop: shows the canvas, and turns the mouse into the finger and keys into typing.
class PhoneWidget : public QWidget {
public:
    explicit PhoneWidget(double zoom); // Desktop units for each point.

    static double largestZoom(QSizeF points, QSizeF room);
    void comeToFront();
    void afterFirstPicture(Action<> action) { afterFirstPicture_ = std::move(action); }

private:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void fitStage();
    void updatePresenter();
    void present(const Frame::Change &change);

    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void wheelEvent(QWheelEvent *event) override;
    void handOverMove();
    void loseMouse();

    void keyPressEvent(QKeyEvent *event) override;
    void keyReleaseEvent(QKeyEvent *event) override;
    bool focusNextPrevChild(bool) override { return false; } // Tab is a key like any other.
    void inputMethodEvent(QInputMethodEvent *event) override;
    QVariant inputMethodQuery(Qt::InputMethodQuery query) const override;
    void focusDidChange();

    const double zoom_;
    const Ref<Object> owner_ = make<Object>(); // Of this widget's Actions, which so end with it.
    Action<> afterFirstPicture_;
    std::optional<QPointF> pendingMove_;
    Weak<Object> focused_;
};

}
