#include "kit/dialogs/alert_view.h"

#include "kit/dialogs/dialog.h"
#include "kit/labels/styled_labels.h"
#include "kit/overlays/toast.h"
#include "ui/touch/keys.h"
#include "ui/views/window.h"

#include <cmath>

namespace {

class Alert : public Dialog {
public:
    // The choices in the order in which they stand.
    Alert(const QString &title, const QString &message, Qt::Alignment alignment, const QList<Choice> &choices)
    {
        constexpr double NoticeSeconds = 2;
        panel().setBackground(colorWithHex(0xFAFAFA, 0.9));
        panel().setHeight(15);
        if (!title.isEmpty())
            appendTitle(title);
        if (!message.isEmpty())
            appendMessage(message, alignment, height() - panel().height() - RowHeight * (choices.size() + 2));
        if (choices.size() == 2)
            appendPair(choices[0], choices[1]);
        else
            appendColumn(choices);
        panel().setPosition(bounds().center());
        VLToast::keepClearOf(panel());
        if (choices.isEmpty())
            after(NoticeSeconds, { this, &Alert::close });
    }

    enum class Kind { News, Question };

    void open(Kind kind) { Dialog::open(kind == Kind::News ? Action<>() : Action<>(this, &Alert::close)); }

private:
    static constexpr double FontSize = 14;

    void animateIn() override { fadeIn(*this); }
    void animateOut() override { fadeAway(*this); }

    // Makes the panel higher, and gives the top of the new room.
    double grow(double room)
    {
        const double top = panel().height();
        panel().setHeight(top + room);
        return top;
    }

    void appendTitle(const QString &title)
    {
        const QRectF frame(10, grow(30), width() - 20, 20);
        panel().add(UIFactory::commonUILabelWithTitle(title, frame, Palette::ink, Qt::AlignHCenter, FontSize));
    }

    // A message that is too long is cut, or it would push the buttons off the screen.
    void appendMessage(const QString &message, Qt::Alignment alignment, double mostHeight)
    {
        const double left = alignment & Qt::AlignLeft ? 40 : 10;
        const QSizeF room(width() - left - 10, mostHeight);
        const double textHeight = std::ceil(graphics::textSize(message, FontSize, room).height());
        const QRectF frame(left, grow(textHeight + 15), room.width(), textHeight);
        panel().add(UIFactory::commonUILabelWithTitle(message, frame, Palette::mid, alignment, FontSize)).setLines(0);
    }

    void appendPair(const Choice &left, const Choice &right)
    {
        const double top = grow(RowHeight);
        const double half = width() / 2;
        addButton(left, { 0, top, half, RowHeight }, FontSize);
        addButton(right, { half, top, half, RowHeight }, FontSize);
        addSeparator(panel(), { 0, top, width(), 0.5 });
        addSeparator(panel(), { half, top, 0.5, RowHeight });
    }

    void appendColumn(const QList<Choice> &choices)
    {
        for (const Choice &choice : choices) {
            const double top = grow(RowHeight);
            ui::Button &button = addButton(choice, { 0, top, width(), RowHeight }, FontSize);
            if (choices.size() == 1)
                ui::Keys::setRole(ui::Keys::setRole(button, ui::Keys::Role::Confirm), ui::Keys::Role::Cancel);
            addSeparator(panel(), { 0, top, width(), 0.5 });
        }
    }
};

}

// As they stand, from the left or from above.
static QList<Choice> choicesOf(const Choice &confirm, const QList<Choice> &others)
{
    if (confirm.title.isEmpty())
        return {};
    QList<Choice> choices = others + QList { confirm };
    choices.removeIf([](const Choice &choice) { return choice.title.isEmpty(); });
    return choices;
}

static void openWhenFree(Alert::Kind kind, const QString &title, const QString &message, const QList<Choice> &choices,
    Qt::Alignment alignment)
{
    const auto open = [=] { make<Alert>(title, message, alignment, choices)->open(kind); };
    Dialog::whenWindowIsFree(Action<>::unowned(open));
}

void VLAlertView::callAlert(const QString &title, const QString &message, const Choice &confirm,
    const QList<Choice> &others, Qt::Alignment alignment)
{
    if (!overlaysOn<Alert>(ui::window()).isEmpty())
        return;
    const QList<Choice> choices = choicesOf(confirm, others);
    make<Alert>(title, message, alignment, choices)
        ->open(choices.size() > 1 ? Alert::Kind::Question : Alert::Kind::News);
}

void VLAlertView::callAlertWhenFree(const QString &title, const QString &message, const Choice &confirm,
    const QList<Choice> &others, Qt::Alignment alignment)
{
    openWhenFree(Alert::Kind::News, title, message, choicesOf(confirm, others), alignment);
}

void VLAlertView::askWhenFree(
    const QString &title, const QString &message, const Choice &confirm, const QList<Choice> &others)
{
    openWhenFree(Alert::Kind::Question, title, message, choicesOf(confirm, others), Qt::AlignHCenter);
}
