/*
 * Drives the desktop window, its command-line options and the hand-over between two starts of the
 * program. The window tests send Qt events straight to a widget at zoom 1.5 and check what a
 * recording view heard, or which pixels come out, so expected positions are always divided or
 * multiplied by that zoom. Time moves by hand there, and a change may need the clock advanced
 * before it can be seen. The hand-over tests use real sockets and threads instead: they poll until
 * something has happened, and the first start must go on being served while the second waits for
 * it.
 */
#include "base/clock.h"
#include "base/files.h"
#include "support/waiting.h"
#include "ui/desktop/options.h"
#include "ui/desktop/phone_widget.h"
#include "ui/desktop/single_start.h"
#include "ui/entry/focus.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

#include <QApplication>
#include <QFile>
#include <QLocalSocket>
#include <QMouseEvent>
#include <QPainter>
#include <QScreen>
#include <gmock/gmock.h>

#include <future>

using namespace ui;
using namespace ui::desktop;

namespace {

// Writes down each touch with its x in window coordinates, and key presses by their text, so a
// whole gesture can be compared as one string.
class Pad : public View, public KeyTarget {
public:
    using View::View;

    QStringList heard;

private:
    void note(const QString &what, const Touch &touch)
    {
        heard += QString("%1 %2").arg(what).arg(touch.inWindow().x());
    }
    void touchBegan(const Touch &touch) override { note("began", touch); }
    void touchMoved(const Touch &touch) override { note("moved", touch); }
    void touchEnded(const Touch &touch) override { note("ended", touch); }
    void touchCancelled() override { heard += "cancelled"; }
    void keyEvent(QKeyEvent &event) override { heard += event.text(); }
    QVariant inputMethodQuery(Qt::InputMethodQuery query) override
    {
        // Other queries get a bool, which is true for ImEnabled alone.
        return query == Qt::ImCursorRectangle ? QRectF(10, 20, 2, 16) : QVariant(query == Qt::ImEnabled);
    }
};

struct DesktopWindow : testing::Test {
    // The widget is a member, so it exists before this body puts the pad into the window. Members
    // go in reverse order, so the widget is destroyed while the pad still lives.
    DesktopWindow()
    {
        Clock::hold();
        window().add(pad);
        widget.show();
    }

    // Takes x in widget pixels, while y stays at 90, which is 60 in the pad at zoom 1.5.
    void mouse(QEvent::Type type, double x, Qt::MouseButtons held)
    {
        // Qt names no button as the cause of a move; those that are down travel in held.
        const Qt::MouseButton button = type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton;
        QMouseEvent event(type, QPointF(x, 90), QPointF(x, 90), button, held, {});
        QApplication::sendEvent(&widget, &event);
    }

    QRgb shownAt(QPoint point)
    {
        // Lets the frame that is due be drawn before the picture is taken.
        Clock::advance(0.1);
        return widget.grab().toImage().pixel(point);
    }

    const Ref<Pad> pad = make<Pad>(QRectF(0, 0, 100, 100));
    // At 1.5 the pad's 100 points cover pixels 0 to 149.
    PhoneWidget widget { 1.5 };
};

}

TEST_F(DesktopWindow, theMouseIsTheFingerAndItsMovesAreMerged)
{
    // 15 / 1.5 = 10. The moves to 30 and 45 are 20 and 30 in points, and as no frame passes
    // between them only "moved 30" is heard.
    mouse(QEvent::MouseButtonPress, 15, Qt::LeftButton);
    mouse(QEvent::MouseMove, 30, Qt::LeftButton);
    mouse(QEvent::MouseMove, 45, Qt::LeftButton);
    Clock::advance(0.1);
    mouse(QEvent::MouseMove, 60, Qt::LeftButton);
    // The move to 60 is still waiting for its frame, so the release must deliver it first: "moved
    // 40" and then "ended 40".
    mouse(QEvent::MouseButtonRelease, 60, {});
    // 147 / 1.5 = 98, just inside the pad's right edge.
    mouse(QEvent::MouseButtonPress, 150 - 3, Qt::LeftButton);
    mouse(QEvent::MouseMove, 30, {}); // The release was lost.
    Clock::advance(0.1);
    EXPECT_EQ(pad->heard.join(", "), "began 10, moved 30, moved 40, ended 40, began 98, cancelled");
}

TEST_F(DesktopWindow, keysAndTheInputMethodFollowTheFocus)
{
    EXPECT_FALSE(widget.testAttribute(Qt::WA_InputMethodEnabled));
    Focus::give(*pad, pad);
    QKeyEvent tab(QEvent::KeyPress, Qt::Key_Tab, {}, "\t");
    QApplication::sendEvent(&widget, &tab);
    EXPECT_EQ(pad->heard, QStringList { "\t" });

    // The input method works in widget pixels, so the pad's rectangle (10, 20, 2, 16) has to come
    // back multiplied by 1.5.
    QInputMethodQueryEvent query(Qt::ImEnabled | Qt::ImCursorRectangle);
    QApplication::sendEvent(&widget, &query);
    EXPECT_TRUE(query.value(Qt::ImEnabled).toBool());
    EXPECT_EQ(query.value(Qt::ImCursorRectangle), QRectF(15, 30, 3, 24));

    // A view that leaves the window loses the focus, and the input method has to be switched off
    // with it.
    pad->removeFromSuperview();
    EXPECT_FALSE(widget.testAttribute(Qt::WA_InputMethodEnabled));
}

TEST_F(DesktopWindow, keepsUpWithPicturesThatMoveSeveralTimesBetweenTwoPaints)
{
    // Only the middle 100×100 of the image is painted, so what lies behind shows through its
    // border of 50 and must be redrawn too when the picture moves.
    auto &picture = window().add(make<ImageView>(QRectF(20, 100, 200, 200),
        Image::drawn({ 200, 200 }, [](QPainter &painter, QSizeF) { painter.fillRect(50, 50, 100, 100, Qt::blue); })));
    for (const QPointF place : { QPointF(20, 100), QPointF(20, 80), QPointF(60, 80), QPointF(10, 130) }) {
        // Three frames pass before Qt may paint once. The picture stops at the place itself (step
        // 0) and the pad ends up green, so any trace of the red or of the steps 4 and 2 is a
        // region that was not repainted.
        for (const double step : { 4, 2, 0 }) {
            picture.setFrame({ place + QPointF(0, step), picture.size() });
            pad->setBackground(step ? Qt::red : Qt::green);
            Clock::advance(Clock::FrameSeconds);
        }
        QApplication::processEvents();
        // The screen holds what was painted piece by piece, while grab() renders the widget
        // afresh. They differ where an area that changed was left out of the repaint.
        const QImage onDesktop = widget.screen()->grabWindow(widget.winId()).toImage();
        EXPECT_TRUE(onDesktop.convertToFormat(QImage::Format_RGB32)
            == widget.grab().toImage().convertToFormat(QImage::Format_RGB32));
    }
}

TEST_F(DesktopWindow, showsTheCanvasAndRestsWhileMinimised)
{
    LifeCycle::launch(make<Application>());
    pad->setBackground(Qt::red);
    // Pixel 149 is the last of the pad, as 100 × 1.5 = 150; the next already shows the white
    // window.
    EXPECT_EQ(shownAt({ 149, 149 }), qRgb(255, 0, 0));
    EXPECT_EQ(shownAt({ 150, 150 }), qRgb(255, 255, 255));

    widget.showMinimized();
    // The change is made while the window rests, so it must not be drawn until comeToFront().
    pad->setBackground(Qt::blue);
    EXPECT_FALSE(isActive());
    EXPECT_NE(shownAt({ 149, 149 }), qRgb(0, 0, 255));
    widget.comeToFront();
    EXPECT_TRUE(isActive());
    EXPECT_EQ(shownAt({ 149, 149 }), qRgb(0, 0, 255));
}

TEST_F(DesktopWindow, standsInTheMiddleOfWhateverSizeTheDesktopInsistsOn)
{
    pad->setBackground(Qt::red);
    // Margins are (680 - 480) / 2 = 100 and (952 - 852) / 2 = 50, so the pad covers x from 100 to
    // 249 and y from 50 to 199.
    widget.setFixedSize(680, 952); // The phone has 480×852 of it.
    EXPECT_EQ(shownAt({ 100, 50 }), qRgb(255, 0, 0));
    EXPECT_EQ(shownAt({ 249, 199 }), qRgb(255, 0, 0));
    EXPECT_NE(shownAt({ 99, 50 }), qRgb(255, 0, 0));
    EXPECT_EQ(shownAt({ 99, 50 }), shownAt({ 670, 950 }));
    // The margin has to come off before the zoom: (130 - 100) / 1.5 = 20.
    mouse(QEvent::MouseButtonPress, 130, Qt::LeftButton);
    mouse(QEvent::MouseButtonRelease, 130, {});

    // Too low for zoom 1: 426 / 568 = 0.75, which makes the phone 240 wide with margins of 120,
    // and the pad 75 pixels.
    widget.setFixedSize(480, 426);
    EXPECT_EQ(shownAt({ 120 + 74, 74 }), qRgb(255, 0, 0));
    EXPECT_NE(shownAt({ 120 + 75, 74 }), qRgb(255, 0, 0));
    EXPECT_NE(shownAt({ 119, 0 }), qRgb(255, 0, 0));
    EXPECT_EQ(pad->heard.join(", "), "began 20, ended 20");
}

TEST(DesktopZoom, isTheLargestThatFitsAndGoesBelowOneWhereThatDoesNot)
{
    // Among the steps, 1080 holds 568 × 1.5 = 852 but not 568 × 2 = 1136. Below one, the height
    // used is 40 less than the room (540 gives 500), while the width is used whole, as in 200 /
    // 320.
    const struct {
        QSizeF room;
        double zoom;
    } cases[] = {
        { { 2560, 1440 }, 2 },
        { { 1920, 1080 }, 1.5 },
        { { 1366, 768 }, 1 },
        { { 960, 540 }, 500.0 / 568 }, // 1920×1080 at 200 %.
        { { 910, 512 }, 472.0 / 568 }, // 1366×768 at 150 %.
        { { 200, 1000 }, 200.0 / 320 },
    };
    for (const auto &[room, zoom] : cases)
        EXPECT_DOUBLE_EQ(PhoneWidget::largestZoom({ 320, 568 }, room), zoom) << room.width();
}

TEST(DesktopOptions, areRead)
{
    // Covers a value after a space as well as after "=", and an option given twice, whose values
    // are kept in order.
    const Options options = Options::parse(
        QString("velora --zoom 1.5 --screen=320x480 --network none --config a --config b --open x://1 --from y")
            .split(' '));
    EXPECT_EQ(options.problem, "");
    EXPECT_EQ(options.zoom, 1.5);
    EXPECT_EQ(options.screen, QSizeF(320, 480));
    EXPECT_EQ(options.network, net::Reach::None);
    EXPECT_EQ(options.configurations, (QStringList { "a", "b" }));
    EXPECT_EQ(options.arrival.link + options.arrival.sender, "x://1y");
}

TEST(DesktopOptions, wrongOnesAreExplained)
{
    // Each problem need only contain the text given here, so the wording around it may change.
    const std::pair<QString, std::string> cases[] = {
        { "--zoom 3", "--zoom takes 1, 1.5 or 2, not '3'." },
        { "--colour", "Unknown option 'colour'" },
        { "--home", "Missing value after '--home'" },
        { "cart://", "'cart://' is no option" },
        { "--from mail", "needs --open" },
        { "--push missing.json", "'missing.json' is none" },
    };
    for (const auto &[line, problem] : cases)
        EXPECT_THAT(Options::parse(("velora " + line).split(' ')).problem.toStdString(), testing::HasSubstr(problem));
}

TEST(DesktopSingleStart, aSecondStartHandsOverAndNonsenseIsDropped)
{
    QStringList links;
    SingleStart first(Files::documents());
    ASSERT_FALSE(first.isTaken());
    first.listen(Action<const Arrival &>::unowned([&](const Arrival &arrival) { links += arrival.link; }));
    // The claim belongs to a folder, so a start that uses another one finds it free.
    EXPECT_FALSE(SingleStart(Files::caches()).isTaken());
    EXPECT_FALSE(QFile::permissions(first.socketPath()) & (QFile::WriteGroup | QFile::WriteOther));

    // In turn: broken JSON, a link of the wrong type, a control character within a link, a push of
    // the wrong type, and a long run of brackets that never ends its line. The first start must
    // close each connection, and the last check on links shows that none was passed on.
    for (const QByteArray &nonsense : { QByteArray("{\"link\n"), QByteArray("{\"link\":[1]}\n"),
             QByteArray("{\"link\":\"a://\\u001b\"}\n"), QByteArray("{\"push\":7}\n"), QByteArray(100'000, '[') }) {
        QLocalSocket socket;
        socket.connectToServer(first.socketPath());
        socket.write(nonsense);
        EXPECT_TRUE(eventually([&] { return socket.state() == QLocalSocket::UnconnectedState; }, 8));
    }

    // Runs on its own thread because this one has to keep serving the first start. The "/." spells
    // the same folder differently, and it must still count as taken.
    auto handedOver = std::async(std::launch::async, [] {
        SingleStart second(Files::documents() + "/.");
        return second.isTaken() && second.handOver({ "product://pid=书" });
    });
    // Comes before get(), which would block this thread.
    EXPECT_TRUE(eventually([&] { return !links.isEmpty(); }));
    EXPECT_TRUE(handedOver.get());
    EXPECT_EQ(links, QStringList { "product://pid=书" });
}

TEST(DesktopSingleStart, aSecondStartBringsTheDesktopsLeaveToComeToTheFront)
{
    SingleStart first(Files::documents());
    QString token;
    // The token is read inside the action, as it has to be in the environment by the time the
    // listener is called.
    first.listen(Action<const Arrival &>::unowned([&](const Arrival &) { token = qgetenv("XDG_ACTIVATION_TOKEN"); }));
    QLocalSocket second;
    second.connectToServer(first.socketPath());
    second.write("{\"activation\":\"of the second\"}\n");
    EXPECT_TRUE(eventually([&] { return token == "of the second"; }));
}

TEST(DesktopSingleStart, aSecondStartCanOutlastTheFirstIfBothUseOneServer)
{
    // Optional, so that the first can be ended while the second is waiting for it.
    std::optional<SingleStart> first(Files::documents());
    int arrivals = 0;
    first->listen(Action<const Arrival &>::unowned([&](const Arrival &) { ++arrivals; }));
    const auto second = std::async(std::launch::async, [] {
        SingleStart start(Files::documents());
        EXPECT_TRUE(start.handOver({}));
        start.outlast();
    });
    // Waiting for zero seconds only asks whether the thread is done.
    const auto hasEnded = [&] { return second.wait_for(std::chrono::seconds(0)) == std::future_status::ready; };

    QLocalSocket another;
    another.connectToServer(first->socketPath());
    another.write("{\"server\":{\"name\":\"another\"}}\n");
    // Both starts are announced, but the one that names a different server is let go at once,
    // while the second stays connected.
    EXPECT_TRUE(eventually([&] { return arrivals == 2 && another.state() == QLocalSocket::UnconnectedState; }));
    EXPECT_FALSE(hasEnded());
    // This is what outlast() waits for. A future from std::async blocks in its destructor, so
    // without the reset the test would hang at its end.
    first.reset();
    EXPECT_TRUE(eventually(hasEnded));
}
