/*
 * Shows the frames that Frame produces and passes the desktop's input on to Finger, Keys and the
 * Focus target. Three units meet here: points on the phone, the widget's own units, and pixels of
 * the monitor. placePhone() sets zoom_ and corner_, on which toPoints(), fromPoints() and the
 * painting rely, so each change of size or monitor must pass through updatePresenter() while the
 * widget is visible. Mouse moves are held back until the next frame, and loseMouse() ends a touch
 * whose release may never arrive.
 */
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

static constexpr double LeastZoom = 0.25;
static constexpr double TitleBarAllowance = 40;
static constexpr double PanelAllowance = 44;
static constexpr QRgb AroundThePhone = qRgb(43, 43, 46);
static constexpr double PointsPerNotch = 60;
static constexpr double PinchPerNotch = 1.2;

static QRectF scaled(QRectF rect, double factor)
{
    return { rect.topLeft() * factor, rect.size() * factor };
}

// Its programs aren't told of panels, and must take whatever size they are given.
static bool isOnWayland()
{
    return QGuiApplication::platformName().startsWith("wayland");
}

PhoneWidget::PhoneWidget(double zoom)
    : wantedZoom_(zoom)
{
    // The widget is still hidden here, so this only sets the size. The presenter follows with the
    // Show event.
    fitStage();
    // Qt then doesn't clear the background first, so paintEvent() must fill each pixel it is asked
    // for, those around the phone too.
    setAttribute(Qt::WA_OpaquePaintEvent);
    setMouseTracking(true); // To notice a lost release.
    setFocusPolicy(Qt::StrongFocus);
    setFocus();
    observe(Focus::didChange, { owner_.get(), [this] { focusDidChange(); } });
    observe(Stage::didTurn, { owner_.get(), [this] { fitStage(); } });
}

// Rounded down: better to lose a part of the last pixel than to leave one empty.
QSize PhoneWidget::wantedSize() const
{
    const QSizeF size = stage().size() * wantedZoom_;
    return { int(size.width()), int(size.height()) };
}

// Called whenever the stage may have another size. A maximised or full-screen window on Wayland
// keeps its size, and placePhone() fits the phone into it.
void PhoneWidget::fitStage()
{
    if (!isOnWayland())
        setFixedSize(wantedSize());
    else if (!(windowState() & (Qt::WindowMaximized | Qt::WindowFullScreen)))
        resize(wantedSize());
    if (isVisible())
        updatePresenter();
}

// For 320×568 points in a room of 1920×1080, 1040 remain below the title bar, and 1040 / 568 =
// 1.83 gives 1.5. In 640×480, 440 / 568 = 0.77 is under each fixed step and is taken as it is.
double PhoneWidget::largestZoom(QSizeF points, QSizeF room)
{
    const double height = room.height() - TitleBarAllowance - (isOnWayland() ? PanelAllowance : 0);
    const double largest = std::min(room.width() / points.width(), height / points.height());
    for (const double zoom : { 2.0, 1.5, 1.0 }) {
        if (zoom <= largest)
            return zoom;
    }
    return std::max(LeastZoom, largest);
}

void PhoneWidget::comeToFront()
{
    setWindowState(windowState() & ~Qt::WindowMinimized);
    show();
    raise();
    activateWindow();
}

bool PhoneWidget::event(QEvent *event)
{
    switch (event->type()) {
    case QEvent::WindowStateChange:
        loseMouse();
        fitStage(); // It may have turned while the window was maximised.
        if (isMinimized())
            LifeCycle::enterBackground();
        else
            LifeCycle::enterForeground();
        break;
    case QEvent::Show:
    case QEvent::ScreenChangeInternal: // The other monitor may have finer pixels.
        updatePresenter();
        break;
    case QEvent::Resize:
        if (isVisible())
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

// A minimised window takes no frames. Otherwise the phone is placed first, since that sets the
// scale at which frames are to be drawn, and only then does the presenter start to receive them.
void PhoneWidget::updatePresenter()
{
    if (isMinimized())
        return Frame::setPresenter({});
    placePhone();
    Frame::setPresenter({ owner_.get(), [this](const Frame::Change &change) { present(change); } });
}

void PhoneWidget::placePhone()
{
    // Say the wish is zoom 2 for 320×568 points, so 640×1136, but the window has 640×852. Then
    // room is 0.75, zoom_ 1.5 and the phone 480×852, with 80 units free on either side. A window
    // that is too large leaves the zoom at wantedZoom_. That must not be below LeastZoom, or
    // std::clamp has no valid range.
    const QSizeF wanted = wantedSize();
    const double room = std::min(width() / wanted.width(), height() / wanted.height());
    zoom_ = std::clamp(wantedZoom_ * room, LeastZoom, wantedZoom_);
    const QSizeF margin = QSizeF(size()) - stage().size() * zoom_;
    // Rounded to whole pixels, so that the frame is copied pixel for pixel and not smeared over
    // two.
    corner_ = (QPointF(margin.width(), margin.height()) / 2 * devicePixelRatio()).toPoint();
    Frame::setScale(zoom_ * devicePixelRatio());
    update();
}

// With a corner of 160 pixels at a ratio of 2, the phone starts at 80 units; at zoom 1.5, a click
// at 230 is (230 - 80) / 1.5 = 100 points.
QPointF PhoneWidget::toPoints(QPointF place) const
{
    return (place - QPointF(corner_) / devicePixelRatio()) / zoom_;
}

QRectF PhoneWidget::fromPoints(QRectF rect) const
{
    return scaled(rect, zoom_).translated(QPointF(corner_) / devicePixelRatio());
}

void PhoneWidget::present(const Frame::Change &change)
{
    if (std::exchange(presented_, Frame::pixelSize()) != Frame::pixelSize())
        return update(); // The larger one before it may still show around it.
    // moved is where pixels end up, and moving it back by change.by gives where they came from.
    // The scrolled rectangle must hold both, as QWidget::scroll() shifts nothing from outside it.
    // Rows 0 to 399 moved by -10 came from 10 to 409, so 0 to 409 is scrolled.
    QRegion stale = change.stale;
    if (devicePixelRatio() != 1)
        stale += change.moved; // A widget scrolls by its own units, which are then no pixels.
    else if (!change.moved.isEmpty())
        scroll(change.by.x(), change.by.y(), (change.moved | change.moved.translated(-change.by)).translated(corner_));
    // Rounded outwards, so that no stale pixel is missed: at a ratio of 1.5, pixels 100 to 110
    // become units 66 to 74.
    for (const QRect &rect : stale)
        update(scaled(rect.translated(corner_), 1 / devicePixelRatio()).toAlignedRect());
}

void PhoneWidget::paintEvent(QPaintEvent *event)
{
    QPainter painter(this);
    if (Frame::pixelSize().isEmpty())
        return painter.fillRect(event->rect(), Qt::white);
    QRegion pixels;
    for (const QRect &rect : event->region())
        pixels += scaled(rect, devicePixelRatio()).toAlignedRect();
    // From here on the painter counts in pixels, as do corner_ and the frame.
    painter.scale(1 / devicePixelRatio(), 1 / devicePixelRatio());
    const QRect phone(corner_, Frame::pixelSize());
    for (const QRect &rect : pixels - phone)
        painter.fillRect(rect, AroundThePhone);
    painter.translate(corner_);
    Frame::paint(painter, (pixels & phone).translated(-corner_));
    // Reached only once there is a frame to show. The exchange empties the action, so it is handed
    // on a single time.
    if (afterFirstPicture_)
        onMainThread(std::exchange(afterFirstPicture_, {}));
}

void PhoneWidget::mousePressEvent(QMouseEvent *event)
{
    const QPointF point = toPoints(event->position());
    if (event->button() == Qt::LeftButton) {
        // Ends a touch whose release was lost, so that the finger is never pressed twice.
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
    // Only the first move after a hand-over asks for a callback; later ones just replace the
    // place. Ten moves between two frames thus become one, with the tenth place.
    if (!std::exchange(pendingMove_, toPoints(event->position())))
        Frame::atNextStart({ owner_.get(), [this] { handOverMove(); } });
}

void PhoneWidget::mouseReleaseEvent(QMouseEvent *event)
{
    if (event->button() != Qt::LeftButton)
        return;
    // The waiting move must reach the finger before the release does. The callback already asked
    // for then finds nothing left to do.
    handOverMove();
    if (Finger::isDown())
        Finger::release(toPoints(event->position()));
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
    // A notch is 120 units of angle. One notch gives 60 points; a step of 30 gives 15 and counts
    // as smooth. With Ctrl, two notches pinch by 1.2² = 1.44, and one notch back by 1 / 1.2.
    constexpr int Notch = QWheelEvent::DefaultDeltasPerStep;
    const QPointF point = toPoints(event->position());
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
        showDeviceMenu(*this, mapToGlobal(fromPoints({ 0, StatusBar::Height, 0, 0 }).topLeft().toPoint()));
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
    // The target answers in points, while the input method expects the widget's units, for example
    // to place its list of suggestions at the cursor. Answers of other types pass unchanged.
    if (answer.typeId() == QMetaType::QRectF || answer.typeId() == QMetaType::QRect)
        return fromPoints(answer.toRectF());
    return answer.isValid() ? answer : QWidget::inputMethodQuery(query);
}

void PhoneWidget::focusDidChange()
{
    QInputMethod *const inputMethod = QGuiApplication::inputMethod();
    if (std::exchange(focused_, Focus::view()).get() != Focus::view())
        inputMethod->reset(); // A half-typed word must not land in the next field.
    // Qt sends input method events only while this is set, so it must follow the field that has
    // the focus.
    setAttribute(Qt::WA_InputMethodEnabled, Focus::target()->inputMethodQuery(Qt::ImEnabled).toBool());
    inputMethod->update(Qt::ImQueryAll);
}

}
