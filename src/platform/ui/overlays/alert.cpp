/*
 * showAlert() ends editing and hands the alert to a single queue, which builds a view for its
 * front entry. The view stacks texts and buttons in a box that grows with each part, then fades in
 * over the stage. A choice makes it fade out, leave the stage and report the button's index to the
 * queue, which shows the next alert before it calls the `chosen` of the one that went.
 */
#include "ui/controls/button.h"
#include "ui/overlays/notice.h"
#include "ui/touch/keys.h"
#include "ui/views/animation.h"
#include "ui/views/label.h"
#include "ui/views/parts/covers.h"
#include "ui/views/parts/stage.h"
#include "ui/views/tint.h"

#include <deque>

namespace ui {

namespace {

constexpr double AlertFadeSeconds = 0.2;
constexpr double BoxWidth = 270;
constexpr double Padding = 18;
constexpr double TextGap = 6;
constexpr double ButtonHeight = 44;
constexpr double Hairline = 0.5;
constexpr double MostTitleHeight = 62;
constexpr double MostMessageHeight = 220;

struct Alert {
    QString title;
    QString message;
    QStringList buttons;
    Action<int> chosen;
};

// Dims the whole stage, takes its touches, and holds the box in the middle.
class AlertView : public View {
public:
    AlertView(const Alert &alert, Action<int> didGo);

    void enter();

private:
    void addText(const QString &text, const Font &font, double mostHeight);
    void addButtons(const QStringList &titles);
    void addLine(QRectF frame) { box_->add(make<View>(frame)).setBackground(QColor(205, 205, 208)); }
    void grow(double height) { box_->setHeight(box_->height() + height); }
    void leave(int choice);

    const Ref<View> box_ = make<View>(QRectF(0, 0, BoxWidth, Padding));
    Action<int> didGo_;
};

AlertView::AlertView(const Alert &alert, Action<int> didGo)
    : View(stage().bounds())
    , didGo_(didGo)
{
    addText(alert.title, bold(17), MostTitleHeight);
    addText(alert.message, 14, MostMessageHeight);
    // Widens the gap that addText() left below the last text to a full Padding. A title 21 high
    // alone gives 18 + 21 + 6 + 12 = 57 above the buttons.
    grow(Padding - TextGap);
    addButtons(alert.buttons);

    setBackground(QColor(0, 0, 0, 102));
    // Covers gets a way to cancel only if this button exists beside another one; otherwise the
    // action is empty.
    const int cancel = alert.buttons.size() > 1 ? alert.buttons.indexOf("取消") : -1;
    Covers::mark(*this, cancel < 0 ? Action<>() : Action<>(this, [this, cancel] { leave(cancel); }));
    // The box is centred only now that its height is final.
    add(box_).setPosition(bounds().center());
    box_->setBackground(QColor(248, 248, 248));
    box_->setRadius(7);
    box_->setClips(true);
}

void AlertView::addText(const QString &text, const Font &font, double mostHeight)
{
    if (text.isEmpty())
        return;
    const double width = BoxWidth - 2 * Padding;
    // Measured with practically no limit, then capped: a message that needs 300 gets 220.
    const double height = std::ceil(std::min(mostHeight, graphics::textSize(text, font, { width, 9999 }).height()));
    auto &label = box_->add(make<Label>(QRectF(Padding, box_->height(), width, height), text, font));
    label.setLines(0);
    label.setAlignment(Qt::AlignCenter);
    grow(height + TextGap);
}

// Two stand side by side, more below each other.
void AlertView::addButtons(const QStringList &titles)
{
    // Two titles share one row, each 135 wide. With three, index % 1 is 0 each time, so each
    // starts a row of its own, 270 wide.
    const int columns = titles.size() == 2 ? 2 : 1;
    const double width = BoxWidth / columns;
    for (int index = 0; index < titles.size(); ++index) {
        const int column = index % columns;
        if (column == 0)
            grow(ButtonHeight);
        // The row has already been added to the box, so its buttons are measured up from the new
        // bottom.
        const QRectF frame(column * width, box_->height() - ButtonHeight, width, ButtonHeight);
        auto &button = box_->add(make<Button>(frame, titles[index], index == titles.size() - 1 ? bold(17) : 17));
        button.setTitleColor(tint());
        button.setBackgroundImage(Image::solid(QColor(217, 217, 217)), Highlighted);
        button.on(Tapped, { this, [this, index] { leave(index); } });
        // A lone button meets both conditions and is given both roles.
        if (titles.size() == 1)
            Keys::setRole(button, Keys::Role::Confirm);
        if (titles.size() == 1 || titles[index] == "取消")
            Keys::setRole(button, Keys::Role::Cancel);
        addLine({ frame.topLeft(), QSizeF(width, Hairline) });
        if (column > 0)
            addLine({ frame.topLeft(), QSizeF(Hairline, ButtonHeight) });
    }
}

void AlertView::enter()
{
    // Sets the state from which the fade starts; inside an animation of the caller it would
    // otherwise be animated itself.
    withoutAnimation([this] {
        setAlpha(0);
        box_->setTransform({ .scale = 1.15 });
    });
    stage().put(this, Stage::Level::Alert);
    animate(AlertFadeSeconds, [this] {
        setAlpha(1);
        box_->setTransform({});
    });
}

void AlertView::leave(int choice)
{
    // The first choice switches the box off, so a second tap or a cancel during the fade is
    // ignored and didGo_ runs once.
    if (!box_->isInteractive())
        return;
    box_->setInteractive(false);
    const auto didFade = [this, choice] {
        removeFromSuperview();
        didGo_(choice);
    };
    // Only its parts fade: a view of alpha 0 would let a second tap through to the screen below.
    const auto fade = [this] {
        setBackground(QColor(0, 0, 0, 0));
        box_->setAlpha(0);
    };
    animate(AlertFadeSeconds, fade, { .done = { this, didFade } });
}

// One alert at a time, in the order in which they came. The first one is on the stage.
class AlertQueue : public Object {
public:
    void add(const Alert &alert)
    {
        alerts_.push_back(alert);
        // The alert on show stays in the queue until it has gone, so a size above 1 means that
        // this one must wait.
        if (alerts_.size() == 1)
            showFirst();
    }

private:
    void showFirst() { make<AlertView>(alerts_.front(), Action<int>(this, &AlertQueue::firstDidGo))->enter(); }

    void firstDidGo(int choice)
    {
        // Copied because pop_front() destroys the entry. As the queue moves on first, an alert
        // shown by `chosen` lines up behind those already waiting.
        const Action<int> chosen = alerts_.front().chosen;
        alerts_.pop_front();
        if (!alerts_.empty())
            showFirst();
        chosen(choice);
    }

    std::deque<Alert> alerts_;
};

}

void showAlert(const QString &title, const QString &message, const QStringList &buttons, Action<int> chosen)
{
    stage().endEditing(); // The desktop's keys must not reach a field behind the alert.
    // Without a button nobody could close the alert, so an empty list gets one.
    singleInstance<AlertQueue>().add({ title, message, buttons.isEmpty() ? QStringList { "好" } : buttons, chosen });
}

}
