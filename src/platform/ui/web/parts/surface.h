#pragma once

#include "base/action.h"

#include <QEvent>
#include <QImage>
#include <QPointer>
#include <QWebEngineView>

class QQuickWidget;

namespace ui::web {

// The widget in which the engine shows a page, kept off the screen: pictures come out of it, and input goes in.
// It ends with its page. All lengths are points.
class Surface : public QWebEngineView {
public:
    Surface(QWebEnginePage &page, Action<> pictureDidChange);

    void fit(QSizeF size, double pixelsPerPoint);
    void setWatched(bool watched); // Unwatched, a page loads and runs scripts, but draws nothing.
    void draw(QPainter &painter); // The latest picture, at its own size.

    void touch(QEvent::Type type, QPointF point);
    void turnWheel(QPointF point, QPointF distance);
    bool canScroll(QPointF distance) const; // Positive: towards the top or left.
    void setFocused(bool focused);
    void send(QEvent &event); // Keys, and the input method.
    QVariant query(Qt::InputMethodQuery query) const;

private:
    void childEvent(QChildEvent *event) override;
    void findPicture();
    void placeUnderMouse(QPointF point);

    const Action<> pictureDidChange_;
    QPointer<QQuickWidget> picture_; // Comes with the first page, and anew with each from another host.
    QImage latest_;
    bool hasNewPicture_ = false;
    bool isFocused_ = false;
    double pixelsPerPoint_ = 1;
    double zoom_ = 1; // The widget's units in a point.
};

}
