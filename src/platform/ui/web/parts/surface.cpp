#include "ui/web/parts/surface.h"

#include "base/clock.h"
#include "ui/web/parts/engine.h"

#include <QApplication>
#include <QInputMethod>
#include <QPainter>
#include <QQuickWidget>
#include <QQuickWindow>

// The engine calls this for each text field, and the desktop's keyboard would cover the phone's. The dynamic linker
// finds this definition before Qt's own. Input methods don't need the call, and Qt's dialogs use another.
void QInputMethod::setVisible(bool) {}

namespace ui::web {

static const QPointingDevice *touchScreen()
{
    static const auto *const device = new QPointingDevice("finger", 1, QInputDevice::DeviceType::TouchScreen,
        QPointingDevice::PointerType::Finger, QInputDevice::Capability::Position, 1, 0, {}, {}, qApp);
    return device;
}

Surface::Surface(QWebEnginePage &page, Action<> pictureDidChange)
    : pictureDidChange_(pictureDidChange)
{
    Engine::adopt(*this);
    connect(&page, &QObject::destroyed, this, &QObject::deleteLater);
    setAttribute(Qt::WA_DontShowOnScreen);
    setAttribute(Qt::WA_QuitOnClose, false);
    setContextMenuPolicy(Qt::NoContextMenu);
    setPage(&page);
    show();
}

void Surface::fit(QSizeF size, double pixelsPerPoint)
{
    pixelsPerPoint_ = pixelsPerPoint;
    zoom_ = pixelsPerPoint / devicePixelRatio();
    resize(std::max(1, qCeil(size.width() * zoom_)), std::max(1, qCeil(size.height() * zoom_)));
    setZoomFactor(zoom_);
}

void Surface::setWatched(bool watched)
{
    page()->setVisible(watched);
}

void Surface::childEvent(QChildEvent *event)
{
    QWebEngineView::childEvent(event);
    // A new child is still being constructed.
    if (event->added() || event->removed())
        QMetaObject::invokeMethod(this, &Surface::findPicture, Qt::QueuedConnection);
}

void Surface::findPicture()
{
    auto *const picture = qobject_cast<QQuickWidget *>(focusProxy());
    if (!picture || picture == picture_)
        return;
    picture_ = picture;
    connect(picture->quickWindow(), &QQuickWindow::afterRendering, this, [this] {
        hasNewPicture_ = true;
        pictureDidChange_();
    });
    if (isFocused_)
        setFocused(true);
}

void Surface::draw(QPainter &painter)
{
    if (picture_ && std::exchange(hasNewPicture_, false)) {
        const QSize pixels = picture_->size() * devicePixelRatio();
        if (latest_.size() != pixels)
            latest_ = QImage(pixels, QImage::Format_RGB32);
        latest_.setDevicePixelRatio(devicePixelRatio());
        picture_->render(&latest_, QPoint(), QRegion(), {});
    }
    painter.drawImage(QRectF(QPointF(), QSizeF(latest_.size()) / pixelsPerPoint_), latest_);
}

void Surface::touch(QEvent::Type type, QPointF point)
{
    if (type == QEvent::TouchBegin)
        placeUnderMouse(point);

    // A touch point made by hand lies at 0, 0 whatever it is told; one from a mouse event keeps its place.
    const bool isDown = type == QEvent::TouchBegin || type == QEvent::TouchUpdate;
    const QEvent::Type mouseType = type == QEvent::TouchBegin ? QEvent::MouseButtonPress
        : isDown                                              ? QEvent::MouseMove
                                                              : QEvent::MouseButtonRelease;
    const QPointF place = point * zoom_;
    QMouseEvent mouse(mouseType, place, place, place, mouseType == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton,
        isDown ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier, touchScreen());
    QTouchEvent event(type, touchScreen(), Qt::NoModifier, { mouse.point(0) });
    event.setTimestamp(quint64(Clock::now() * 1000));
    send(event);
}

// The drop-down lists of another site's frame are windows of the desktop, which open where the engine believes the page
// to be.
void Surface::placeUnderMouse(QPointF point)
{
    const QPoint corner = QCursor::pos() - (point * zoom_).toPoint();
    windowHandle()->setPosition(corner);
    if (picture_)
        picture_->quickWindow()->setPosition(corner);
}

void Surface::turnWheel(QPointF point, QPointF distance)
{
    // The engine heeds only the angle, and moves a fixed distance for each line of a notch.
    constexpr double UnitsPerLine = 20;
    const double notchUnits = UnitsPerLine * std::max(1, QApplication::wheelScrollLines());
    const QPoint angle = (distance * zoom_ / notchUnits * int(QWheelEvent::DefaultDeltasPerStep)).toPoint();
    const QPointF place = point * zoom_;
    QWheelEvent event(place, place, {}, angle, Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase, false);
    send(event);
}

bool Surface::canScroll(QPointF distance) const
{
    const QPointF before = page()->scrollPosition(); // In pixels, as is the content's size.
    const QSizeF beyond = page()->contentsSize() - QSizeF(size()) * devicePixelRatio() - QSizeF(before.x(), before.y());
    if (std::abs(distance.y()) >= std::abs(distance.x()))
        return (distance.y() > 0 ? before.y() : beyond.height()) >= pixelsPerPoint_;
    return (distance.x() > 0 ? before.x() : beyond.width()) >= pixelsPerPoint_;
}

void Surface::setFocused(bool focused)
{
    isFocused_ = focused;
    QFocusEvent event(focused ? QEvent::FocusIn : QEvent::FocusOut, Qt::MouseFocusReason);
    send(event);
}

void Surface::send(QEvent &event)
{
    if (picture_)
        QCoreApplication::sendEvent(picture_, &event);
}

QVariant Surface::query(Qt::InputMethodQuery query) const
{
    const QVariant answer = picture_ ? static_cast<QWidget &>(*picture_).inputMethodQuery(query) : QVariant();
    if (answer.typeId() != QMetaType::QRect && answer.typeId() != QMetaType::QRectF)
        return answer;
    return QTransform::fromScale(1 / zoom_, 1 / zoom_).mapRect(answer.toRectF());
}

}
