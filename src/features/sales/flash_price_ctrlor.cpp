/*
 * Lists flash offers page by page and opens an offer's link on a tap. The loader asks for a page
 * through loadFlashList, and overLoadFlashList adds the reply to the table. Both a reply and a
 * failure end in showRows, which tells loader and table whether more can follow.
 */
#include "features/sales/flash_price_ctrlor.h"

#include "core/images/url_image_view.h"
#include "core/support/money.h"
#include "kit/overlays/empty_view.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"

namespace {

constexpr int FlashPageSize = 10;

class FlashPriceCell : public ui::TableCell {
public:
    static constexpr double Height = 110;

    FlashPriceCell()
    {
        setBackground(Palette::page);
        setSelectionColor(Palette::clear);
        content().add(imageView_);
        content().add(nameLabel_).setLines(0);
        content().add(priceLabel_);
        // The cell draws its own line along the bottom, as the table's separators are made clear.
        addBox(content(), { 0, Height - 1, 320, 1 }, Palette::line);
    }

    void setCellData(const Value &offer)
    {
        const QString price = offer["promo_price"].text();
        imageView_->startLoading(offer["product_show_img"].text());
        nameLabel_->setText(offer["product_show_title"].text());
        // Without a price the label is emptied, which also removes the price of a reused cell.
        priceLabel_->setText(price.isEmpty() ? QString() : moneyText(price, Yuan::Wide));
    }

private:
    const Ref<VLURLImageView> imageView_ = VLURLImageView::imageWithFrame({ 10, 10, 90, 90 });
    const Ref<ui::Label> nameLabel_ = make<ui::Label>(QRectF(110, 20, 200, 40), "", 14, Palette::ink);
    const Ref<ui::Label> priceLabel_ = make<ui::Label>(QRectF(110, 70, 200, 20), "", 14, Palette::red);
};

void openFlashOffer(const Value &offer)
{
    VLUIUtils::actionForLinkURL(offer["link_url"].text(), {}, LogPage::FlashPrice);
}

}

void FlashPriceCtrlor::viewDidLoad()
{
    setTitle("今日闪价");
    fillWith(view(), listTable_);
    listTable_->setDelegate(this);
    listTable_->tableView().setBackground(Palette::page);
    listTable_->tableView().setSeparatorColor(Palette::clear);
    // Pages count from 0. A failure is treated as the end of the list, so no further page is asked
    // for and the rows so far stay.
    loader_.setUp({ .failure = FailureCover::line(),
        .toast = LoaderOptions::Toast::Never,
        .firstPage = 0,
        .didFail = { this, [this] { showRows(true); } } });
    loader_.attach(*listTable_);
    loader_.load();
}

void FlashPriceCtrlor::loadFlashList(int page)
{
    flashService_.getFlashPriceList(QString::number(FlashPageSize), QString::number(page),
        loader_.expect(this, &FlashPriceCtrlor::overLoadFlashList));
}

void FlashPriceCtrlor::overLoadFlashList(const VLModel &reply)
{
    const QList<Value> offers = reply.dictOriginalData["product_list"].elements();
    // A first page replaces the rows; later pages are added below them.
    if (loader_.isFirstPage())
        listTable_->clearDatas();
    listTable_->appendDataArray<FlashPriceCell>(offers, Action<const Value &>::unowned(openFlashOffer));
    // Seven offers end the list, while ten may have more behind them. If the total is exactly 20,
    // a third, empty page ends it.
    showRows(offers.size() < FlashPageSize);
    if (listTable_->checkIfDatasClear())
        VLEmptyView::showFromView(*listTable_, {}, "暂无今日闪价");
}

void FlashPriceCtrlor::showRows(bool areAll)
{
    // Loader and table are set together, so that the table doesn't trigger a load that the loader
    // holds to be finished.
    loader_.setAllLoaded(areAll);
    listTable_->setLoadMoreStyle(areAll ? LoadMoreStyle::None : LoadMoreStyle::Automatic);
    listTable_->refreshTable();
}
