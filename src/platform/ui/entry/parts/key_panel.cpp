/*
 * Fills itself with the caps of one page and turns touches on them into key events for
 * Focus::target(). A touch goes through capNear() to hold(), which shows the cap pressed, and on
 * lifting to strike(), which sends a key or shows another page. Erase is the exception: it acts
 * when the finger goes down and repeats until the finger leaves it. showPage() throws the caps
 * away and makes new ones, so a plain pointer to a cap must not be used after it.
 */
#include "ui/entry/parts/key_panel.h"

#include "ui/entry/focus.h"
#include "ui/entry/parts/key_cap.h"
#include "ui/views/parts/stage.h"

#include <QKeyEvent>

namespace ui {

using Keys = TextField::Keys;
using ReturnKey = TextField::ReturnKey;

static constexpr double Reach = 8; // The gaps between keys belong to the nearest one.
static constexpr double FirstRepeatSeconds = 0.5;
static constexpr double RepeatSeconds = 0.1;

static QString titleOf(ReturnKey key)
{
    switch (key) {
    case ReturnKey::Done:
        return "完成";
    case ReturnKey::Next:
        return "下一项";
    case ReturnKey::Search:
        return "搜索";
    case ReturnKey::Send:
        return "发送";
    case ReturnKey::Join:
        return "加入";
    case ReturnKey::Return:
        break;
    }
    return "换行";
}

static KeyPage firstPageOf(Keys keys)
{
    switch (keys) {
    case Keys::Digits:
        return KeyPage::DigitPad;
    case Keys::Decimal:
        return KeyPage::DecimalPad;
    case Keys::Phone:
        return KeyPage::PhonePad;
    case Keys::Numbers:
        return KeyPage::Numbers;
    case Keys::Text:
    case Keys::Ascii:
        break;
    }
    return KeyPage::Letters;
}

static KeyCap::Look lookOf(Key::Role role, KeyPage page, const Keyboard::Style &style)
{
    if (role == Key::Return)
        return style.canReturn ? KeyCap::Main : KeyCap::Disabled;
    // The Shift key turns light while capitals are on.
    const bool isLight
        = role == Key::Character || role == Key::Space || (role == Key::Shift && page == KeyPage::Capitals);
    return isLight ? KeyCap::Light : KeyCap::Dark;
}

static void sendKey(int code, const QString &text = {})
{
    for (const auto type : { QEvent::KeyPress, QEvent::KeyRelease }) {
        QKeyEvent event(type, code, Qt::NoModifier, text);
        Focus::target()->keyEvent(event);
    }
}

KeyPanel::KeyPanel()
    : View({ 0, 0, stage().width(), Keyboard::Height })
{
    setBackground(QColor(210, 213, 219));
}

void KeyPanel::setStyle(const Keyboard::Style &style)
{
    // Stored before the page is built, since showPage() reads it. Other keys start on their first
    // page; any other change keeps the page the customer is on.
    const Keyboard::Style old = std::exchange(style_, style);
    if (style.keys != old.keys)
        showFirstPage();
    else if (style != old)
        showPage(page_);
}

void KeyPanel::showFirstPage()
{
    showPage(firstPageOf(style_.keys));
}

void KeyPanel::showPage(KeyPage page)
{
    page_ = page;
    removeSubviews();
    for (Key key : keysOf(page, language())) {
        if (key.role == Key::Return)
            key.text = titleOf(style_.returnKey);
        add(make<KeyCap>(key, lookOf(key.role, page, style_)));
    }
}

KeyLanguage KeyPanel::language() const
{
    if (style_.keys != Keys::Text)
        return KeyLanguage::AsciiOnly;
    return isChinese_ ? KeyLanguage::Chinese : KeyLanguage::English;
}

KeyCap *KeyPanel::capNear(QPointF point) const
{
    KeyCap *nearest = nullptr;
    double least = Reach;
    for (const auto &view : subviews()) {
        const QRectF frame = view->frame();
        // Negative inside a key, else the larger of the sideways and vertical distances. Rows of
        // letters lie 15 apart, so a reach of 8 leaves no dead strip between them.
        const double distance = std::max({ frame.left() - point.x(), point.x() - frame.right(), frame.top() - point.y(),
            point.y() - frame.bottom() });
        if (distance <= least) {
            least = distance;
            nearest = static_cast<KeyCap *>(view.get());
        }
    }
    // A disabled key still wins its place, so a tap on it does nothing rather than strike its
    // neighbour.
    return nearest && nearest->isEnabled() ? nearest : nullptr;
}

void KeyPanel::touchBegan(const Touch &touch)
{
    KeyCap *cap = capNear(touch.in(*this));
    hold(cap);
    if (cap && cap->key().role == Key::Erase)
        eraseAndRepeat(FirstRepeatSeconds);
}

void KeyPanel::touchMoved(const Touch &touch)
{
    KeyCap *cap = capNear(touch.in(*this));
    // Sliding back onto Erase doesn't start the repeating again.
    if (!cap || cap->key().role != Key::Erase)
        repeat_.stop();
    hold(cap);
}

void KeyPanel::touchEnded(const Touch &touch)
{
    touchCancelled();
    // The key under the finger now counts, not the first one. The Ref keeps the cap alive, since
    // strike() may replace the page and still read its key.
    if (const Ref<KeyCap> cap = capNear(touch.in(*this)))
        strike(cap->key());
}

void KeyPanel::touchCancelled()
{
    repeat_.stop();
    hold(nullptr);
}

void KeyPanel::hold(KeyCap *cap)
{
    if (cap == held_.get())
        return;
    if (held_)
        held_.get()->setPressed(false);
    held_ = cap;
    if (cap)
        cap->setPressed(true);
}

void KeyPanel::eraseAndRepeat(double seconds)
{
    // Set before the key goes out, so that a stop() it leads to isn't undone.
    repeat_.once(seconds, { this, [this] { eraseAndRepeat(RepeatSeconds); } });
    sendKey(Qt::Key_Backspace);
}

void KeyPanel::strike(const Key &key)
{
    switch (key.role) {
    case Key::Character:
        if (page_ == KeyPage::Capitals)
            showPage(KeyPage::Letters);
        // Qt's codes for letters are those of the capitals, so "q" is sent as Key_Q with the text
        // "q".
        return sendKey(key.text[0].toUpper().unicode(), key.text);
    case Key::Space:
        return sendKey(Qt::Key_Space, " ");
    case Key::Return:
        return sendKey(Qt::Key_Return, "\r");
    case Key::Erase:
        return; // It has acted when it went down.
    case Key::Shift:
        return showPage(page_ == KeyPage::Capitals ? KeyPage::Letters : KeyPage::Capitals);
    case Key::Language:
        isChinese_ = !isChinese_;
        return showPage(page_);
    case Key::ToLetters:
        return showPage(KeyPage::Letters);
    case Key::ToNumbers:
        return showPage(KeyPage::Numbers);
    case Key::ToSymbols:
        return showPage(KeyPage::Symbols);
    }
}

}
