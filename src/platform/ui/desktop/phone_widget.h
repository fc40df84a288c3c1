#pragma once

#include "base/object.h"
#include "ui/views/frame.h"

#include <QWidget>

#include <optional>

namespace ui::desktop {

// The phone's screen on the desktop: shows the canvas, and turns the mouse into the finger and keys into typing.
// Where the desktop insists on another size, the phone stands in the middle.
class PhoneWidget : public QWidget {
public:
    explicit PhoneWidget(double zoom); // Desktop units for each point. Less only where the desktop leaves less room.

    static double largestZoom(QSizeF points, QSizeF room);
    void comeToFront();
    void afterFirstPicture(Action<> action) { afterFirstPicture_ = std::move(action); }

private:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    QSize wantedSize() const;
    void fitStage();
    void updatePresenter();
    void placePhone();
    void present(const Frame::Change &change);
    QPointF toPoints(QPointF place) const;
    QRectF fromPoints(QRectF rect) const;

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

    const double wantedZoom_;
    double zoom_ = wantedZoom_;
    QPoint corner_; // The phone's, in pixels.
    QSize presented_;
    const Ref<Object> owner_ = make<Object>(); // Of this widget's Actions, which so end with it.
    Action<> afterFirstPicture_;
    std::optional<QPointF> pendingMove_;
    Weak<Object> focused_;
};

}
