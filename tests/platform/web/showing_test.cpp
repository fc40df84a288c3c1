/*
 * Checks a web page as the customer meets it inside the app's window: its pixels, scrolling,
 * fields, keyboard, picker and alerts. The fixture adds two ways of looking, painting a single
 * pixel of the window and waiting until no more frames are counted. Input goes in through the
 * simulated customer, at page positions that inWindow() converts, and its effect is mostly read
 * back by scripts. Page and window learn of each other's changes with a delay, so results are
 * awaited rather than checked at once, and a test waits until the page takes touches before the
 * first tap.
 */
#include "web_fixture.h"

#include <QApplication>

#include "support/customer.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/frame.h"
#include "ui/views/window.h"

#include <QPainter>
#include <QTimer>

namespace {

class Showing : public WebTest {
protected:
    Showing()
    {
        // The presenter does nothing when called, because comesToShow() paints what it needs by
        // itself.
        ui::Frame::setPresenter({ delegate.get(), [] {} });
    }

    // Each try moves the clock on by one frame and paints one pixel. The position is in points of
    // the page, and is moved into the window and then multiplied by the scale: at scale 2, a
    // window position of (98, 98) is pixel (196, 196).
    static bool comesToShow(QPointF inPage, QColor color)
    {
        return eventually([&] {
            Clock::advance(Clock::FrameSeconds);
            const QPoint place = (inWindow(inPage) * ui::Frame::scale()).toPoint();
            QImage pixel(1, 1, QImage::Format_RGB32);
            QPainter painter(&pixel);
            // Shifts the wanted pixel to (0, 0), the only one the image has.
            painter.translate(-place);
            ui::Frame::paint(painter, QRect(place, QSize(1, 1)));
            return pixel.pixelColor(0, 0) == color;
        });
    }

    // Rest means half a second without a new frame. A try that sees one is followed by another, so
    // frames still under way do no harm.
    static bool comesToRest()
    {
        return eventually([] {
            const quint64 frames = ui::Frame::count();
            runFor(0.5);
            return ui::Frame::count() == frames;
        });
    }
};

}

// The square's edge lies at 100, so points at 98 and 102 tell whether the picture is off by more
// than two. Tests swap the colour by replacing the word red, which must therefore occur only once
// here.
constexpr auto Square = "<body style='margin: 0; background: blue'>"
                        "<div id=square style='width: 100px; height: 100px; background: red'></div>";

TEST_F(Showing, aPixelOfThePageIsAPointAtEveryScaleAndSize)
{
    show(Square);
    // The scale goes down as well as up, and 1.5 puts edges on fractions of points: counted from
    // the page's corner, 98 becomes pixel 147, the edge 150, and 102 becomes 153.
    for (const double scale : { 2.0, 1.0, 3.0, 1.5 }) {
        SCOPED_TRACE(scale);
        ui::Frame::setScale(scale);
        EXPECT_TRUE(comesTrue(QString("devicePixelRatio == %1 && innerWidth == 320").arg(scale)));
        EXPECT_TRUE(comesToShow({ 98, 98 }, Qt::red));
        EXPECT_TRUE(comesToShow({ 102, 98 }, Qt::blue));
        // Close to the far corner of a page of 320 by 280, this finds a picture that is too small.
        EXPECT_TRUE(comesToShow({ 318, 278 }, Qt::blue));
    }
    page->setHeight(400);
    EXPECT_TRUE(comesToShow({ 318, 398 }, Qt::blue));
}

TEST_F(Showing, thePictureFollowsThePageToAnotherHostAndBackIntoTheWindow)
{
    show(Square);
    EXPECT_TRUE(comesToShow({ 50, 50 }, Qt::red));
    // Another host may bring another renderer process, and the picture must then come from there.
    // Lime in CSS is Qt::green; green in CSS is darker.
    page->loadHtml(QString(Square).replace("red", "lime"), "http://other.example/");
    EXPECT_TRUE(comesToShow({ 98, 98 }, Qt::green));
    EXPECT_TRUE(comesToShow({ 102, 98 }, Qt::blue));

    // Outside the window the page must still load and keep its size. Yellow then shows that the
    // new picture came back with it, not the last one seen.
    page->removeFromSuperview();
    delegate->events.clear();
    show(QByteArray(Square).replace("red", "yellow"));
    EXPECT_EQ(valueOf("[innerWidth, innerHeight]"), "[320,280]");
    ui::stage().put(page, ui::Stage::Level::Window);
    EXPECT_TRUE(comesToShow({ 50, 50 }, Qt::yellow));
}

TEST_F(Showing, aStillPageAndOneOutOfTheWindowCostNoFrames)
{
    show(Square);
    ASSERT_TRUE(comesToShow({ 50, 50 }, Qt::red));
    // From here the clock runs by itself, so frames are counted only if something asks for them.
    Clock::resume();
    EXPECT_TRUE(comesToRest());

    const quint64 frames = ui::Frame::count();
    // An endless animation keeps frames coming. Once the page leaves the window they must stop
    // although the animation has not ended.
    page->run("square.animate({ opacity: [0, 1] }, { duration: 500, iterations: Infinity }); 0");
    EXPECT_TRUE(eventually([&] { return ui::Frame::count() > frames + 5; }));
    page->removeFromSuperview();
    EXPECT_TRUE(comesToRest());
    EXPECT_TRUE(comesTrue("document.hidden"));
}

TEST_F(Showing, onlyPagesForLargeScreensAreShrunk)
{
    const std::pair<QByteArray, std::string> cases[] = {
        { "", "980" },
        { "<meta name=viewport content='width=device-width, initial-scale=1'>", "320" },
        { "<meta name=viewport content='width=640'>", "640" },
    };
    // Rounds to tens, so that a width a few pixels off still counts: 978 gives 980.
    const QString width = "Math.round(document.body.offsetWidth / 10) * 10";
    show(Square);
    EXPECT_EQ(valueOf(width), "320");
    // This changes the page already shown, from 320 to 980, without a new load.
    page->setFitsWidth(true);
    EXPECT_EQ(valueOf(width), "980");
    for (const auto &[head, expected] : cases) {
        show(head + Square);
        EXPECT_EQ(valueOf(width), expected) << head.toStdString();
    }
}

TEST_F(Showing, aCustomerReadsItsVisibleText)
{
    show("<h1>满减活动</h1><p hidden>秘密</p><p id=note>今天</p>");
    EXPECT_TRUE(eventually([] { return ui::Customer::reads("满减活动"); }));
    page->run("note.textContent = '明天'");
    // The whole list is compared, so the hidden paragraph must be missing and the changed text
    // must have replaced the old one.
    EXPECT_TRUE(eventually([&] { return page->readableTexts() == QStringList({ "满减活动", "明天" }); }));
}

TEST_F(Showing, fingerAndWheelScrollThePageAndAtItsEndTheListAroundIt)
{
    const auto list = make<ui::ScrollView>(PageFrame);
    list->setContentSize({ 320, 1000 });
    ui::stage().put(list, ui::Stage::Level::Window);
    list->add(page).setY(0);
    show("<body style='margin: 0; height: 1000px'><div style='height: 900px'></div>"
         "<div style='height: 100px; background: red'></div>");
    waitUntilItTakesTouches();
    // Asks the page whether it would take a wheel turn downwards. The answer changes only after
    // the engine has scrolled, so it is awaited in both directions.
    const auto hasMoreBelow = [&] { return static_cast<ui::Finger::WheelTarget &>(*page).takesWheel({ 0, -1 }); };
    ASSERT_TRUE(eventually(hasMoreBelow));

    ui::Finger::scroll(inWindow({ 100, 100 }), { 0, -60 }, ui::Finger::Wheel::Smooth);
    EXPECT_TRUE(comesTrue("scrollY == 60")) << valueOf("scrollY");
    Clock::advance(1);
    // From 60, a quick drag of 200 must take the page beyond 200 while the list stays where it is.
    ui::Customer::drag(inWindow({ 100, 250 }), inWindow({ 100, 50 }), 0.1);
    EXPECT_TRUE(comesTrue("scrollY > 200")) << valueOf("scrollY");
    EXPECT_EQ(list->contentOffset().y(), 0);

    // The page is 1000 high and 280 of it show, so it stops at 720. The red part begins at 900,
    // which is then 180 from the top, and 181 lies just inside it.
    page->run("scrollTo(0, 1000)");
    ASSERT_TRUE(eventually([&] { return !hasMoreBelow(); }));
    EXPECT_TRUE(comesToShow({ 100, 181 }, Qt::red));
    // With the page at its end, the same drag must now move the list.
    ui::Customer::drag(inWindow({ 100, 250 }), inWindow({ 100, 50 }));
    EXPECT_GT(list->contentOffset().y(), 100);
    list->removeFromSuperview();
}

TEST_F(Showing, aTappedFieldTakesKeysAndTheInputMethod)
{
    server.on("/search", { "found" });
    show("<form action=/search><input id=field name=q autofocus "
         "style='position: absolute; left: 100px; top: 50px; width: 200px; height: 40px'></form>");
    waitUntilItTakesTouches();
    // The autofocus attribute alone must not bring up the keyboard; that takes a tap.
    EXPECT_EQ(ui::Focus::view(), nullptr);
    const auto tapField = [&] {
        Clock::advance(1);
        // The field reaches from 100 to 300, so 280 is to the right of the short text and the
        // caret goes to its end.
        ui::Customer::tap(inWindow({ 280, 70 }));
        return eventually([&] { return ui::Focus::view() == page.get(); });
    };
    ASSERT_TRUE(tapField());
    // Covers a capital, a digit, a deleted character and text from an input method.
    ui::Customer::type("Ab1x\b图书");
    EXPECT_TRUE(comesTrue("field.value == 'Ab1图书'")) << valueOf("field.value");
    EXPECT_TRUE(eventually([] {
        // The input method places its window by this rectangle. The caret must lie behind the five
        // characters, between 130 and 190 across, and within the field's height of 46, which is 40
        // with default padding and border.
        const QRectF caret = ui::Focus::target()->inputMethodQuery(Qt::ImCursorRectangle).toRectF();
        return QRectF(inWindow({ 130, 50 }), QSizeF(60, 46)).contains(caret.center());
    }));

    page->endEditing();
    EXPECT_TRUE(comesTrue("document.activeElement != field"));
    ASSERT_TRUE(tapField());
    // Return sends the form and gives up the focus. The query still has the text typed before
    // editing was ended.
    ui::Customer::type("\n");
    EXPECT_TRUE(hears("ask /search?q=Ab1%E5%9B%BE%E4%B9%A6, start, finish"));
    EXPECT_TRUE(eventually([] { return !ui::Focus::view(); }));
}

TEST_F(Showing, aFieldLeftAndTappedAgainWhileThePageIsBusyKeepsTheKeyboard)
{
    show("<input id=field style='position: absolute; left: 0; top: 0; height: 40px'>"
         "<script>news = []; field.onfocus = field.onblur = event => news.push(event.type)</script>");
    waitUntilItTakesTouches();
    ui::Customer::tap(inWindow({ 50, 20 }));
    ASSERT_TRUE(comesTrue("news == 'focus'"));
    Clock::advance(1);
    // The page is blocked for half a second, so it hears of the leaving and the new tap only
    // afterwards. Late news of the blur must not take the keyboard from the field that was tapped
    // since.
    page->run("for (const end = Date.now() + 500; Date.now() < end;);");
    page->endEditing();
    ui::Customer::tap(inWindow({ 50, 20 }));
    EXPECT_TRUE(comesTrue("news == 'focus,blur,focus'")) << valueOf("news.join()");
    ui::Customer::type("1");
    EXPECT_TRUE(comesTrue("field.value == '1'"));
    EXPECT_EQ(ui::Focus::view(), page.get());
}

TEST_F(Showing, aFieldTappedAfterOneInAFrameKeepsTheKeyboard)
{
    // The two nested timers set the flag well after the blur, so that news of it has had time to
    // go out before the test types. Only then would a late blur do its damage.
    server.on("/frame", { R"(<body style='margin: 0'><input id=field style='height: 40px'><script>
        field.onblur = () => setTimeout(() => setTimeout(() => parent.hasTakenLeave = true));
    </script>)" });
    show("<body style='margin: 0'><input id=field style='height: 40px'>"
         "<iframe id=frame style='position: absolute; left: 0; top: 100px; border: 0'></iframe>");
    page->run("frame.src = '/frame'");
    // The frame loads on its own. Its field may not exist yet, hence the ?., and its handler must
    // be set before the tap.
    ASSERT_TRUE(comesTrue("frame.contentWindow.field?.onblur != null"));
    waitUntilItTakesTouches();
    ui::Customer::tap(inWindow({ 50, 120 }));
    ASSERT_TRUE(eventually([&] { return ui::Focus::view() == page.get(); }));
    Clock::advance(1);
    ui::Customer::tap(inWindow({ 50, 20 }));
    ASSERT_TRUE(comesTrue("window.hasTakenLeave"));
    ui::Customer::type("1");
    EXPECT_TRUE(comesTrue("field.value == '1'"));
}

TEST_F(Showing, aFieldComesOutFromUnderTheKeyboard)
{
    page->setHeight(504);
    show("<input id=field style='position: absolute; left: 0; top: 450px; height: 40px'>");
    waitUntilItTakesTouches();
    ui::Customer::tap(inWindow({ 50, 470 }));
    // The keyboard covers 216 of the 504 points, so the field, which began at 450, must end at 288
    // or higher.
    EXPECT_TRUE(comesTrue("field.getBoundingClientRect().bottom <= 504 - 216"));
    page->endEditing();
    EXPECT_TRUE(comesTrue("innerHeight == 504"));
}

TEST_F(Showing, aListOfChoicesIsThePhonesPicker)
{
    ui::window().add(page);
    show("<select id=list style='position: absolute; left: 0; top: 0; width: 200px; height: 40px' "
         "onchange='window.changes = (window.changes ?? 0) + 1'>"
         "<option>北京<option disabled>天津<option>上海</select>");
    waitUntilItTakesTouches();
    // Escape goes first, while no change has been counted: the choice stays and changes is
    // undefined. Return then takes the new choice, and exactly one change is told.
    for (const auto &[key, expected] :
        { std::pair { Qt::Key_Escape, "北京 undefined" }, { Qt::Key_Return, "上海 1" } }) {
        ui::Customer::tap(inWindow({ 50, 20 }));
        ASSERT_TRUE(eventually([] {
            ui::Customer::wait(0.1);
            return ui::Customer::reads("完成");
        }));
        // The engine would open a popup of its own for a select, and none may appear beside the
        // picker.
        EXPECT_FALSE(QApplication::activePopupWidget());
        ui::Customer::wait(1);
        // One step down goes from the first choice to the third, since the second is disabled.
        ui::Customer::pressKey(Qt::Key_Down);
        ui::Customer::wait(1);
        ui::Customer::pressKey(key);
        ui::Customer::wait(1);
        EXPECT_TRUE(comesTrue(QString("list.value + ' ' + window.changes == '%1'").arg(expected)));
    }
}

TEST_F(Showing, keysFindAPagesFieldsAndItsWayOut)
{
    show("<input id=phone type=tel><input id=street>"
         "<a aria-keyshortcuts=Escape onclick='window.left = 1' style='display: none'>hidden</a>"
         "<p><a aria-keyshortcuts=Escape onclick='window.left = 2'>close</a>");
    waitUntilItTakesTouches();
    ui::Customer::pressKey(Qt::Key_Tab);
    ASSERT_TRUE(eventually([] { return ui::Focus::view(); }));
    ui::Customer::wait(1);
    const QPointF keyOne(50, ui::stage().height() - 190); // Of a number pad.
    ui::Customer::tap(keyOne);
    EXPECT_TRUE(comesTrue("phone.value == '1'"));
    ui::Customer::pressKey(Qt::Key_Tab);
    EXPECT_TRUE(comesTrue("document.activeElement == street"));

    // The first Escape only puts the keyboard away. The next one follows the page's link marked
    // for that key, and the value 2 shows that the hidden link before it was passed over.
    ui::Customer::pressKey(Qt::Key_Escape);
    EXPECT_FALSE(ui::Focus::view());
    EXPECT_TRUE(eventually([&] {
        ui::Customer::pressKey(Qt::Key_Escape);
        return valueOf("window.left") == "2";
    }));
}

TEST_F(Showing, scriptsSpeakThroughOurAlerts)
{
    show("page");
    // A timer plays the customer, since confirm() keeps this function waiting.
    QString question = "删除吗？";
    QTimer customer;
    std::function<void()> answer;
    customer.callOnTimeout([&] {
        Clock::advance(0.02); // Not much faster than the engine, or the page would seem to fall silent.
        // The answer is taken out before it is called, so it is given once even if the timer fires
        // again during the call. An empty answer also tells the test that the question was seen.
        if (ui::Customer::reads(question) && answer)
            std::exchange(answer, {})();
    });
    customer.start(10);

    answer = [] { ui::Customer::tap("确定"); };
    page->run("alert('删除吗？')");
    EXPECT_TRUE(eventually([&] { return !answer && !ui::Customer::reads("删除吗？"); }));
    answer = [] { ui::Customer::tap("确定"); };
    EXPECT_EQ(valueOf("confirm('删除吗？')"), "true");
    answer = [] { ui::Customer::tap("取消"); };
    EXPECT_EQ(valueOf("confirm('删除吗？')"), "false");

    question = "确定离开此页面吗？您所做的更改可能不会保存。";
    waitUntilItTakesTouches();
    ui::Customer::tap(inWindow({ 100, 100 }));
    ASSERT_TRUE(comesTrue("navigator.userActivation.hasBeenActive")); // Or it may not ask.
    page->run("onbeforeunload = event => event.returnValue = 'unsaved'");
    // The customer refuses each time, so the page stays, yet each attempt must end in finish or
    // the app would wait for ever. Only load() is announced with an ask before the page puts its
    // question.
    const std::pair<std::function<void()>, QString> departures[] = {
        { [&] { page->run("location.href = '/other'"); }, "start, finish" },
        { [&] { page->load({ server.url("/other") }); }, "ask /other, start, finish" },
        { [&] { page->reload(); }, "start, finish" },
    };
    for (const auto &[leave, events] : departures) {
        answer = [] { ui::Customer::tap("取消"); };
        leave();
        EXPECT_TRUE(hears(events));
        EXPECT_FALSE(page->isLoading());
    }
    EXPECT_EQ(valueOf("document.body.innerText"), "page");
    // Otherwise the page would ask again when the next one replaces it.
    page->run("onbeforeunload = null");

    question = "删除吗？";
    show("another page");
    // Here the page is destroyed while its own question is open. It uses run() and not valueOf(),
    // as no value will come back.
    answer = [&] { dropPage(); };
    page->run("confirm('删除吗？')");
    EXPECT_TRUE(eventually([&] { return !page; }));
}

// Without WebTest, whose own page would have started the engine.
TEST(WebEngine, startsAheadOfTheFirstPageAndLeavesNothingInTheWindow)
{
    // Starting puts one view into the window, which has to leave again by itself without any page
    // being opened.
    ui::WebPage::startEngine();
    EXPECT_EQ(ui::window().subviews().size(), 1);
    EXPECT_TRUE(eventually([] { return ui::window().subviews().isEmpty(); }));
}
