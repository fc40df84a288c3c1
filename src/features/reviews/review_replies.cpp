/*
 * Lays out one reply in a cell as high as its text, and runs the bar in which a reply is written.
 * enterInputView fades the bar in and focuses the field, and the keyboard's notices then move it.
 * Return checks the text, ends editing, which fades the bar out through didEndEditing, and passes
 * the trimmed text on. The field keeps its text until clearText is called.
 */
#include "features/reviews/review_replies.h"

#include "base/notices.h"
#include "core/support/views.h"
#include "kit/overlays/toast.h"
#include "kit/view_parts.h"
#include "ui/views/animation.h"
#include "ui/views/image_view.h"

#include <cmath>

VLMyReviewDetailFeedbackCell::VLMyReviewDetailFeedbackCell(const VLReviewDetailResponse &reply)
{
    constexpr double LineHeight = 30;
    // Measured with the font size and width of the label below, or the text would not fit its
    // frame.
    const QRectF body(15, 10, 290, std::ceil(VLFunction::getHeightForString(reply.body, 14, 290)));
    addLabel(*this, body, reply.body, 14, Palette::dark).setLines(0);

    const auto addWords = [&](double x, const QString &words, QColor color, double room) {
        // A name 80.3 wide gets 81, so the level starts at 15 + 81 + 2 = 98. A name wider than 110
        // is held to 110.
        const double width = std::min(std::ceil(graphics::textSize(words, 12).width()), room);
        return addLabel(*this, { x, body.bottom(), width, LineHeight }, words, 12, color).frame().right();
    };
    const double nameEnd = addWords(body.x(), reply.cust_name, Palette::mid, 110);
    addWords(nameEnd + 2, reply.cust_level_simple, Palette::orange, 60);
    addLabel(*this, { 160, body.bottom(), 145, LineHeight }, reply.creation_date, 12, Palette::mid, Qt::AlignRight);

    add(make<ui::ImageView>(QRectF(body.x(), body.bottom() + LineHeight, body.width(), 1), "non_close_line"));
    setSize({ 320, body.bottom() + LineHeight + 1 });
}

ReviewReplyBar::ReviewReplyBar(const ui::View &host, Action<const QString &> send)
    : View({ 0, host.height() - Height, host.width(), Height })
    , send_(std::move(send))
{
    setBackground(Palette::white);
    setResizing(ui::FlexibleTop);
    setAlpha(0);
    setInteractive(false);
    addBox(*this, { 0, -0.5, width(), 0.5 }, Palette::grey(228));
    add(field_).setFont(14);
    field_->setPlaceholder("回应");
    field_->setReturnKey(ui::TextField::ReturnKey::Send);
    field_->setDelegate(this);
    observe(ui::keyboardWillMove, { this, &ReviewReplyBar::keyboardWillChange });
}

void ReviewReplyBar::enterInputView()
{
    fadeTo(1);
    field_->focus();
}

void ReviewReplyBar::keyboardWillChange(const Value &keyboard)
{
    // In a host 568 high, a keyboard of 216 puts the bar at 568 - 45 - 216 = 307. A height of 0
    // returns it to the bottom edge.
    if (superview())
        ui::animate(
            keyboard["seconds"].real(), [&] { setY(superview()->height() - Height - keyboard["height"].real()); });
}

void ReviewReplyBar::fadeTo(double alpha)
{
    // Switched at once, not with the fade, so that a bar on its way out takes no more touches.
    setInteractive(alpha > 0);
    ui::animate(0.25, [&] { setAlpha(alpha); });
}

void ReviewReplyBar::didPressReturn(ui::TextField &)
{
    constexpr qsizetype Shortest = 5;
    const QString text = field_->text().trimmed();
    // Counted after trimming, so spaces at the ends do not help to reach five. A refused text
    // stays in the field, with editing still on.
    if (text.size() < Shortest)
        return VLToast::showToast(text.isEmpty() ? "请填写回应内容" : "回应内容太短，不少于5个字");
    endEditing();
    send_(text);
}
