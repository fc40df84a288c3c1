/*
 * Builds the rows for a shop's promotion, a product's promotions and gifts, and the time an outlet
 * product has left. Each constructor measures a badge and starts its text behind the badge's right
 * edge, so a longer caption pushes the text along. SorvaneCell goes on working after it is made:
 * it asks for the server's time, and the reply starts a tick that rewrites the label until the
 * sale is over.
 */
#include "features/product/rows/promotion_cells.h"

#include "base/text.h"
#include "core/session/message_center.h"
#include "core/support/utilities.h"
#include "features/product/buying/gift_pick_view.h"
#include "features/product/rows/row_plan.h"
#include "kit/labels/style_label.h"
#include "kit/pagers/side_scroll_view.h"

static constexpr double BadgeGap = 9;

ShopPromotionCell::ShopPromotionCell(const ShopPromoV2 &promotion)
{
    const ui::Label &badge = addBadge(Utilities::promotionTextForType(promotion.promotion_type));
    addParagraph(promotion.promotion_name, behind(badge, BadgeGap), 228);
}

PromotionCell::PromotionCell(const PromoModelV2 &promotion, const QString &giftId)
{
    QString text = promotion.word;
    // An empty `giftId` means that none is chosen. Checking for it keeps a gift whose own id is
    // empty from being named.
    for (const auto &gift : promotion.gift_list) {
        if (!giftId.isEmpty() && gift->gift_id == giftId)
            text += "\n已选：" + gift->gift_name;
    }
    const ui::Label &badge = addBadge(Utilities::promotionTextForType(promotion.promotion_type));
    addParagraph(text, behind(badge, BadgeGap), 220);
    addArrow();
}

GiftPromotionCell::GiftPromotionCell(const PromoModelV2 &promotion)
{
    constexpr int MostPictures = 5;
    setHeight(100);
    QList<VLSideScrollViewItem> pictures;
    // Gifts out of stock don't use up a place: of six with the first sold out, the other five are
    // shown.
    for (const auto &gift : promotion.gift_list) {
        if (isInStock(*gift) && pictures.size() < MostPictures)
            pictures.append({ gift->gift_img_url });
    }
    auto &strip = content().add(make<VLSideScrollView>(QRectF(0, 28, 287, 71), VLSideScrollView::Type::Small));
    strip.populateSideScrollViewWithItems(pictures);
    strip.setBackground(Palette::clear);
    strip.setInteractive(false);

    // The badge is 16 high around y = 20, so it ends at 28, where the strip of pictures begins.
    const QPointF start(behind(addBadge("赠品", { Margin, 20 }), BadgeGap), 20);
    addText(promotion.word.isEmpty() ? promotion.promotion_name : promotion.word, start, 14, Palette::ink, 235);
    addArrow();
}

SorvaneCell::SorvaneCell(const ProductV2 &product)
    : endDate_(dateFrom(productDetail(product, "outlets.end_time").text(), "yyyy-MM-dd HH:mm:ss"))
    , countDownLabel_(make<VLStyleLabel>())
{
    const double left = behind(addBadge(product.productInfoNew->product_type == "88" ? "Sorvane" : "Lumaro"), BadgeGap);
    content().add(countDownLabel_).setFrame({ left, 0, width() - Margin - left, StandardHeight });
    // Without a readable end date no time is asked for, and the label stays empty.
    if (endDate_.isValid())
        VLMessageCenter::getTimeStamp({ this, &SorvaneCell::startCountDown });
}

SorvaneCell::~SorvaneCell() = default;

void SorvaneCell::startCountDown(double serverTime)
{
    if (serverTime == VLMessageCenter::NoTimeStamp)
        return;
    clock_ = ServerClock(serverTime);
    tick_.setRunsWhileDragging(true);
    tick_.every(1, { this, &SorvaneCell::update }); // A computer that has slept wakes in the middle of a minute.
    // Fills the label at once instead of leaving it empty until the first tick.
    update();
}

void SorvaneCell::update()
{
    // With 93784 seconds left this is 1563 minutes, shown as 1563 / 60 / 24 = 1 day, 26 % 24 = 2
    // hours and 1563 % 60 = 3 minutes.
    const qint64 minutes = clock_.secondsUntil(endDate_.toSecsSinceEpoch()) / 60;
    // An end that has passed gives zero or less and lands here too, so a negative time is not
    // shown.
    if (minutes < 1) {
        tick_.stop();
        countDownLabel_->setTextParams({});
        return;
    }
    const auto word = [](const QString &text) { return VLStyleLabel::Run { text, Palette::ink, 14 }; };
    const auto count = [](qint64 number) { return VLStyleLabel::Run { QString::number(number), Palette::red, 14 }; };
    countDownLabel_->setTextParams({ word("还剩"), count(minutes / 60 / 24), word("天"), count(minutes / 60 % 24),
        word("时"), count(minutes % 60), word("分结束") });
}
