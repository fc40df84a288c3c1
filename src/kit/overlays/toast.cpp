/*
 * Shows text and waiting boxes as window-sized overlays and finds them again by their class among
 * the window's subviews, so closeToast() needs no handle. The base class holds the box and fades
 * it. The text toast sizes its box by its words and moves it away from views marked with
 * keepClearOf(), while the waiting toast turns a wheel. Alpha tells whether a toast is still up:
 * closing takes it to 0, and later closing calls pass over it.
 */
#include "kit/overlays/toast.h"

#include "core/request/model.h"
#include "kit/labels/styled_labels.h"
#include "kit/overlays/overlay.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

#include <cmath>
#include <numbers>

namespace VLToast {

namespace {

constexpr double FontSize = 14;

// As large as the window; only its box shows.
class Toast : public Overlay {
public:
    void show()
    {
        // The subclass decides this in its constructor: a text toast switches touches off, a
        // waiting toast leaves them on and so covers the window.
        if (isInteractive())
            ui::window().cover(Ref(this), {}); // It keeps the customer here until the outcome is known.
        else
            ui::window().hover(Ref(this));
        fadeIn(*box_, Seconds);
    }

    void close()
    {
        // A second close, such as the delay running out after closeToast(), must not start another
        // fade.
        if (alpha() > 0)
            fadeAway(*this, Seconds);
    }

protected:
    explicit Toast(QSizeF boxSize)
        : Overlay(ui::window().bounds())
    {
        box_->setSize(boxSize);
        box_->setPosition(bounds().center());
        box_->setBackground(colorWithHex(0, 0.7));
        box_->setRadius(8);
        add(box_);
    }

    ui::View &box() { return *box_; }
    ui::Label &addLabel(const QString &text, QRectF frame)
    {
        return box_->add(UIFactory::commonUILabelWithTitle(text, frame, Palette::white, Qt::AlignHCenter, FontSize));
    }

private:
    static constexpr double Seconds = 0.3;

    const Ref<ui::View> box_ = make<ui::View>();
};

// An empty marker type: its presence on a view is all that counts.
struct KeptClear {};

// In the window. Null if none of them shows.
QRectF placeKeptClearIn(const ui::View &view)
{
    // This skips the subviews too, as nothing inside a hidden view can be seen.
    if (view.isHidden() || view.alpha() == 0)
        return {};
    // The search ends at a marked view. For a label only the words count, so its empty margins
    // don't push a toast away. What lies outside the window is cut off.
    if (view.attachedIfAny<KeptClear>()) {
        const auto *const label = dynamic_cast<const ui::Label *>(&view);
        return view.convert(label ? label->textFrame() : view.bounds()) & ui::window().bounds();
    }
    QRectF place;
    for (const auto &subview : view.subviews())
        place |= placeKeptClearIn(*subview);
    return place;
}

class TextToast : public Toast {
public:
    explicit TextToast(const QString &text)
        : Toast(boxSizeFor(text))
    {
        // Takes off the padding that boxSizeFor() added, so the label has just the width the text
        // was measured at.
        addLabel(text, box().bounds() - (QMarginsF() + Padding)).setLines(0);
        setInteractive(false);
    }

private:
    static constexpr double Padding = 5;

    void layout() override
    {
        constexpr double Gap = 12;
        const QRectF taken = placeKeptClearIn(ui::window());
        // The toast fills the window, so its box and the taken place share coordinates. The gap
        // counts above and below only.
        if (taken.isNull() || !box().frame().intersects(taken.adjusted(0, -Gap, 0, Gap)))
            return;
        const double below = taken.bottom() + Gap;
        const double above = std::max(taken.top() - Gap - box().height(), 0.0);
        // With a window 667 high, a box of 50 and a place from 300 to 340, the box goes to 352.
        // For a place from 600 to 640 it would end at 702, so it goes above, to 538.
        box().setY(below + box().height() <= height() ? below : above);
    }

    // A text that is too long for one line gets two of about the same length, and more only if it must.
    static QSizeF boxSizeFor(const QString &text)
    {
        constexpr double OneLineWidth = 270;
        constexpr double MostWidth = 290;
        constexpr double MostHeight = 300;
        constexpr double OuterSpace = 16;
        constexpr double LeastBoxHeight = 50;
        const double lineHeight = ui::Font(FontSize).lineHeight();
        const auto heightAt = [&](double width) {
            return graphics::textSize(text, FontSize, { width, MostHeight }).height();
        };

        double width = OneLineWidth;
        if (heightAt(width) > lineHeight) {
            // A text 400 wide starts at 200 and grows by 7 until it fits two lines. One 700 wide
            // would need 350, is held to 290 and takes more lines.
            width = std::min(std::ceil(graphics::textSize(text, FontSize).width() / 2), MostWidth);
            while (width < MostWidth && heightAt(width) > 2 * lineHeight)
                width = std::min(width + FontSize / 2, MostWidth);
        }
        // Text that fits one line keeps the full 270, so such boxes are all 280 wide, however
        // short the words.
        return { width + 2 * Padding, std::max(std::ceil(heightAt(width)) + OuterSpace, LeastBoxHeight) };
    }
};

class WaitingToast : public Toast {
public:
    explicit WaitingToast(const QString &text)
        : Toast({ 140, 98 })
    {
        // 30.5 centres the wheel in the box, as (98 - 37) / 2; with a caption it moves up to make
        // room.
        const double top = text.isEmpty() ? 30.5 : 21;
        startTurning(box().add(make<ui::ImageView>(QRectF(51.5, top, 37, 37), "loading-icon")));
        addLabel(text, { 0, 65, 140, 16.5 });
    }

private:
    static void startTurning(ui::View &wheel)
    {
        constexpr int Steps = 20;
        QList<double> angles;
        // Twenty steps of 18 degrees. The last angle is a full turn, which looks like the first,
        // so the repeat shows no jump.
        for (int step = 0; step <= Steps; ++step)
            angles.append(2 * std::numbers::pi * step / Steps);
        ui::play(wheel, "turn",
            { .property = ui::Property::Turn, .values = angles, .seconds = 1.6, .repeats = true, .steps = true });
    }
};

template <class Kind>
void removeAll()
{
    for (const auto &toast : overlaysOn<Kind>(ui::window()))
        toast->removeFromSuperview();
}

template <class Kind>
bool closeOne()
{
    for (const auto &toast : overlaysOn<Kind>(ui::window())) {
        // Toasts that are fading out are still subviews; without this test one of them would use
        // up the call.
        if (toast->alpha() > 0) {
            toast->close();
            return true;
        }
    }
    return false;
}

}

void showToast(const QString &text, double closeAfterDelay)
{
    // Removed at once, without a fade, so that two boxes don't overlap in the middle.
    removeAll<Toast>();
    const auto toast = make<TextToast>(text);
    toast->show();
    // Bound to this toast, so the delay of a replaced message doesn't close its successor.
    if (closeAfterDelay != UntilClosed)
        after(closeAfterDelay, { toast.get(), &Toast::close });
}

void showShopsReason(const VLModel &failure)
{
    if (!failure.isNetworkFailure() && !failure.errorMsg.isEmpty())
        showToast(failure.errorMsg);
}

Action<> showMaskToast(const QString &text)
{
    // One closeToast() must free the window. Messages may stay up beside it.
    removeAll<WaitingToast>(); // One closeToast() must free the window.
    const auto toast = make<WaitingToast>(text);
    toast->show();
    return { toast.get(), &Toast::close };
}

void keepClearOf(ui::View &view)
{
    view.attached<KeptClear>();
    // A message may already be showing where the view is, so it has to choose its place again.
    for (const auto &toast : overlaysOn<TextToast>(ui::window()))
        toast->requestLayout();
}

void closeToast()
{
    // With both kinds up, the first call ends the waiting toast and the second the message.
    if (!closeOne<WaitingToast>())
        closeOne<TextToast>();
}

}

namespace UIFactory {

void showErrorMsg(const QString &message)
{
    VLToast::showToast(message);
}

}
