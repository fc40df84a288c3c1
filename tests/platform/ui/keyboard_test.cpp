/*
 * Works the painted keyboard as a customer would, by finding keys on the stage and tapping them.
 * Keys are looked up by their present text or role, so a key that is on another page or in another
 * case is not found, and a null result serves as proof of its absence. The form from the fixture
 * shows what reaches the field and when the keyboard moves.
 */
#include "entry_fixture.h"
#include "ui/entry/parts/key_cap.h"

using namespace ui;
using PaintedKeyboard = FormTest;

// Searches depth first, starting with the view itself, and returns the first match or null.
static const KeyCap *findKey(const View &view, const std::function<bool(const Key &)> &matches)
{
    if (const auto *cap = dynamic_cast<const KeyCap *>(&view); cap && matches(cap->key()))
        return cap;
    for (const auto &subview : view.subviews()) {
        if (const auto *cap = findKey(*subview, matches))
            return cap;
    }
    return nullptr;
}

static const KeyCap *keyWith(const QString &text)
{
    return findKey(stage(), [&](const Key &key) { return key.text == text; });
}

static const KeyCap *keyWith(Key::Role role)
{
    return findKey(stage(), [&](const Key &key) { return key.role == role; });
}

static void tapKeys(const QStringList &texts)
{
    for (const QString &text : texts) {
        // A failed assertion leaves only this helper; the test that called it goes on.
        ASSERT_TRUE(keyWith(text)) << text.toStdString();
        Customer::tap(*keyWith(text));
    }
}

TEST_F(PaintedKeyboard, typesWhatIsTapped)
{
    beginEditing(field);
    // Shift holds for one letter, so "H" is followed by a small "i". The comma is tapped before
    // and after the change of language and comes out full-width, then plain. The final erase takes
    // the "x" away again.
    Customer::tap(*keyWith(Key::Shift));
    tapKeys({ "H", "i", "空格", "123", "7", "，", "中/英", ",", "#+=", "%", "ABC", "x" });
    Customer::tap(*keyWith(Key::Erase));
    EXPECT_EQ(field.text(), "Hi 7，,%");
}

TEST_F(PaintedKeyboard, erasesOnWhileTheKeyIsHeld)
{
    field.setKeys(TextField::Keys::Digits);
    field.setText("123456789");
    beginEditing(field);
    EXPECT_FALSE(keyWith("q"));

    Customer::press(Customer::middleOf(*keyWith(Key::Erase)));
    // Long enough to take three of the nine digits. The second that passes after the release shows
    // that the repeating has stopped.
    Clock::advance(0.68);
    Customer::release();
    Clock::advance(1);
    EXPECT_EQ(field.text(), "123456");
}

TEST_F(PaintedKeyboard, aDecimalPadHasAPointAndNoOtherSign)
{
    field.setKeys(TextField::Keys::Decimal);
    beginEditing(field);
    tapKeys({ "1", ".", "5" });
    EXPECT_FALSE(keyWith(","));
    // Typing passes by the painted keys, so the field itself has to filter: of these only the 2 is
    // let in.
    Customer::type("-2元");
    EXPECT_EQ(field.text(), "1.52");
}

TEST_F(PaintedKeyboard, theMainKeyMayWaitForText)
{
    field.setReturnKey(TextField::ReturnKey::Search);
    field.setReturnNeedsText(true);
    beginEditing(field);
    // Neither the painted key nor a typed return may report anything while the field is empty.
    tapKeys({ "搜索" });
    Customer::type("\n");
    EXPECT_EQ(form->takeEvents(), "");

    field.setText("耳机");
    tapKeys({ "搜索" });
    EXPECT_EQ(form->takeEvents(), "return");
}

TEST_F(PaintedKeyboard, staysStillBetweenFieldsUnlessItsHeightChanges)
{
    auto &other = form->addField({ 10, 100, 200, 30 });
    beginEditing(field);
    // No time passes before the other field takes the focus, so the keyboard never starts to leave
    // and no move is heard.
    form->endEditing();
    other.focus();
    Clock::advance(0.5);
    EXPECT_EQ(form->takeEvents(), "ended, may begin, began");

    // The accessory adds its 44 to a keyboard of 216, hence 260. The new field is asked before the
    // old one ends.
    field.setAccessory(make<View>(QRectF(0, 0, 320, 44)));
    field.focus();
    Clock::advance(0.5);
    EXPECT_EQ(form->takeEvents(), "may begin, ended, began, keyboard 260");

    form->endEditing();
    Clock::advance(0.5);
    EXPECT_FALSE(keyWith("q"));
}

TEST_F(PaintedKeyboard, aFieldInTheAccessoryTakesTheFocusAndLeavesWithItsForm)
{
    const auto bar = make<View>(QRectF(0, 0, 320, 44));
    auto &reply = bar->add(make<TextField>(QRectF(10, 7, 240, 30)));
    field.setAccessory(bar);

    // Removing the form has to come last, as the first ending must leave it in place for another
    // round.
    const std::function<void()> endings[] = { [&] { form->endEditing(); }, [&] { form->removeFromSuperview(); } };
    for (const auto &end : endings) {
        beginEditing(field);
        // 568 - 260 = 308, the top of keyboard and accessory together.
        EXPECT_EQ(bar->convert(bar->bounds()), QRectF(0, 308, 320, 44));
        Customer::tap(reply);
        Clock::advance(0.5);
        EXPECT_TRUE(reply.hasFocus());
        // The reply field has no delegate, so only the end of the form's own field is heard, and
        // the keyboard stays where it is.
        EXPECT_EQ(form->takeEvents(), "ended");

        end();
        Clock::advance(0.5);
        EXPECT_EQ(form->takeEvents(), "keyboard 0");
        EXPECT_FALSE(bar->superview());
    }
}
