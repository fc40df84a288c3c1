/*
 * Fills table rows with sale items, products, categories and coupon promotions. The first two
 * cells create their views once and refill them for each record. The promotion cell instead
 * rebuilds its pictures at every update, because the number of products varies, and sends taps out
 * through the actions of its `Host`, with the id of the coupon or product.
 */
#include "features/club/offers/offer_cells.h"

#include "core/support/money.h"
#include "features/club/club_parts.h"
#include "kit/view_parts.h"

// `badge_` has to be declared before `price_`: the label is added inside it, and members are
// initialised in the order of their declaration.
SuperItemCell::SuperItemCell()
    : picture_(content().add(make<VLImageView>(QRectF(10, 10, 300, 150))))
    , soldOutMark_(content().add(make<ui::ImageView>(QRectF(9, 9, 64, 64), "yijieshu")))
    , name_(addLabel(content(), { 16, 162, 155, 35 }, {}, 14))
    , marketPrice_(addLabel(content(), { 16, 200, 100, 16 }, {}, 14, Palette::mid))
    , discount_(addLabel(content(), { 125, 200, 60, 16 }, {}, 14, Palette::orange))
    , badge_(content().add(make<ui::ImageView>(QRectF(174, 182, 140, 34))))
    , price_(addLabel(badge_, { 9, 0, 130, 34 }, {}, 14, Palette::white, Qt::AlignHCenter))
{
    setBackground(Palette::clear);
    setSelectionColor(Palette::clear);
    // Inserted at 0, behind the views that the initialiser list has already added. With `add` it
    // would cover them.
    content().insert(make<ui::ImageView>(QRectF(8, 9, Club::Width - 16, Height - 17), "KillCellBg_A"), 0);
    picture_.setFit(ui::ImageView::Whole);
    name_.setLines(0);
}

void SuperItemCell::show(const SuperItemInfo &item)
{
    // A number other than 0 counts as sold out, which shows the mark and turns the badge grey.
    const bool isSoldOut = integerOf(item.is_soldout) != 0;
    picture_.setImageURL(item.img_url);
    soldOutMark_.setHidden(!isSoldOut);
    name_.setText(item.product_name);
    marketPrice_.setText("市场价:" + moneyText(item.sale_price, Yuan::Wide));
    // The width must be fitted before the discount is placed by it. The label starts at 16, so a
    // text of 90 ends at 106 and the discount begins at 115, which leaves a gap of 9.
    marketPrice_.setWidth(graphics::textSize(marketPrice_.text(), 14).width());
    discount_.setText(item.discount.isEmpty() ? QString() : item.discount + "折");
    discount_.setX(marketPrice_.width() + 25);
    badge_.setImage(isSoldOut ? "gray" : "red");
    price_.setText(moneyText(item.benefits_price, Yuan::Wide));
}

YuanbaoProductCell::YuanbaoProductCell()
    : productImageView_(content().add(make<VLImageView>(QRectF(6, 12, 64, 64))))
    , labelName_(addLabel(content(), { 77, 7, 186, 46 }, {}, ui::bold(14)))
    , labelPrice_(addLabel(content(), { 77, 55, 200, 21 }, {}, ui::bold(14), Palette::red))
{
    setBackground(Palette::page);
    labelName_.setLines(0);
    Club::addArrow(content(), { 300, Height / 2 });
    UIFactory::addLine(content(), Height);
}

void YuanbaoProductCell::updateProduct(const ProductInfoNewV2 &product)
{
    productImageView_.setImageURL(product.img_path);
    labelName_.setText(product.product_name);
    labelPrice_.setText(moneyText(product.sale_price, Yuan::Spaced));
}

YuanbaoCateCell::YuanbaoCateCell()
{
    UIFactory::addLine(content(), 45);
}

YuanbaoSubCateCell::YuanbaoSubCateCell()
    : subLabel_(addLabel(content(), { 15, 10, 200, 25 }, {}, ui::bold(15)))
{
    setSelectionColor(Palette::clear);
}

void YuanbaoSubCateCell::setHighlighted(bool highlighted)
{
    // The base class still does its own highlighting; the colour of the text comes on top of that.
    TableCell::setHighlighted(highlighted);
    subLabel_.setTextColor(highlighted ? Palette::orange : Palette::ink);
}

void WelfareViewPromotionCell::updateWith(const Section93 &section, const Host &host)
{
    constexpr double Side = 75;
    // Without this, a second update would leave the old pictures, and their taps, beneath the new
    // ones.
    content().removeSubviews();
    addPicture({ 10, 5, 300, 75 }, section.banner_url, host.productListPressed, section.apply_id);
    // Lies within the banner's frame, so it has to be added after it to be on top and receive its
    // own taps.
    addPicture({ 217, 5, 80, 30 }, "exchangeNow", host.exchangeButtonPressed, section.apply_id);
    // The products start at 10, 85, 160 and 235. Four of them end at 310, level with the banner,
    // and a fifth would begin there.
    for (double left = 10; const auto &product : section.product_list) {
        addPicture({ left, 80, Side, Side }, product->img_url, host.productButtonPressed, product->product_id);
        left += Side;
    }
}

void WelfareViewPromotionCell::addPicture(
    QRectF frame, const QString &address, const Action<const QString &> &tapped, const QString &id)
{
    ui::Control &button = content().add(make<ui::Control>(frame));
    button.add(make<VLImageView>(button.bounds())).setImageURL(address);
    // The action and the id are copied, since the references passed in may be gone by the time of
    // the tap.
    button.on(ui::Tapped, { this, [tapped, id] { tapped(id); } });
}
