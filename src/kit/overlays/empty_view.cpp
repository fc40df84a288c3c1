/*
 * Lays a picture, a message and up to two buttons over a host that has nothing to show. The
 * constructor decides which parts there are, and layout() places them from the view's own size,
 * which follows the host's. The two functions at the end find the view again by its type, so the
 * host needs to keep no reference to it.
 */
#include "kit/overlays/empty_view.h"

#include "kit/controls/color_button.h"
#include "kit/overlays/overlay.h"
#include "kit/palette.h"
#include "ui/controls/button.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

#include <algorithm>
#include <cmath>

namespace {

// A title without an action, or an action without a title, makes no button.
bool isUsable(const Choice &choice)
{
    return !choice.title.isEmpty() && choice.action;
}

// It lies on the content of a list, not over its bounds, so that it comes along when the list is pulled.
class EmptyView : public ui::View {
public:
    EmptyView(const ui::Image &image, const QString &message, const Choice &left, const Choice &right)
    {
        add(picture_).setImage(image);
        // layout() reads this size back, so without an image the picture takes no room and the
        // message moves to the middle.
        picture_->setSize(image ? QSizeF(90, 75) : QSizeF(0, 0));
        add(message_).setText(message);
        message_->setLines(0);
        message_->setAlignment(Qt::AlignHCenter);
        // The right button is looked at only if the left one is usable, so a single choice belongs
        // on the left.
        if (isUsable(left)) {
            addButton(left);
            if (isUsable(right))
                addButton(right);
        }
    }

private:
    static constexpr QSizeF ButtonSize { 120, 34 };

    void addButton(const Choice &choice)
    {
        const auto button = buttonWithColor(Palette::page, {});
        button->setFont(14);
        button->setTitle(choice.title);
        button->setTitleColor(Palette::dark);
        button->setTitleColor(Palette::teal, ui::Highlighted);
        button->setBorder(0.5, Palette::line);
        // The action is copied, as the reference to the choice may not outlive this call.
        button->on(ui::Tapped, { this, [action = choice.action] { action(); } });
        buttons_.append(&add(button));
    }

    // Picture and message are centred as one block; the buttons hang below it, closer where room is short.
    void layout() override
    {
        constexpr double Edge = 5; // With the next, the padding of the message.
        constexpr double AboveAndBelow = 8;
        constexpr double ButtonGap = 6;
        constexpr double AroundButtons = 10;
        const double textWidth = width() - 2 * Edge;
        const double textHeight = graphics::textSize(message_->text(), message_->font(), { textWidth, 0 }).height();
        // A text 33.2 high gets 34 + 16 + 2 = 52. Without any height the padding goes too, so that
        // the picture alone is centred.
        const double messageHeight = textHeight > 0 ? std::ceil(textHeight) + 2 * AboveAndBelow + 2 : 0;

        // With a height of 400, a picture of 75 and a message of 52, the block begins at 136.5.
        const double top = (height() - picture_->height() - messageHeight) / 2;
        picture_->setFrame({ QPointF((width() - picture_->width()) / 2, top), picture_->size() });
        message_->setFrame({ Edge, picture_->frame().bottom(), textWidth, messageHeight });

        const double step = ButtonSize.width() + ButtonGap;
        // What is left below the block once a button and its distance are taken off; the room
        // below equals `top`. With a top of 136.5 that is 92.5, and the buttons keep the full 10.
        // With 36.5 it is -7.5, and they touch the message.
        const double spare = top - ButtonSize.height() - AroundButtons;
        const double buttonsTop = message_->frame().bottom() + std::clamp(spare, 0.0, AroundButtons);
        // Each step includes a gap, so the one after the last button is given back. Two buttons in
        // a width of 320 begin at (320 - 252 + 6) / 2 = 37 and at 163, and end at 283, again 37
        // from the edge.
        QPointF place((width() - step * buttons_.size() + ButtonGap) / 2, buttonsTop);
        for (const auto &button : buttons_) {
            button->setFrame({ place, ButtonSize });
            place.rx() += step;
        }
    }

    void superviewDidResize() override { setSize(superview()->size()); }

    const Ref<ui::ImageView> picture_ = make<ui::ImageView>();
    const Ref<ui::Label> message_ = make<ui::Label>(QRectF(), QString(), 14, Palette::mid);
    QList<Ref<ui::Button>> buttons_;
};

}

void VLEmptyView::showFromView(
    ui::View &host, const ui::Image &image, const QString &message, const Choice &left, const Choice &right)
{
    if (!overlaysOn<EmptyView>(host).isEmpty())
        return;
    EmptyView &view = host.add(make<EmptyView>(image, message, left, right));
    view.setFrame(host.bounds());
    fadeIn(view);
}

void VLEmptyView::closeFromView(ui::View &host)
{
    // Without a fade, so that a showFromView() right after this finds the host free and can show a
    // new one.
    for (const auto &view : overlaysOn<EmptyView>(host))
        view->removeFromSuperview();
}
