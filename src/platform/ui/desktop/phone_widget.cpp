#include "ui/desktop/phone_widget.h"

#include "base/notices.h"
#include "device/stand_ins.h"
#include "ui/desktop/device_menu.h"
#include "ui/entry/focus.h"
#include "ui/screens/application.h"
#include "ui/touch/finger.h"
#include "ui/touch/keys.h"
#include "ui/views/frame.h"
#include "ui/views/parts/stage.h"
#include "ui/views/window.h"

#include <QGuiApplication>
#include <QPaintEvent>
#include <QPainter>

namespace ui::desktop {

static constexpr double TitleBarAllowance = 40;
static constexpr double PointsPerNotch = 60;
static constexpr double PinchPerNotch = 1.2;

static QRectF scaled(QRectF rect, double factor)
{
    return { rect.topLeft() * factor, rect.size() * factor };
}

PhoneWidget::PhoneWidget(double zoom)
    : zoom_(zoom)
{
    fitStage();
    setAttribute(Qt::WA_OpaquePaintEvent);
    setMouseTracking(true); // To notice a lost release.
    setFocusPolicy(Qt::StrongFocus);
    setFocus();
    observe(Focus::didChange, { owner_.get(), [this] { focusDidChange(); } });
    observe(Stage::didTurn, { owner_.get(), [this] { fitStage(); } });
}

void PhoneWidget::fitStage()
{
    setFixedSize((stage().size() * zoom_).toSize());
}

double PhoneWidget::largestZoom(QSizeF points, QSizeF room)
{
    for (const double zoom : { 2.0, 1.5 }) {
        if (points.width() * zoom <= room.width() && points.height() * zoom + TitleBarAllowance <= room.height())
            return zoom;
    }
    return 1;
}

void PhoneWidget::comeToFront()
{
    showNormal();
    raise();
    activateWindow();
}

bool PhoneWidget::event(QEvent *event)
{
    switch (event->type()) {
    case QEvent::WindowStateChange:
        loseMouse();
        updatePresenter();
        if (isMinimized())
            LifeCycle::enterBackground();
        else
            LifeCycle::enterForeground();
        break;
    case QEvent::Show:
    case QEvent::ScreenChangeInternal: // The other monitor may have finer pixels.
        updatePresenter();
        break;
    case QEvent::WindowBlocked:
    case QEvent::Hide:
        loseMouse();
        break;
    default:
        break;
    }
    return QWidget::event(event);
}

void PhoneWidget::updatePresenter()
{
    if (isMinimized())
        return Frame::setPresenter({});
    Frame::setScale(zoom_ * devicePixelRatio());
    Frame::setPresenter({ owner_.get(), [this](const Frame::Change &change) { present(change); } });
}

void PhoneWidget::present(const Frame::Change &change)
{
    QRegion stale = change.stale;
    if (devicePixelRatio() != 1)
        stale += change.moved; // A widget scrolls by its own units, which are then no pixels.
    else if (!change.moved.isEmpty())
        scroll(change.by.x(), change.by.y(), change.moved | change.moved.translated(-change.by));
    for (const QRect &rect : stale)
        update(scaled(rect, 1 / devicePixelRatio()).toAlignedRect());
}

void PhoneWidget::paintEvent(QPaintEvent *event)
{
    QPainter painter(this);
    if (Frame::pixelSize().isEmpty())
        return painter.fillRect(event->rect(), Qt::white);
    QRegion pixels;
    for (const QRect &rect : event->region())
        pixels += scaled(rect, devicePixelRatio()).toAlignedRect();
    painter.scale(1 / devicePixelRatio(), 1 / devicePixelRatio());
    Frame::paint(painter, pixels);
    if (afterFirstPicture_)
        onMainThread(std::exchange(afterFirstPicture_, {}));
}

void PhoneWidget::mousePressEvent(QMouseEvent *event)
{
    const QPointF point = event->position() / zoom_;
    if (event->button() == Qt::LeftButton) {
        loseMouse();
        Finger::press(point);
    } else if (event->button() == Qt::BackButton) {
        Keys::cancel();
    } else if (event->button() == Qt::RightButton && point.y() < StatusBar::Height) {
        loseMouse();
        showDeviceMenu(*this, event->globalPosition().toPoint());
    }
}

// A mouse may report a thousand times a second. Only the last place before a frame counts.
void PhoneWidget::mouseMoveEvent(QMouseEvent *event)
{
    if (!(event->buttons() & Qt::LeftButton))
        return loseMouse(); // The release went to another window.
    if (!std::exchange(pendingMove_, event->position() / zoom_))
        Frame::atNextStart({ owner_.get(), [this] { handOverMove(); } });
}

void PhoneWidget::mouseReleaseEvent(QMouseEvent *event)
{
    if (event->button() != Qt::LeftButton)
        return;
    handOverMove();
    if (Finger::isDown())
        Finger::release(event->position() / zoom_);
}

void PhoneWidget::handOverMove()
{
    if (const auto point = std::exchange(pendingMove_, std::nullopt); point && Finger::isDown())
        Finger::move(*point);
}

void PhoneWidget::loseMouse()
{
    pendingMove_.reset();
    if (Finger::isDown())
        Finger::cancel();
}

void PhoneWidget::wheelEvent(QWheelEvent *event)
{
    constexpr int Notch = QWheelEvent::DefaultDeltasPerStep;
    const QPointF point = event->position() / zoom_;
    const QPoint angle = event->angleDelta();
    if (event->modifiers() & Qt::ControlModifier)
        return Finger::pinch(point, std::pow(PinchPerNotch, double(angle.y()) / Notch));

    // Only a touchpad that reports phases gives true pixels; the others send fractions of a notch.
    const bool hasPixels = event->phase() != Qt::NoScrollPhase && !event->pixelDelta().isNull();
    const bool isNotched = !hasPixels && angle.x() % Notch == 0 && angle.y() % Notch == 0;
    QPointF distance = hasPixels ? QPointF(event->pixelDelta()) / zoom_ : QPointF(angle) * PointsPerNotch / Notch;
    if (event->modifiers() & Qt::ShiftModifier)
        distance = distance.transposed();
    if (!distance.isNull())
        Finger::scroll(point, distance, isNotched ? Finger::Wheel::Notched : Finger::Wheel::Smooth);
}

void PhoneWidget::keyPressEvent(QKeyEvent *event)
{
    if (event->key() == Qt::Key_F1) {
        loseMouse();
        showDeviceMenu(*this, mapToGlobal(QPoint(0, int(StatusBar::Height * zoom_))));
    } else if (event->key() == Qt::Key_F5) {
        if (!event->isAutoRepeat())
            device::StandIns::shake();
    } else {
        Keys::press(*event);
    }
}

void PhoneWidget::keyReleaseEvent(QKeyEvent *event)
{
    Focus::target()->keyEvent(*event);
}

void PhoneWidget::inputMethodEvent(QInputMethodEvent *event)
{
    Focus::target()->inputMethodEvent(*event);
}

QVariant PhoneWidget::inputMethodQuery(Qt::InputMethodQuery query) const
{
    const QVariant answer = Focus::target()->inputMethodQuery(query);
    if (answer.typeId() == QMetaType::QRectF || answer.typeId() == QMetaType::QRect)
        return scaled(answer.toRectF(), zoom_);
    return answer.isValid() ? answer : QWidget::inputMethodQuery(query);
}

void PhoneWidget::focusDidChange()
{
    QInputMethod *const inputMethod = QGuiApplication::inputMethod();
    if (std::exchange(focused_, Focus::view()).get() != Focus::view())
        inputMethod->reset(); // A half-typed word must not land in the next field.
    setAttribute(Qt::WA_InputMethodEnabled, Focus::target()->inputMethodQuery(Qt::ImEnabled).toBool());
    inputMethod->update(Qt::ImQueryAll);
}

}
