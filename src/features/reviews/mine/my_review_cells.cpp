/*
 * Draws a row for something bought and the header with the reviewer's progress. A cell is laid out
 * once and then filled by setViewWith(), which switches between stars with points and the prompt
 * to write a review.
 */
#include "features/reviews/mine/my_review_cells.h"

#include "kit/controls/rounded_button.h"
#include "kit/view_parts.h"

VLMyReviewCells::VLMyReviewCells()
    : writeBtn_(roundedButton({ 190, 69, 85, 26 }, "写评论", { Palette::red, Palette::wine }))
{
    content().add(proImageView_).setBackground(Palette::pale);
    content().add(productNameLbl_).setLines(3);
    productNameLbl_->setAlignment(Qt::AlignLeft | Qt::AlignTop);
    content().add(starView_);
    content().add(pointLbl_);
    content().add(reviewTextLbl_);
    // Looks up write_ when tapped, so this is connected once and setViewWith() need only replace
    // the action.
    content().add(writeBtn_).on(ui::Tapped, { this, [this] { write_(); } });
    content().add(make<ui::ImageView>(QRectF(298, 49, 7, 13), "cart_arrow"));
    UIFactory::addLine(content(), Height);
}

void VLMyReviewCells::setViewWith(const VLMyReviewItem &item, Action<> write)
{
    write_ = std::move(write);
    proImageView_->setImageURL(item.image_url);
    productNameLbl_->setText(item.name);
    starView_->setStarPoint(realOf(item.star->full_star));
    pointLbl_->setText("已获积分：" + item.total_points);

    // Sets all four parts either way, because a reused cell may come from a row of the other kind.
    const bool isWritten = integerOf(item.write) != 0;
    starView_->setHidden(!isWritten);
    pointLbl_->setHidden(!isWritten);
    reviewTextLbl_->setHidden(isWritten);
    writeBtn_->setHidden(isWritten);
}

Ref<ui::View> reviewerLevelHeader(const VLMyReviewsInfo &reviews)
{
    constexpr QRectF Bar(10, 16, 300, 16);
    // No level, or the lowest one, gives no header at all.
    if (reviews.curr_lev.isNull() || reviews.curr_level_simple == "V0")
        return nullptr;

    const bool isHighest = reviews.curr_level_simple == "V7";
    const bool isOnTheWay = !isHighest && !reviews.review_count.isNull();
    // At least 1, so a missing or zero number can't cause a division by zero.
    const qint64 needed = std::max<qint64>(integerOf(reviews.next_review), 1);
    // With 3 reviews of 12 the share is 0.25 and 75 of the bar's 300 are red. More reviews than
    // needed still fill it just once, and the highest level has a full bar.
    const double share = isOnTheWay ? std::clamp(realOf(reviews.review_count) / needed, 0.0, 1.0) : 1;
    QString hint = isHighest ? "继续写评论可能有惊喜哦" : "";
    if (!isHighest && !reviews.sub_review_count.isNull())
        hint = QString("还差%1条评论升级到%2").arg(reviews.sub_review_count, reviews.next_lev);

    const auto header = make<ui::View>(QRectF(0, 0, 320, 70));
    header->setBackground(Palette::white);
    addBox(*header, Bar, Palette::white).setBorder(0.5, Palette::red);
    // Laid over the outlined bar, so it has to be added after it.
    addBox(*header, { Bar.topLeft(), QSizeF(Bar.width() * share, Bar.height()) }, Palette::red);
    addLabel(*header, { 10, Bar.bottom(), 300, 30 }, reviews.curr_lev, 14);
    addLabel(*header, { 90, Bar.bottom(), 220, 30 }, hint, 12, Palette::mid, Qt::AlignRight);
    if (isOnTheWay) {
        // For the example above this reads "3/12".
        const QString progress = reviews.review_count + '/' + QString::number(needed);
        addLabel(*header, Bar.adjusted(0, 0, -2, 0), progress, 12, Palette::orange, Qt::AlignRight);
    }
    header->add(make<ui::ImageView>(QRectF(0, 64, header->width(), 1), "close_line"));
    return header;
}
