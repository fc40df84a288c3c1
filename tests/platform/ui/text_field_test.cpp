/*
 * Plays a customer at a text field with touches, typing, key strokes, pastes and input method
 * events, and checks what the field shows, stores and reports. The form is the delegate: it
 * decides whether editing may begin and a change may happen, and takeEvents hands over what it has
 * noted since the last call. The static helpers send their events straight to Focus::target(), so
 * a field must have the focus before they are used.
 */
#include "entry_fixture.h"
#include "ui/entry/focus.h"
#include "ui/touch/gesture.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QKeyEvent>

using namespace ui;
using TextEntry = FormTest;

// The event carries a key and modifiers but no text, so it suits commands and arrows. Letters go
// through Customer::type.
static void strike(QKeyCombination keys)
{
    QKeyEvent event(QEvent::KeyPress, keys.key(), keys.keyboardModifiers());
    Focus::target()->keyEvent(event);
}

static void paste(const QString &text)
{
    QGuiApplication::clipboard()->setText(text);
    strike(Qt::CTRL | Qt::Key_V);
}

// One event can both finish text and leave a new composition open, as compose("ji", "耳") does.
static void compose(const QString &composition, const QString &finished = {})
{
    QInputMethodEvent event(composition, {});
    event.setCommitString(finished);
    Focus::target()->inputMethodEvent(event);
}

static QRectF caretInWindow()
{
    return Focus::target()->inputMethodQuery(Qt::ImCursorRectangle).toRectF();
}

// Measures the text at size 17 from the field's left edge, so it is right only for the beginning
// of what an unscrolled field shows.
static QPointF pointBehind(const QString &text, const TextField &field)
{
    return field.convert(QPointF(graphics::textSize(text, 17).width(), field.height() / 2));
}

TEST_F(TextEntry, tellsItsDelegateInOrderAndOnlyOfTheCustomer)
{
    field.setText("耳");
    EXPECT_EQ(form->takeEvents(), "");

    Customer::tap(field);
    EXPECT_EQ(form->takeEvents(), "may begin, keyboard 216, began");
    Customer::type("机");
    // The numbers are the place of the change and the count of characters replaced: 机 goes in
    // behind one character and replaces none.
    EXPECT_EQ(form->takeEvents(), "may change 1+0 '机', changed '耳机', notice");
    Customer::type("\b\n");
    EXPECT_EQ(form->takeEvents(), "may change 1+1 '', changed '耳', notice, return");

    form->endEditing();
    Clock::advance(0.1);
    EXPECT_EQ(form->takeEvents(), "ended, keyboard 0");
}

TEST_F(TextEntry, takesNoFocusWhenRefusedOrDisabled)
{
    form->allowsEditing = false;
    Customer::tap(field);
    EXPECT_EQ(form->takeEvents(), "may begin");

    form->allowsEditing = true;
    field.setEnabled(false);
    field.focus();
    EXPECT_FALSE(field.hasFocus());
}

TEST_F(TextEntry, takesTheFocusOnceItIsInTheWindow)
{
    const auto late = make<TextField>(QRectF(0, 100, 100, 30));
    // The field has no window yet, so the wish for focus must be kept until it is added.
    late->focus();
    form->add(late);
    Clock::advance(0.1);
    EXPECT_TRUE(late->hasFocus());
}

TEST_F(TextEntry, aPasteIsOneChangeThatTheDelegateMayRefuseOrReplace)
{
    beginEditing(field);
    form->allowsChange = [](TextField &, const QString &text) { return text.size() <= 3; };
    paste("too long");
    EXPECT_EQ(form->takeEvents(), "may change 0+0 'too long'");
    EXPECT_EQ(field.text(), "");

    form->allowsChange = [](TextField &edited, const QString &text) {
        edited.setText(text.left(3));
        return false;
    };
    paste("too long");
    EXPECT_EQ(field.text(), "too");

    // The delegate empties "too" while the change is being decided. A place remembered from the
    // old text would now lie beyond the end, yet "x" must still go in.
    form->allowsChange = [](TextField &edited, const QString &) {
        edited.setText({});
        return true;
    };
    Customer::type("x");
    EXPECT_EQ(field.text(), "x");
}

TEST_F(TextEntry, takesOnlyWhatItsKeysOffer)
{
    using enum TextField::Keys;
    // Each paste replaces a selected "7". A line break inside becomes one space, and the
    // full-width ８ is dropped rather than turned into a digit. When nothing usable is left, as
    // with "none", the "7" stays.
    const struct {
        TextField::Keys keys;
        const char *pasted;
        const char *text;
    } cases[] = {
        { Text, "上海\r\n徐汇\x07\n", "上海 徐汇" },
        { Digits, "138 0013-８000", "1380013000" },
        { Phone, "+86 (21) 5555", "+86215555" },
        { Ascii, "lin林@a.cn", "lin@a.cn" },
        { Digits, "none", "7" },
    };
    beginEditing(field);
    for (const auto &[keys, pasted, text] : cases) {
        field.setKeys(keys);
        field.setText("7");
        strike(Qt::CTRL | Qt::Key_A);
        paste(pasted);
        EXPECT_EQ(field.text().toStdString(), text);
    }
}

TEST_F(TextEntry, showsACompositionButCountsOnlyWhatIsFinished)
{
    field.setText("买");
    beginEditing(field);
    const QRectF before = caretInWindow();

    compose("erji");
    EXPECT_TRUE(Customer::reads("买erji"));
    EXPECT_EQ(field.text(), "买");
    EXPECT_EQ(form->takeEvents(), "");
    EXPECT_GT(caretInWindow().x(), before.x());
    EXPECT_TRUE(field.frame().contains(caretInWindow()));

    // The finished 耳 takes the place of "erji". The event still says 1+0, because a composition is
    // not part of the text. The open "ji" is lost when editing ends.
    compose("ji", "耳");
    EXPECT_EQ(form->takeEvents(), "may change 1+0 '耳', changed '买耳', notice");
    EXPECT_TRUE(Customer::reads("买耳ji"));

    form->endEditing();
    EXPECT_TRUE(Customer::reads("买耳"));
}

TEST_F(TextEntry, selectsByDraggingAndByDoubleTap)
{
    bool formWasTapped = false;
    addTap(*form, { form.get(), [&] { formWasTapped = true; } });
    field.setText("red shoes 42");
    Customer::tap(pointBehind("red", field));
    Customer::type(",");
    EXPECT_EQ(field.text(), "red, shoes 42");

    // Without the pause, the tap before could count as the first half of a double tap.
    Clock::advance(1);
    // Selects "ed, sh" out of "red, shoes 42", so cutting leaves "r" and "oes 42".
    Customer::drag(pointBehind("r", field), pointBehind("red, sh", field));
    strike(Qt::CTRL | Qt::Key_X);
    EXPECT_EQ(field.text(), "roes 42");
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "ed, sh");

    Clock::advance(1);
    Customer::tap(pointBehind("ro", field));
    Customer::tap(pointBehind("ro", field));
    Customer::type("size");
    EXPECT_EQ(field.text(), "size 42");
    EXPECT_FALSE(formWasTapped);
}

TEST_F(TextEntry, keepsASecret)
{
    field.setSecure(true);
    field.setText("a😀 c");
    beginEditing(field);
    // Four dots for five UTF-16 units: the emoji is a surrogate pair but one character to the
    // customer.
    EXPECT_EQ(Customer::texts(), QStringList { "••••" });

    QGuiApplication::clipboard()->setText("before");
    for (const auto key : { Qt::Key_A, Qt::Key_C, Qt::Key_X })
        strike(Qt::CTRL | key);
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "before");
    for (const auto query : { Qt::ImSurroundingText, Qt::ImCurrentSelection })
        EXPECT_EQ(Focus::target()->inputMethodQuery(query).toString(), "");

    // Puts the caret behind the emoji and ends the selection of everything. The backspace must
    // then remove both halves of the pair.
    Customer::tap(pointBehind("••", field));
    Customer::type("\b");
    EXPECT_EQ(field.text(), "a c");
}

TEST_F(TextEntry, theClearButtonIsAChangeLikeAnyOther)
{
    field.setClearButton(true);
    field.setPlaceholder("搜索商品");
    field.setText("耳机");
    beginEditing(field);
    constexpr QPointF ClearButton(195, 55);
    Customer::tap(ClearButton);
    EXPECT_EQ(form->takeEvents(), "may change 0+2 '', changed '', notice");
    EXPECT_TRUE(Customer::reads("搜索商品"));
}

TEST_F(TextEntry, keepsTheCaretInSight)
{
    for (TextField *edited : { &field, &form->addField({ 10, 100, 120, 60 }, TextField::ManyLines) }) {
        beginEditing(*edited);
        // The spaces at the end matter: the caret behind them must be in sight as well.
        paste(QString("很长的话 ").repeated(30) + "   ");
        EXPECT_TRUE(edited->frame().contains(caretInWindow().center()));
        strike(Qt::CTRL | Qt::Key_Home);
        EXPECT_TRUE(edited->frame().contains(caretInWindow().center()));
    }
}

TEST_F(TextEntry, atRestNoLetterIsCutThrough)
{
    field.setText(QString(20, u'一')); // Each a stroke as wide as the letter.
    const auto reachesTheEdge = [this] {
        const QImage pixels = field.snapshot().pixels();
        // Takes the last column of pixels and compares it with a plain one in the color of its top
        // pixel. Any difference means that a stroke reaches the edge.
        const QImage edge = pixels.copy(pixels.width() - 1, 0, 1, pixels.height());
        QImage blank(edge.size(), edge.format());
        blank.fill(edge.pixelColor(0, 0));
        return edge != blank;
    };
    EXPECT_FALSE(reachesTheEdge());
    beginEditing(field); // Now it can be scrolled, and goes on beyond the edge.
    strike(Qt::CTRL | Qt::Key_Home);
    EXPECT_TRUE(reachesTheEdge());
}

TEST_F(TextEntry, manyLinesGrowAndKeepTheColumnOnTheWayUp)
{
    auto &review = form->addField({ 10, 100, 200, 100 }, TextField::ManyLines);
    const double emptyHeight = review.contentHeight();
    beginEditing(review);
    Customer::type("12345\n1\n123");
    EXPECT_DOUBLE_EQ(review.contentHeight() - emptyHeight, 2 * Font(17).lineHeight());

    // The caret starts in column 3. The line "1" is too short for it, but the column is
    // remembered, so the second step lands behind "123" in the top line. Shift and End then select
    // "45" for "b" to replace.
    strike(Qt::Key_Up);
    strike(Qt::Key_Up);
    Customer::type("a");
    strike(Qt::SHIFT | Qt::Key_End);
    Customer::type("b");
    EXPECT_EQ(review.text(), "123ab\n1\n123");
}

TEST_F(TextEntry, survivesADelegateThatDropsTheField)
{
    const Weak<TextField> known = &field;
    beginEditing(field);
    // Removes the field in the middle of its own input event and still allows the change, so the
    // field has to last until the event is done. Afterwards only the weak reference may be asked.
    form->allowsChange = [](TextField &edited, const QString &) {
        edited.removeFromSuperview();
        return true;
    };
    compose("ji", "耳");
    Clock::advance(1);
    EXPECT_FALSE(known);
    EXPECT_THAT(form->takeEvents(), testing::EndsWith("keyboard 0"));
}
