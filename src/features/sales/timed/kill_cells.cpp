/*
 * Lays out and fills the rows of a timed sale: two styles of product row, a banner, and a closing
 * row that tells how loading stands. The product rows share a base that creates the parts and adds
 * them to the cell, while the subclass's constructor places them. Their refresh methods first call
 * showOffer for texts and prices and then set what depends on the state of the slot. As cells are
 * reused, whatever varies from row to row has to be set again at each refresh.
 */
#include "features/sales/timed/kill_cells.h"

#include "core/images/web_image_engine.h"
#include "core/support/data.h"
#include "core/support/money.h"
#include "kit/view_parts.h"
#include "ui/controls/spinner.h"

static constexpr QColor KillRed(200, 0, 0);
static constexpr QColor KillGrey = Palette::grey(188);
// The badge is 41 wide, so from 270 it ends at 311 in a row of 320.
static constexpr double BadgeX = 320 - 50;
static constexpr auto BuyNow = "立即抢购";

// Shrinks a label to its present text, but never beyond the given limit, so call it after setText.
// Rounding up keeps a fraction of a point from cutting into the last character.
static void fitWidth(ui::Label &label, double most)
{
    label.setWidth(std::min(std::ceil(graphics::textSize(label.text(), label.font()).width()), most));
}

KillOfferCell::KillOfferCell()
    : title_(make<ui::Label>(QRectF(), "", 14, Palette::ink))
    , killPrice_(make<ui::Label>(QRectF(), "", ui::bold(14), KillRed))
    , originalPrice_(make<StrikeThroughLabel>(QRectF(), "", 12, Palette::mid))
    , discount_(make<ui::Label>(QRectF(), "", 12, Palette::white))
    , killLabel_(make<ui::Label>(QRectF(), BuyNow, 14, Palette::white))
{
    setSelectionColor(Palette::clear);
    content().add(cover_).setBorder(1, Palette::line);
    content().add(title_);
    content().add(killPrice_);
    content().add(originalPrice_).setStrikeThroughEnabled(true);
    content().add(badge_).add(discount_);
    content().add(killLabel_).setAlignment(Qt::AlignCenter);
}

// Missing decides how an absent value looks. AsZero formats it like any other and keeps the badge
// even at a discount of 0; LeftOut empties the text and hides the badge at 0.
void KillOfferCell::showOffer(const KillOffer &offer, Missing missing)
{
    // Tests the raw value, not the text made from it, because the formatted price of an absent
    // value needn't be empty.
    const auto ifSent = [missing](const QString &value, const QString &text) {
        return missing == Missing::AsZero || VLFunction::checkStringValid(value) ? text : QString();
    };
    setImageWithUrl(*cover_, offer.img_url, { .placeholder = "kill_cell_placeholder", .spins = true });
    title_->setText(ifSent(offer.product_name, offer.product_name));
    killPrice_->setText(ifSent(offer.sale_price, moneyText(Money::fromYuan(offer.sale_price), Yuan::Tight)));
    originalPrice_->setText(
        ifSent(offer.original_price, moneyText(Money::fromYuan(offer.original_price), Yuan::Spaced)));
    // The order counts: the widths follow the new texts, and the original price is then put behind
    // the fitted sale price. At x = 143, a sale price 60 wide ends at 203, so the original price
    // starts at 208.
    fitWidth(*killPrice_, 250);
    fitWidth(*originalPrice_, 200);
    originalPrice_->setX(killPrice_->frame().right() + 5);
    discount_->setText(QString::number(realOf(offer.discount), 'f', 1) + "折");
    badge_->setHidden(missing == Missing::LeftOut && realOf(offer.discount) == 0);
}

KillCell::KillCell()
{
    cover_->setFrame({ 10, 20, 123, 123 });
    content().add(cornerRibbon_);
    title_->setFrame({ 143, 20, 160, 52 });
    title_->setLines(3);
    killPrice_->setFrame({ 143, 79, 125, 14 });
    killPrice_->setTextColor(Qt::red);
    // Its x and width last only until showOffer, which moves it behind the sale price and fits it
    // to its text.
    originalPrice_->setFrame({ 143, 94, 125, 12 });
    badge_->setFrame({ QPointF(BadgeX, 76.5), badge_->size() });
    discount_->setFrame({ 4, 0, 35, 16 });
    discount_->setAlignment(Qt::AlignCenter);
    killLabel_->setFrame({ 143, 111, 85, 30 });
    addBox(content(), { 0, Height - 1, 320, 1 }, Palette::line);
}

void KillCell::refreshKillWithData(const KillsList &slot, int cellIndex)
{
    constexpr int ComingRibbon = 3;
    const Shared<KillOffer> offer = elementAt(slot.kills, cellIndex);
    showOffer(*offer, Missing::AsZero);
    // A slot yet to begin gets ribbon 3 whatever its stock. Otherwise the stock status goes into
    // the picture's name, so 1 gives kill_cover_flag_1.
    const bool isComing = slot.sectionType == SectionType::NotStarted;
    cornerRibbon_->setImage(
        QString("kill_cover_flag_%1").arg(isComing ? ComingRibbon : integerOf(offer->stock_status)));
    cornerRibbon_->setHidden(slot.sectionType == SectionType::Unknown || slot.isKillOver);
    // Follows the rule of KillsList::status(): a slot of unknown type counts as on sale, so its
    // button is red.
    killLabel_->setBackground(isComing || slot.isKillOver ? KillGrey : KillRed);
}

SeckillCell::SeckillCell()
{
    cover_->setFrame({ 15, 10, 90, 90 });
    title_->setFrame({ 127.5, 10, 190, 34 });
    title_->setLines(2);
    killPrice_->setFrame({ 127.5, 50, 70, 14 });
    originalPrice_->setFrame({ 204.5, 52, 70, 12 });
    badge_->setFrame({ QPointF(BadgeX, 55), badge_->size() });
    discount_->setFrame({ 6, -1, 38, 16 });
    killLabel_->setFrame({ 127.5, 72, 70, 25 });
}

// The status comes from the caller, as it depends on the server's time and not on the slot alone.
void SeckillCell::refreshkillWithData(const KillsList &slot, int cellIndex, SeckillStatus status)
{
    showOffer(*elementAt(slot.kills, cellIndex), Missing::LeftOut);
    const bool isOnSale = status == SeckillStatus::OnSale;
    killLabel_->setText(status == SeckillStatus::Over ? "抢购结束"
            : status == SeckillStatus::NotStarted     ? "尚未开始"
                                                      : BuyNow);
    // Both colours are set for either case, since a reused cell may still have those of another
    // status.
    killLabel_->setBackground(isOnSale ? KillRed : Palette::pale);
    killLabel_->setTextColor(isOnSale ? Palette::white : Palette::mid);
}

KillBannerCell::KillBannerCell()
{
    setSelectionColor(Palette::clear);
    content().add(picture_).setBackground(Palette::pale);
}

void KillBannerCell::show(const QString &url)
{
    setImageWithUrl(*picture_, url, { .spins = true });
}

KillMoreCell::KillMoreCell()
    : text_(make<ui::Label>(QRectF(0, 0, 320, Height), "", 12, Palette::black))
    , spinner_(make<ui::Spinner>(QRectF(150, 5, 20, 20)))
{
    setBackground(Palette::clear);
    setSelectionColor(Palette::clear);
    content().add(text_).setAlignment(Qt::AlignCenter);
    content().add(spinner_);
}

// Defined here, where ui::Spinner is a complete type; the header only declares its name.
KillMoreCell::~KillMoreCell() = default;

void KillMoreCell::show(State state)
{
    // Loading gets no words, because the spinner takes x 150 to 170, the middle of the row, where
    // the centred text would be.
    text_->setText(state == State::AllLoaded ? "全部加载完毕" : state == State::Waiting ? "加载更多" : "");
    if (state == State::Loading)
        spinner_->start();
    else
        spinner_->stop();
}
