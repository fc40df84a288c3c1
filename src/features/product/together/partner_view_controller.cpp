/*
 * Shows one product with the offers that go with it, each with a box to tick, above a bar of
 * totals. viewDidLoad() builds the table and the bar, fills in the figures of the product alone
 * and starts the loader, which calls requestOffers() and passes the reply to
 * productsListDidLoad(). The ticks live in the shared selection and not in the cells, so
 * cellForRow() reads them again on each reload. A tap on a box goes to clickCheckButton(), which
 * changes the selection, adds up the prices, reloads the rows and lastly words the description
 * kept with the selection.
 */
#include "features/product/together/partner_view_controller.h"

#include "core/support/data.h"
#include "core/support/money.h"
#include "features/product/details/rated_product_cell.h"
#include "features/product/product_marks.h"
#include "kit/tables/plain_table.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "ui/controls/button.h"

namespace {

constexpr double TotalsBarHeight = 54;

QString partnerPrice(const QString &price)
{
    // A price that fails the check gives an empty text, so its label stays blank.
    return VLFunction::checkStringValid(price) ? moneyText(price, Yuan::Spaced) : QString();
}

// What has no list price has never cost more than now.
Money listPrice(const QString &originalPrice, const QString &salePrice)
{
    // With one product at 40, listed at 50, and another at 30 without a list price, the list total
    // is 80 and not 50.
    return Money::fromYuan(VLFunction::checkStringValid(originalPrice) ? originalPrice : salePrice);
}

RatedProductCell::Shown partnerLook(
    const QString &picture, const QString &name, const QString &price, const CommonStar &stars, const QString &reviews)
{
    // A count of "12" is shown as "(12)", while a null one leaves out the brackets too.
    return { picture, name, partnerPrice(price), shownFullStars(stars), flagOf(stars.has_half_star),
        reviews.isNull() ? QString() : '(' + reviews + ')' };
}

class SinglePartnerCell : public RatedProductCell {
public:
    SinglePartnerCell()
    {
        content().add(checkButton_).setImage("select_normal");
        checkButton_->setImage("select_select", ui::Selected);
        // Given for the pressed state as well, so that a ticked box keeps its tick under the
        // finger.
        checkButton_->setImage("select_select", ui::SelectedHighlighted);
    }

    void bindProduct(const buytoProductList &product, bool isTicked, Action<> tick)
    {
        bind(partnerLook(product.image_url, product.name, product.price, *product.stars, product.total_review_count));
        checkButton_->setSelected(isTicked);
        // Cells are reused for other offers. The handler of the last one has to go first, or a tap
        // could tick that offer too.
        checkButton_->off(ui::Tapped);
        checkButton_->on(ui::Tapped, { this, [tick] { tick(); } });
    }

private:
    const Ref<ui::Button> checkButton_ = make<ui::Button>(QRectF(268, 54, 52, 52));
};

}

PartnerViewController::PartnerViewController(const ProductV2 &productInfo, const Shared<PartnerSelection> &selection)
    : product_(productInfo.productInfoNew)
    , selection_(selection)
    , totalNumberLabel_(make<ui::Label>(QRectF(71, 8, 100, 18), "", 12, Palette::ink))
    , totalSalePriceLabel_(make<ui::Label>(QRectF(71, 28, 100, 18), "", 12, Palette::mid))
    , totalVeloraPriceLabel_(make<ui::Label>(QRectF(165, 24, 140, 24), "", ui::bold(18), Palette::red))
{
    setTitle("组合购买");
}

void PartnerViewController::viewDidLoad()
{
    fillWithTable(*this, table_, this);
    table_->setBackground(Palette::page);
    // Leaves room for the totals bar. addTotalsBar() takes this height as the bar's top edge, so
    // it has to be called afterwards.
    table_->setHeight(view().height() - TotalsBarHeight);
    table_->setHeaderView(makeHeader());
    addTotalsBar();

    // The product itself counts as one, so two ticks from an earlier visit give 3 here. Their
    // prices are known once the offers have come.
    totalNumberLabel_->setText(QString::number(selection_->partnerArray.size() + 1));
    totalSalePriceLabel_->setText(product_->original_price);
    totalVeloraPriceLabel_->setText(partnerPrice(product_->sale_price));
    // Starts under the header, so the product stays in sight when the offers fail to load. The
    // header must be in place by now.
    const QRectF belowProduct = table_->frame().adjusted(0, table_->headerView()->height(), 0, 0);
    loader_.setUp({ .failure = FailureCover::panel(belowProduct), .toast = LoaderOptions::Toast::Always });
    loader_.load();
}

void PartnerViewController::requestOffers()
{
    productService_.getList_buytogether(
        product_->product_id, loader_.expect(this, &PartnerViewController::productsListDidLoad));
}

Ref<ui::View> PartnerViewController::makeHeader()
{
    constexpr double HeadingHeight = 34;
    const auto header = make<ui::View>(QRectF(0, 0, view().width(), RatedProductCell::Height + HeadingHeight));
    // Takes no touches: the cell in it merely shows the product.
    header->setInteractive(false);
    auto &main = header->add(make<RatedProductCell>());
    main.setSize({ header->width(), RatedProductCell::Height });
    main.bind(partnerLook(product_->images.value(0), product_->product_name, product_->sale_price, *product_->stars,
        product_->total_review_count));
    UIFactory::addLine(*header, main.height());
    addBox(*header, { 10, main.height() + 10, 3, 14 }, Palette::red);
    addLabel(*header, { 18, main.height(), 200, HeadingHeight }, "搭配商品", ui::bold(15));
    UIFactory::addLine(*header, UIFactory::AtBottom);
    return header;
}

void PartnerViewController::addTotalsBar()
{
    ui::View &bar = addBox(view(), { 0, table_->height(), view().width(), TotalsBarHeight }, Palette::white);
    bar.setResizing(ui::FlexibleTop);
    UIFactory::addLine(bar, 0);
    addLabel(bar, { 15, 8, 56, 18 }, "商品件数", 12, Palette::dark);
    addLabel(bar, { 15, 28, 56, 18 }, "原价合计", 12, Palette::dark);
    addLabel(bar, { 205, 8, 100, 18 }, "组合总价", 12, Palette::dark, Qt::AlignRight);
    bar.add(totalNumberLabel_);
    bar.add(totalSalePriceLabel_);
    bar.add(totalVeloraPriceLabel_).setAlignment(Qt::AlignRight);
}

void PartnerViewController::productsListDidLoad(const buytogetherProduct &offers)
{
    productsList_ = offers.togetherList;
    // Ticks from an earlier visit can be priced now. Without ticks the figures set in
    // viewDidLoad() still hold.
    if (!selection_->partnerArray.isEmpty())
        showTotals();
    table_->reload();
}

void PartnerViewController::clickCheckButton(const QString &productId)
{
    PartnerSelection &selection = selection_.edit();
    // removeOne() tells whether the id was there, so one call serves to tick and to untick. From
    // A, B a tap on A leaves B, and another tap gives B, A.
    if (!selection.partnerArray.removeOne(productId))
        selection.partnerArray.append(productId);
    // Must come before the description below, which takes its number and price from these labels.
    showTotals();
    table_->reload();

    // Stays empty when the last tick has gone. One ticked offer gives "2件组合购买 总价 " and then the
    // total in red.
    selection.partnerDescriptionParams.clear();
    if (!selection.partnerArray.isEmpty()) {
        selection.partnerDescriptionParams = { { totalNumberLabel_->text() + "件组合购买 总价 ", Palette::ink, 14 },
            { totalVeloraPriceLabel_->text(), Qt::red, 14 } };
    }
}

void PartnerViewController::showTotals()
{
    // Both sums begin with the product itself. If it costs 40, listed at 50, and the ticked offer
    // costs 20 without a list price, they come to 70 and 60.
    Money listTotal = listPrice(product_->original_price, product_->sale_price);
    Money saleTotal = Money::fromYuan(product_->sale_price);
    // Goes through the offers and not the ticked ids, because the prices stand in the offers.
    for (const auto &offer : productsList_) {
        if (selection_->partnerArray.contains(offer->vl_id)) {
            listTotal += listPrice(offer->original_price, offer->price);
            saleTotal += Money::fromYuan(offer->price);
        }
    }
    totalNumberLabel_->setText(QString::number(selection_->partnerArray.size() + 1));
    totalSalePriceLabel_->setText(listTotal.yuan());
    totalVeloraPriceLabel_->setText(moneyText(saleTotal, Yuan::Spaced));
}

double PartnerViewController::heightForRow(ui::TableView &, ui::IndexPath)
{
    return RatedProductCell::Height;
}

Ref<ui::TableCell> PartnerViewController::cellForRow(ui::TableView &, ui::IndexPath path)
{
    const auto offer = elementAt(productsList_, path.row);
    const auto cell = table_->reuse<SinglePartnerCell>("SinglePartnerCell");
    // Bound to the offer and not to its row number.
    const auto tick = [this, offer] { clickCheckButton(offer->vl_id); };
    cell->bindProduct(*offer, selection_->partnerArray.contains(offer->vl_id), { this, tick });
    return cell;
}

void PartnerViewController::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    table_->deselectRow(path);
    // The row opens the offer's own page; ticking is left to the button in the cell.
    VLUIUtils::actionForLinkURL(
        "product://pid=" + elementAt(productsList_, path.row)->vl_id, product_->product_id, LogPage::Product);
}
