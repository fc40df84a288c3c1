/*
 * Paints a status bar across the top of the stage, with network, clock, battery, a spinner and
 * passing messages. The free functions all work on one shared StatusBarView, so a style or busy
 * state set before install() shows once the view is on the stage. Ink, busy state and net::reach()
 * come together in update(), which runs when one of them changes. The clock and the message have
 * timers of their own.
 */
#include "ui/screens/parts/status_bar.h"

#include "base/clock.h"
#include "base/notices.h"
#include "net/reach.h"
#include "ui/controls/spinner.h"
#include "ui/screens/parts/bar_style.h"
#include "ui/views/label.h"
#include "ui/views/parts/stage.h"
#include "ui/views/window.h"

#include <QPainter>

namespace ui {
namespace {

constexpr double FontSize = 12;
constexpr double FadeSeconds = 0.2;
constexpr double MiddleY = StatusBar::Height / 2;

// The signal, the fan of a wireless network and the battery.
class Marks : public View {
public:
    using View::View;

    void set(QColor ink, net::Reach reach)
    {
        ink_ = ink;
        reach_ = reach;
        requestPaint();
    }

private:
    void paint(QPainter &painter, QSizeF size) override
    {
        painter.setRenderHint(QPainter::Antialiasing);
        if (reach_ != net::Reach::None)
            paintSignal(painter);
        if (reach_ == net::Reach::Wifi)
            paintFan(painter);
        // The battery's parts end 25.5 points from x, which leaves 6.5 to the right edge.
        paintBattery(painter, size.width() - 32);
    }

    void paintSignal(QPainter &painter) const
    {
        constexpr int Dots = 5;
        painter.setPen(QPen(ink_, 0.6));
        for (int dot = 0; dot < Dots; ++dot) {
            // The last of the five dots is only an outline. The number of filled ones is fixed and
            // doesn't follow a signal strength.
            painter.setBrush(dot < Dots - 1 ? QBrush(ink_) : QBrush());
            painter.drawEllipse(QPointF(8.75 + 7 * dot, MiddleY), 2.45, 2.45);
        }
    }

    void paintFan(QPainter &painter) const
    {
        const auto circle = [](double radius) { return QRectF(50 - radius, 14.5 - radius, 2 * radius, 2 * radius); };
        // Qt counts counterclockwise from three o'clock, so 45 to 135 degrees opens the fan
        // upwards.
        constexpr int From = 45 * 16, Span = 90 * 16; // In sixteenths of a degree.
        painter.setPen(QPen(ink_, 1.6, Qt::SolidLine, Qt::FlatCap));
        painter.drawArc(circle(8.5), From, Span);
        painter.drawArc(circle(5.5), From, Span);
        painter.setPen(Qt::NoPen);
        painter.setBrush(ink_);
        painter.drawPie(circle(3.3), From, Span);
    }

    void paintBattery(QPainter &painter, double x) const
    {
        painter.setPen(QPen(ink_, 0.6));
        painter.setBrush(Qt::NoBrush);
        painter.drawRoundedRect(QRectF(x + 0.25, 5.75, 22.5, 9.5), 2, 2);
        painter.setPen(Qt::NoPen);
        painter.setBrush(ink_);
        // The filling has a fixed width; no charge is read.
        painter.drawRoundedRect(QRectF(x + 1.5, 7, 17.5, 7), 1, 1);
        painter.drawRoundedRect(QRectF(x + 24, 8.5, 1.5, 4), 0.7, 0.7);
    }

    QColor ink_;
    net::Reach reach_ = net::Reach::Wifi;
};

// Lies over the top of the window and lets all touches through.
class StatusBarView : public View {
public:
    StatusBarView()
        : View({ 0, 0, stage().width(), StatusBar::Height })
    {
        setInteractive(false);
        for (View *const view : std::initializer_list<View *> { this, marks_.get(), clock_.get(), message_.get() })
            view->setResizing(FlexibleWidth);
        add(marks_);
        add(network_);
        add(clock_).setAlignment(Qt::AlignCenter);
        // Added last, so that its solid ground covers everything else in the bar while a message
        // shows.
        add(message_).setAlignment(Qt::AlignCenter);
        message_->setBackground(BarStyle::Ink);
        message_->setAlpha(0);
        observe(net::reachDidChange, { this, &StatusBarView::update });
        // Comes before any other update(), because it makes the spinner that update() relies on.
        setStyle(StatusBar::Style::Dark);
    }

    void setStyle(StatusBar::Style style)
    {
        const bool isLight = style == StatusBar::Style::Light;
        ink_ = isLight ? QColor(Qt::white) : BarStyle::Ink;
        if (spinner_)
            spinner_->removeFromSuperview();
        // The colour is given when a spinner is made, so a new style needs a new one. The update()
        // below starts it again if the bar is busy.
        spinner_ = make<Spinner>(QRectF(0, 0, 20, 20), isLight ? Spinner::White : Spinner::Grey);
        spinner_->setTransform({ .scale = 0.6 });
        insert(spinner_, 0);
        update();
    }

    void setBusy(bool busy)
    {
        isBusy_ = busy;
        update();
    }

    void say(const QString &text, double seconds)
    {
        message_->setText(text);
        animate(FadeSeconds, [this] { message_->setAlpha(1); });
        // The time counts from the call and includes the fade in: with 2 seconds, the message is
        // fully there from 0.2 to 2 and gone at 2.2.
        messageTimer_.once(seconds, { this, [this] { animate(FadeSeconds, [this] { message_->setAlpha(0); }); } });
    }

private:
    // Starts the clock when the view enters a window and stops it when it leaves.
    void didChangeWindow() override { showTime(); }

    void update()
    {
        const net::Reach reach = net::reach();
        const bool isOffline = reach == net::Reach::None;
        marks_->set(ink_, reach);
        // Empty on a wireless network, because the fan is painted in that place.
        network_->setText(isOffline ? "无服务" : reach == net::Reach::Mobile ? "4G" : "");
        // The dots reach to about 39, so the text follows at 42. Offline no dots are painted, and
        // the text moves to the left edge.
        network_->setX(isOffline ? 6 : 42);
        network_->setTextColor(ink_);
        clock_->setTextColor(ink_);
        // Right of the fan, which ends near 56, or right of the offline text.
        spinner_->setX(isOffline ? 42 : 58);
        if (isBusy_)
            spinner_->start();
        else
            spinner_->stop();
    }

    // Wakes the program once a minute, and no more often.
    void showTime()
    {
        if (!isInWindow())
            return minuteTimer_.stop();
        const QTime time = Clock::date().time();
        clock_->setText(time.toString("HH:mm"));
        // Aims at the next full minute: at 56.5 seconds past, it waits 3.5. As each wait is worked
        // out from the current time, delays don't add up.
        minuteTimer_.once(60 - time.second() - time.msec() / 1000.0, { this, &StatusBarView::showTime });
    }

    // The View base is made before the members, so bounds() already has the bar's size here.
    const Ref<Marks> marks_ = make<Marks>(bounds());
    const Ref<Label> network_ = make<Label>(QRectF(0, 0, 60, StatusBar::Height), "", FontSize);
    const Ref<Label> clock_ = make<Label>(bounds(), "", bold(FontSize));
    const Ref<Label> message_ = make<Label>(bounds(), "", FontSize, Qt::white);
    Ref<Spinner> spinner_;
    QColor ink_;
    bool isBusy_ = false;
    Timer minuteTimer_;
    Timer messageTimer_;
};

StatusBarView &statusBar()
{
    return singleInstance<StatusBarView>();
}

}

void StatusBar::install()
{
    // The clock starts once this brings the view into a window, through didChangeWindow().
    stage().put(&statusBar(), Stage::Level::StatusBar);
}

bool StatusBar::isHidden()
{
    return statusBar().isHidden();
}

void StatusBar::setHidden(bool hidden)
{
    statusBar().setHidden(hidden);
}

void StatusBar::setStyle(Style style)
{
    statusBar().setStyle(style);
}

// A flag and not a count: one call with false stops the spinner, however many with true came
// before.
void StatusBar::setBusy(bool busy)
{
    statusBar().setBusy(busy);
}

void StatusBar::say(const QString &text, double seconds)
{
    statusBar().say(text, seconds);
}

}
