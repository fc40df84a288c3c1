/*
 * Builds the rows that sum up reviews, rank, variant, delivery, shop and ratings, and two more for
 * partner goods and another way to pay. The constructors read their data once and place everything
 * at fixed spots, or one behind the other with behind() giving the next free x. Nothing here
 * follows later changes of the data, so a change calls for a new cell. Rows that need more than
 * the standard height set it themselves. ExpressCell also depends on the area and entries that
 * DeliveryStore holds at the time it is made.
 */
#include "features/product/rows/info_cells.h"

#include "base/files.h"
#include "features/product/buying/select_color_size_view.h"
#include "features/product/delivery/delivery_store.h"
#include "features/product/product_marks.h"
#include "features/product/rows/row_plan.h"
#include "kit/controls/star_views.h"
#include "ui/views/image_view.h"

static constexpr double ValueLeft = 65; // Behind a row's grey caption.
static constexpr double ArrowLeft = 290;

bool hasReviews(const ProductPageContent &content)
{
    // Reviews that have come win even with a total of zero, whatever count the product itself
    // gives.
    return integerOf(content.reviews ? content.reviews->total_score_count : content.info().total_review_count) != 0;
}

// Empty while that isn't known.
static QString goodShare(const VLProductReviewsInfo &reviews)
{
    const qint64 all = integerOf(reviews.total_score_count);
    if (reviews.total_crazy_count.isEmpty() || all <= 0)
        return {};
    // Clamping keeps the share within 0 to 100 when the two counts disagree. The result is cut,
    // not rounded: 199 of 200 gives 99%, so 100% appears only when the good reviews reach the
    // total.
    const double good = std::clamp<qint64>(integerOf(reviews.total_crazy_count), 0, all);
    return QString::number(int(good * 100 / all)) + '%';
}

JudgementCell::JudgementCell(const ProductPageContent &page)
{
    const ProductInfoNewV2 &info = page.info();
    const VLProductReviewsInfo reviews = page.reviews.value_or(VLProductReviewsInfo());

    const QString share = goodShare(reviews);
    // With a share, the caption follows it at a gap of 6; without one, a more general caption
    // starts at the margin.
    const double left
        = share.isEmpty() ? Margin : behind(addText(share, { Margin, Middle }, ui::bold(16), Palette::red), 6);
    addText(share.isEmpty() ? "商品评价" : "好评", { left, Middle }, 12, Palette::mid);

    StarsView &stars = content().add(make<StarsView>(QRectF(95, Middle - 6, 60, 12)));
    stars.setImages(shownFullStars(*info.stars), flagOf(info.stars->has_half_star));

    // The product's own count comes first here, while hasReviews(), which decides on the arrow,
    // asks the loaded reviews first.
    const QString count = info.total_review_count.isEmpty() ? reviews.total_score_count : info.total_review_count;
    ui::Label &number = addText(count.isEmpty() ? count : count + "人评价", { 0, Middle }, 12, Palette::mid);
    // The width is known only once the label has its text, so it is made at 0 and then moved: a
    // width of 70 puts it at 220, ending where the arrow begins.
    number.setX(ArrowLeft - number.width());
    if (hasReviews(page))
        addArrow();
}

RankCell::RankCell(const Value &rank)
{
    const QString list = QString("在Velora%1榜排名").arg(rank["path_name"].text().trimmed());
    const ui::Label &name = addText(list, { Margin, Middle }, 14, Palette::ink, 215);
    addText(QString("第%1位").arg(rank["rank"].text()), { behind(name, 2), Middle }, 14, Palette::red);
    addArrow();
}

ColorAndSizeCell::ColorAndSizeCell(const ProductAttr &attributes, const QString &choice, int quantity)
{
    // Only attributes in use are named: two are joined by a slash, one stands alone.
    QStringList names;
    if (!attributes.attr1.isEmpty())
        names.append(firstAttributeName(attributes));
    if (!attributes.attr2.isEmpty())
        names.append(secondAttributeName(attributes));
    addText(choice.isEmpty() ? "选择" : "已选", { Margin, Middle }, 14, Palette::mid);
    // The quantity appears from 2 upwards, and only behind a choice: "Red L " with 3 gives "Red L
    // 3件", but without a choice the attribute names stand alone.
    const QString pieces = quantity > 1 ? QString(" %1件").arg(quantity) : "";
    addParagraph(choice.isEmpty() ? names.join(" / ") : choice.trimmed() + pieces, ValueLeft, 210);
    addArrow();
}

ExpressCell::ExpressCell(const ProductInfoNewV2 &info)
{
    constexpr QColor StockColor { 251, 44, 46 };
    addText("送至", { Margin, Middle }, 14, Palette::mid);
    addArrow();
    const QString area = DeliveryStore::area();
    const ui::Label &place
        = addText(area.isEmpty() ? "请选择配送地区" : area, { ValueLeft, Middle }, 14, Palette::ink, 172);
    if (area.isEmpty())
        return;

    // A product that has sold out isn't asked about, so its entry may be from better days.
    const bool hasStock = integerOf(info.stockInfo->stock_status) != 0;
    const bool isPresale = integerOf(info.pre_sale) != 0;
    // A presale counts as available even with a stock status of 0, so it still gets its entry from
    // the store.
    const DeliveryEntry entry
        = hasStock || isPresale ? DeliveryStore::entry(info.product_id) : DeliveryEntry { "无货" };
    const bool isLacking = entry.stockInfo == "无货";
    // Plain red marks goods that can't be had; a presale keeps the usual stock colour even when
    // its entry says so.
    addText(entry.stockInfo, { behind(place, 8), Middle }, 14, isLacking && !isPresale ? Qt::red : StockColor, 50);
    // The promise of a delivery day needs stock, an entry that isn't lacking, and a date. A
    // presale with a stock status of 0 therefore stays a single line.
    if (!hasStock || isLacking || entry.stockInfo.isEmpty() || entry.deliveryDate.isEmpty())
        return;

    ui::StyledText promise;
    promise.append("现在下单，", 12, Palette::mid);
    promise.append(QString("%1(%2)").arg(entry.deliveryDay, entry.deliveryDate), 12, Palette::ink);
    promise.append(' ' + entry.deliveryDescription, 12, Palette::mid);
    addText(promise, { ValueLeft, 44 }, ArrowLeft - ValueLeft);
    // Makes room for the second line, whose middle is at 44.
    setHeight(64);
}

static QString serviceText(qint64 id)
{
    // Read and parsed on the first call and kept from then on. The keys are the ids in decimal, so
    // 3 is looked up as "3".
    static const Value texts = Value::fromJson(Files::read(Files::resource("shop_services.json")));
    return texts[QByteArray::number(id)].text();
}

ShopCell::ShopCell(const QString &name, QList<qint64> services)
{
    constexpr qint64 UnshownService = 2;
    constexpr int MostServices = 4;
    constexpr double Left = 54;
    // Taken out before anything is counted: a shop with service 2 alone gets the low row with its
    // name in the middle, and 1, 2, 3, 4, 5 shows badges for 1, 3, 4 and 5.
    services.removeAll(UnshownService);
    setHeight(services.isEmpty() ? StandardHeight : 75);
    content().add(make<ui::ImageView>(QRectF(11, (height() - 36) / 2, 35, 35), "shop_logo"));
    addText(name, { Left, services.isEmpty() ? Middle : 26 }, 14, Palette::ink, 239);
    double x = Left;
    for (const qint64 id : services.mid(0, MostServices))
        x = behind(addBadge(serviceText(id), { x, 50 }), 6);
    addArrow();
}

DSRCell::DSRCell(const ShopDSR &ratings)
{
    addRating(Margin, "描述相符", ratings.descriptionRating, ratings.compDescriptionRating);
    addRating(Margin + 102, "服务态度", ratings.serviceRating, ratings.compServiceRating);
    addRating(Margin + 204, "发货速度", ratings.deliveryRating, ratings.compDeliveryRating);
}

void DSRCell::addRating(double x, const QString &caption, const QString &score, const QString &comparison)
{
    // The score is shown with one decimal, so 4.76 reads 4.8.
    const ui::Label &label
        = addText(captioned(caption, QString::number(realOf(score), 'f', 1), Palette::ink), { x, Middle });
    // Only the sign of the comparison matters: 0.3 and 12 give the same mark, and 0 has one of its
    // own.
    const double lead = realOf(comparison);
    const char *const mark = lead > 0 ? "上" : lead < 0 ? "下" : "持平";
    content().add(make<ui::ImageView>(QRectF(behind(label, 4), Middle - 6, 9, 12), mark));
}

PartnerCell::PartnerCell(const QList<VLStyleLabel::Run> &partnerDescription)
{
    const QRectF room(Margin, 0, ArrowLeft - Margin, StandardHeight);
    content().add(make<VLStyleLabel>(room)).setTextParams(partnerDescription);
    addArrow();
}

YuanBaoCell::YuanBaoCell(const ProductV2 &product)
{
    constexpr QColor Accent { 253, 160, 49 };
    const ZuvidevInfo &offer = *product.ybuyInfo;
    setHeight(productDetail(product, "ebook_info.read_ebook_at_h5").flag() ? 123 : 69);
    setSelectionColor(Palette::clear);

    content().add(yuanbaoButton_).setBorder(1, Accent);
    // The stock title steps in only when there is no text and `selected` is "0"; otherwise the
    // offer's text is used as it is, even if empty.
    yuanbaoButton_->setTitle(offer.text_show.isEmpty() && offer.selected == "0" ? "礼券兑换" : offer.text_show);
    yuanbaoButton_->setTitleColor(Accent);
    yuanbaoButton_->setTitleColor(Palette::white, ui::Disabled);
    yuanbaoButton_->setBackgroundImage(ui::Image::solid(Palette::grey(208)), ui::Disabled);
    // Without stock the button shows the grey ground and white title set above for the disabled
    // state. No tap action is attached here; yuanbaoButton() hands the button out.
    yuanbaoButton_->setEnabled(integerOf(product.productInfoNew->stockInfo->stock_status) != 0);
}
