/*
 * Shows an editor's text with its caret, its selection and the word the input method has under
 * way, and lets fingers place the caret and select. Layout and drawing work on shownText(), which
 * can differ from the editor's text: it has the composition at the caret, and dots if secure.
 * shownIndex() leads from a place in the editor to an index there, placeAt() from a point back to
 * a place. The layout is cached, so whoever changes the editor, the look or the composition must
 * call refresh() afterwards.
 */
#include "ui/entry/parts/text_area.h"

#include "base/notices.h"
#include "ui/entry/focus.h"
#include "ui/views/tint.h"

#include <QGuiApplication>
#include <QInputMethod>
#include <QPainter>

namespace ui {

static constexpr double CaretWidth = 1.5;
static constexpr double BlinkSeconds = 1;
static constexpr int SelectionOpacity = 60;
static constexpr QChar Dot = u'•';

TextArea::TextArea()
{
    panGesture().setDelegate(this);
    setBounces(false);
    caret_->setHidden(true);
    addOrnament(caret_, Ornament::UnderSubviews);
}

void TextArea::refresh()
{
    layout_.reset();
    setScrollable(look.hasManyLines);
    setIndicators(look.hasManyLines);
    withoutAnimation([this] {
        // The caret can stand beyond the measured text, so the farther of the two counts. With a
        // box of 200 and a reach of 260 a single line's content becomes 60 wider than the view.
        const double reach = std::max(textLayout().size().width(), caretFrame().x() - origin().x());
        const double beyond = std::max(0.0, reach - textBox().width());
        setContentSize(look.hasManyLines ? QSizeF(width(), textHeight()) : QSizeF(width() + beyond, height()));
        scrollToCaret();
        showCaret();
    });
    requestPaint();
    if (isEditing_)
        notify(Focus::didChange);
}

void TextArea::setEditing(bool editing)
{
    cancelComposition();
    isEditing_ = editing;
    fingerSelects_ = false;
    // This also drops the selection.
    if (!editing)
        editor.moveTo(editor.text().size());
    refresh();
}

void TextArea::setComposition(const QString &text, int caret)
{
    composition_ = text;
    compositionCaret_ = std::clamp<int>(caret, 0, text.size());
    refresh();
}

void TextArea::cancelComposition()
{
    if (!isComposing())
        return;
    // Dropped here first, so that whatever reset() sets off finds no composition left.
    setComposition({}, 0);
    QGuiApplication::inputMethod()->reset();
}

QString TextArea::shownText() const
{
    const QString text = QString(editor.text()).insert(editor.caret(), composition_);
    // One dot for each character a reader sees, not for each UTF-16 unit. Below, a blank for a
    // line end keeps the indexes as they were.
    if (look.isSecure)
        return { characterCount(text), Dot };
    return look.hasManyLines ? text : QString(text).replace('\n', ' ');
}

double TextArea::textHeight() const
{
    return textLayout().lines().size() * look.font.lineHeight() + look.inset.top() + look.inset.bottom();
}

QRectF TextArea::caretFrame() const
{
    // With the editor's caret at 3 and two letters composed, the caret behind them has the index
    // 5.
    const int index = shownIndex(editor.caret()) + (look.isSecure ? 0 : compositionCaret_);
    QRectF caret = textLayout().caretRect(index).translated(origin());
    caret.setWidth(CaretWidth);
    if (look.hasManyLines) // Blanks at the end of a line hang over its edge.
        caret.moveLeft(std::min(caret.x(), textBox().right()));
    return caret;
}

int TextArea::placeAt(QPointF point) const
{
    const int index = textLayout().indexAt(point - origin());
    // The layout counts dots: behind an emoji of two units the index is 1 and the place 2.
    return look.isSecure ? lengthOfCharacters(editor.text(), index) : index;
}

int TextArea::placeInLine(int linesDown, double x) const
{
    // Lines above the first or below the last give the start or the end of the text. x comes from
    // the caller, who can keep it over several moves.
    const int line = textLayout().lineAt(shownIndex(editor.caret())) + linesDown;
    if (line < 0)
        return 0;
    if (line >= textLayout().lines().size())
        return editor.text().size();
    return placeAt({ x, origin().y() + textLayout().lines()[line].frame.center().y() });
}

QStringList TextArea::readableTexts() const
{
    const QString text = shownText().isEmpty() ? look.placeholder : shownText();
    return text.isEmpty() ? QStringList() : QStringList { text };
}

void TextArea::paint(QPainter &painter, QSizeF)
{
    painter.translate(-contentOffset());
    // At rest, a line too long for the box is drawn anew within it, in place of the layout that
    // editing scrolls.
    const bool isCut = !isEditing_ && !look.hasManyLines && textLayout().size().width() > textBox().width();
    if (shownText().isEmpty() || isCut) {
        const QRectF box(textBox().x(), origin().y(), textBox().width(), height() - origin().y());
        graphics::drawText(painter, box, readableTexts().value(0), look.font,
            isCut ? look.color : look.placeholderColor,
            { .alignment = (look.alignment & Qt::AlignHorizontal_Mask) | Qt::AlignTop,
                .lines = look.hasManyLines ? 0 : 1 });
        return;
    }
    if (editor.hasSelection()) {
        QColor color = tint();
        color.setAlpha(SelectionOpacity);
        const int from = shownIndex(editor.selectionStart());
        for (const QRectF &rect : textLayout().selectionRects(from, shownIndex(editor.selectionEnd())))
            painter.fillRect(rect.translated(origin()), color);
    }
    textLayout().draw(painter, origin());
}

// One line can only be selected sideways, so a drag up or down is meant for the form around it.
bool TextArea::keepsTouchFrom(const Gesture &gesture) const
{
    const auto *pan = dynamic_cast<const PanGesture *>(&gesture);
    const bool isUpOrDown = pan && std::abs(pan->translation().y()) > std::abs(pan->translation().x());
    return isEditing_ && (look.hasManyLines || !isUpOrDown);
}

void TextArea::touchBegan(const Touch &touch)
{
    if (!isEditing_)
        return;
    // Before placeAt(), since composed letters would count in its index.
    cancelComposition();
    const int place = placeAt(touch.in(*this));
    // Only a single tap can go on into a selection by dragging, so a slip of the finger leaves the
    // word chosen by two taps as it is. Dots show no words to choose; there two taps select
    // everything.
    fingerSelects_ = touch.taps() == 1;
    if (fingerSelects_)
        editor.moveTo(place);
    else if (touch.taps() == 2 && !look.isSecure)
        editor.selectWordAt(place);
    else
        editor.selectAll();
    refresh();
}

void TextArea::touchMoved(const Touch &touch)
{
    if (!fingerSelects_)
        return;
    editor.moveTo(placeAt(touch.in(*this)), Editor::Anchor::Stays);
    refresh();
}

void TextArea::touchEnded(const Touch &)
{
    fingerSelects_ = false;
}

// Leaves room for the caret behind the last letter.
QRectF TextArea::textBox() const
{
    return bounds().marginsRemoved(look.inset + QMarginsF(0, 0, CaretWidth, 0));
}

const graphics::TextLayout &TextArea::textLayout() const
{
    if (layout_)
        return *layout_;
    graphics::StyledText text(shownText(), look.font, look.color);
    if (isComposing() && !look.isSecure)
        text.underline(editor.caret(), composition_.size());

    // One line has no width to be aligned in: origin() places it.
    const QSizeF box(look.hasManyLines ? std::max(1.0, textBox().width()) : 0, 0);
    const Qt::Alignment alignment = look.hasManyLines ? look.alignment : Qt::Alignment();
    return layout_.emplace(text, box, graphics::TextOptions { alignment, 0, graphics::LineBreak::Words });
}

QPointF TextArea::origin() const
{
    QPointF origin = textBox().topLeft();
    if (look.hasManyLines)
        return origin;
    // A box of 200 with 120 of text has 80 to spare: 40 go before it if centred, 80 if it is at
    // the right. Text wider than the box starts at the left edge.
    const double spare = std::max(0.0, textBox().width() - textLayout().size().width());
    if (look.alignment & Qt::AlignHCenter)
        origin.rx() += spare / 2;
    else if (look.alignment & Qt::AlignRight)
        origin.rx() += spare;
    if (!(look.alignment & Qt::AlignTop))
        origin.ry() += (textBox().height() - look.font.lineHeight()) / 2;
    return origin;
}

int TextArea::shownIndex(int place) const
{
    // The way back from placeAt(): an emoji of two units before the place makes one dot.
    return look.isSecure ? characterCount(editor.text().left(place)) : place;
}

// At rest, one line shows its beginning.
void TextArea::scrollToCaret()
{
    // The inset comes along, so that at either end of the text the margin scrolls into sight too.
    if (isEditing_)
        scrollToShow(caretFrame().marginsAdded(look.inset), Animated::No);
    else
        setContentOffset(nearestRest({ 0, contentOffset().y() }));
}

// Every move starts the blinking anew, so the caret stays in sight while the customer types.
void TextArea::showCaret()
{
    caret_->setHidden(!isEditing_ || editor.hasSelection());
    if (caret_->isHidden())
        return stop(*caret_, "blink");
    // Frame and tint are taken anew here, since each refresh() may have changed them.
    caret_->setFrame(caretFrame());
    caret_->setBackground(tint());
    play(*caret_, "blink",
        { .property = Property::Alpha, .values = { 1, 0 }, .seconds = BlinkSeconds, .repeats = true, .steps = true });
}

}
