/*
 * Checks what keys of a desktop keyboard do in a touch interface: Escape, Enter, Tab and the
 * arrows. Each test builds views in the window, presses keys through Customer and looks at the
 * focus, the scroll offsets or the names of tapped buttons. The rule behind most cases is that a
 * key reaches only what a finger could, so what is covered by a panel or an alert must not answer.
 * The order of presses matters, as each one acts on what the last left in front.
 */
#include "base/clock.h"
#include "support/customer.h"
#include "ui/controls/button.h"
#include "ui/entry/focus.h"
#include "ui/entry/text_field.h"
#include "ui/overlays/notice.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/touch/keys.h"
#include "ui/views/window.h"

#include <QInputMethodEvent>
#include <gmock/gmock.h>

namespace {

struct DesktopKeys : testing::Test {
    DesktopKeys() { Clock::hold(); }

    // Waits a second, so that whatever the key set off has ended before the next one.
    static void press(Qt::Key key, Qt::KeyboardModifiers modifiers = {})
    {
        ui::Customer::pressKey(key, modifiers);
        ui::Customer::wait(1);
    }

    ui::Button &addCancel(ui::View &host, const QString &name)
    {
        auto &button = host.add(make<ui::Button>(QRectF(0, 20, 60, 44), name));
        // The name is copied into the action, which outlives this call.
        button.on(ui::Tapped, Action<ui::Control &>::unowned([this, name](ui::Control &) { tapped += name; }));
        return ui::Keys::setRole(button, ui::Keys::Role::Cancel);
    }

    static ui::TextField &addField(ui::View &host, double y)
    {
        return host.add(make<ui::TextField>(QRectF(0, y, 200, 30)));
    }

    QStringList tapped;
};

}

TEST_F(DesktopKeys, escapeClosesWhatIsForemostAndOnlyWhatAFingerReaches)
{
    addCancel(ui::window(), "back");
    auto &panel = ui::window().add(make<ui::View>(ui::window().bounds()));
    addCancel(panel, "close");
    addField(panel, 100).focus();

    // Unfinished input comes first: one Escape ends the composing and leaves the focus, and the
    // next takes the focus away.
    QInputMethodEvent composing("ni", {});
    ui::Focus::target()->inputMethodEvent(composing);
    press(Qt::Key_Escape);
    EXPECT_TRUE(ui::Focus::view());
    press(Qt::Key_Escape);
    EXPECT_FALSE(ui::Focus::view());

    ui::showAlert("删除?", {}, { "确定", "取消" },
        Action<int>::unowned([this](int button) { tapped += QString::number(button); }));
    ui::Customer::wait(1);
    press(Qt::Key_Return); // It has two buttons.
    // The first Escape answers the alert with button 1, the second reaches "close" on the panel.
    press(Qt::Key_Escape);
    press(Qt::Key_Escape);
    panel.removeSubviews(); // It still covers the back button.
    press(Qt::Key_Escape);
    EXPECT_EQ(tapped.join(' '), "1 close");

    panel.removeFromSuperview();
    // Alt and Left go back just as Escape does, and "back" is within reach now that the panel has
    // gone.
    press(Qt::Key_Left, Qt::AltModifier);
    EXPECT_EQ(tapped.join(' '), "1 close back");
}

TEST_F(DesktopKeys, enterAnswersAnAlertWithOneButtonAndClosesANumberPad)
{
    ui::showAlert("已保存", {}, { "好" });
    ui::Customer::wait(1);
    press(Qt::Key_Return);
    EXPECT_FALSE(ui::Customer::reads("已保存"));

    auto &field = addField(ui::window(), 100);
    field.focus();
    // With the default keys Return leaves the focus alone; with digits it closes the pad.
    press(Qt::Key_Return);
    EXPECT_TRUE(field.hasFocus());
    field.setKeys(ui::TextField::Keys::Digits);
    press(Qt::Key_Return);
    EXPECT_FALSE(field.hasFocus());
}

TEST_F(DesktopKeys, tabGoesThroughTheFieldsThatCanBeEdited)
{
    addField(ui::window(), 60); // Under the form.
    auto &form = ui::window().add(make<ui::ScrollView>(ui::window().bounds()));
    form.setContentSize({ 320, 1000 });
    // Added out of order, so that the order of creation and that on screen differ. From top to
    // bottom the indices are 1, 2, 0.
    const QList<ui::View *> fields { &addField(form, 900), &addField(form, 100), &addField(form, 450) };
    addField(form, 200).setEnabled(false);
    addField(form, 300).setHidden(true);

    QList<qsizetype> order;
    // The fourth Tab wraps round from the lowest field to the highest, and Backtab wraps back. A
    // field that is covered, disabled or hidden would show up as -1.
    for (const Qt::Key key : { Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Backtab }) {
        press(key);
        order += fields.indexOf(ui::Focus::view());
    }
    EXPECT_THAT(order, testing::ElementsAre(1, 2, 0, 1, 0));
    // The field at 900 lies below the first screenful, so the form must have scrolled to it.
    EXPECT_GT(form.contentOffset().y(), 300);
}

TEST_F(DesktopKeys, tabLetsTheScreenLiftAFieldAsATapDoes)
{
    // Scrolls the form as soon as its field begins editing, as a screen might.
    struct Lift : Object, ui::TextDelegate {
        void didBeginEditing(ui::TextField &) override { form->setContentOffset({ 0, 100 }, ui::Animated::Yes); }
        ui::ScrollView *form = nullptr;
    };
    auto &form = ui::window().add(make<ui::ScrollView>(ui::window().bounds()));
    form.setContentSize({ 320, 1000 });
    const auto lift = make<Lift>();
    lift->form = &form;
    addField(form, 300).focus();
    addField(form, 400).setDelegate(lift);
    press(Qt::Key_Tab);
    ui::Customer::wait(1);
    // The offset chosen by the delegate has to win over any scrolling that Tab does itself.
    EXPECT_EQ(form.contentOffset().y(), 100);
}

TEST_F(DesktopKeys, tabReachesNoFieldBehindAnAlertAndSelectsOneLineOfText)
{
    auto &name = addField(ui::window(), 100);
    auto &note = ui::window().add(make<ui::TextField>(QRectF(0, 150, 200, 90), ui::TextField::ManyLines));
    name.setText("old");
    note.setText("old");
    ui::showAlert("已保存", {}, { "好" });
    ui::Customer::wait(1);
    press(Qt::Key_Tab);
    EXPECT_FALSE(ui::Focus::view());
    press(Qt::Key_Escape);

    // Tab selects the whole text of a field with one line, so typing replaces it. In one with many
    // lines the caret goes to the end, so that a stray key cannot wipe out a long text.
    for (int field = 0; field < 2; ++field) {
        press(Qt::Key_Tab);
        ui::Customer::type("new");
    }
    EXPECT_EQ(name.text(), "new");
    EXPECT_EQ(note.text(), "oldnew");
}

TEST_F(DesktopKeys, arrowsMoveTheLargestViewThatGoesTheirWay)
{
    const auto addPager = [](ui::View &host, QRectF frame) -> ui::ScrollView & {
        auto &pager = host.add(make<ui::ScrollView>(frame));
        pager.setPaging(true);
        pager.setContentSize({ 3 * frame.width(), frame.height() });
        return pager;
    };
    // Three scroll views within each other: a sideways pager, a list in it that goes up and down,
    // and a smaller sideways pager in the list.
    auto &screens = addPager(ui::window(), { 0, 0, 320, 500 });
    auto &list = screens.add(make<ui::ScrollView>(screens.bounds()));
    list.setContentSize({ 320, 3000 });
    auto &banner = addPager(list, { 0, 200, 320, 400 });

    press(Qt::Key_Down);
    press(Qt::Key_PageDown);
    // Down moves by 40 and PageDown by 425, which is 0.85 of the height of 500.
    EXPECT_NEAR(list.contentOffset().y(), 40 + 425, 1);
    press(Qt::Key_PageUp);
    // Both pagers could go right, but the outer one is 500 high and the banner 400, so only the
    // outer one turns its page.
    press(Qt::Key_Right);
    EXPECT_EQ(screens.contentOffset().x(), 320);
    EXPECT_EQ(banner.contentOffset().x(), 0);
    press(Qt::Key_Left);
    EXPECT_EQ(screens.contentOffset().x(), 0);
}
