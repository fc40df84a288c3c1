/*
 * Lists news about the customer's wishes, page by page, and opens the product behind a row. Each
 * appearance of the screen refreshes the list through loader_, which calls requestPage(), and the
 * reply goes to showPage(), which hands the records to list_. FavourableCell turns one record into
 * texts. A tapped row goes to openDiscount(), which also reports unread news as read.
 */
#include "features/messages/favourable_vc.h"

#include "base/text.h"
#include "core/images/image_view.h"
#include "core/support/money.h"
#include "kit/view_parts.h"
#include "services/messages/message_center.h"
#include "shell/links/router.h"

namespace {

// Picks the red line of a cell by message type. For a price drop it shows the saving: 100 yuan
// when added and 80 now gives 20. Types other than 4 and 5 count as a promotion.
QString newsOf(const VLDiscount &discount)
{
    constexpr int BackInStock = 4;
    constexpr int PriceDrop = 5;
    switch (integerOf(discount.msgTypeID)) {
    case BackInStock:
        return "商品已到货";
    case PriceDrop:
        return "已优惠"
            + moneyText(Money::fromYuan(discount.addedPrice) - Money::fromYuan(discount.anewPrice), Yuan::Spaced);
    default:
        return "参加促销";
    }
}

class FavourableCell : public ui::TableCell {
public:
    static constexpr double Height = 96;

    FavourableCell()
    {
        setBackground(Palette::page);
        setAccessory(make<ui::ImageView>(QRectF(), "cart_arrow"));
        // The members below are initialised before this body runs, so the mark already exists
        // here.
        unreadMark_->setFit(ui::ImageView::Whole);
    }

    void show(const VLDiscount &discount)
    {
        const QString end = dateText(dateFrom(discount.vaildDate, "yyyy-MM-dd HH:mm:ss"), "yyyy年MM月dd日   HH:mm");
        // Takes away the picture of the record shown before, so that it does not stand beside the
        // new name while the new one loads.
        productImageView_->setImage({});
        productImageView_->setImageURL(discount.imgUrl);
        nameLbl_->setText(discount.productName);
        priceLbl_->setText("收藏时价格：" + moneyText(Money::fromYuan(discount.addedPrice), Yuan::Spaced));
        favInfoLbl_->setText(newsOf(discount));
        // Without a date the label stays blank, rather than showing the prefix alone.
        dateLbl_->setText(end.isEmpty() ? end : "有效期至 " + end);
        unreadMark_->setHidden(integerOf(discount.isRead) != 0);
    }

private:
    const Ref<VLImageView> productImageView_ = &content().add(make<VLImageView>(QRectF(10, 11, 74, 74)));
    const Ref<ui::Label> nameLbl_ = &addLabel(content(), { 94, 12, 195, 18 }, {}, 14);
    const Ref<ui::Label> priceLbl_ = &addLabel(content(), { 94, 31, 200, 18 }, {}, 14, Palette::dark);
    const Ref<ui::Label> favInfoLbl_ = &addLabel(content(), { 94, 50, 200, 18 }, {}, 14, Palette::red);
    const Ref<ui::Label> dateLbl_ = &addLabel(content(), { 94, 71, 200, 14 }, {}, 11, Palette::mid);
    const Ref<ui::ImageView> unreadMark_ = &add(make<ui::ImageView>(QRectF(291, 0, 25, 25), "new"));
};

// The record itself stays unchanged here. The mark can go once the list is fetched again, which
// viewWillAppear() asks for on the way back.
void openDiscount(const VLDiscount &discount)
{
    VLUIUtils::actionForLinkURL("product://pid=" + discount.relationID, {}, LogPage::None);
    if (discount.isRead == "0")
        VLMessageCenter::readMessage(discount.msgTypeID, discount.msgID, discount.relationID);
}

}

FavourableVC::FavourableVC()
{
    setTitle("我的优惠");
}

void FavourableVC::viewDidLoad()
{
    const EmptyNote note { "youhui", { 60, 44 }, "暂无优惠信息", "您收藏的商品参加促销或降价时会显示在这里" };
    // openDiscount is a free function, so there is no owner whose lifetime the action would have
    // to follow.
    list_->fill<FavourableCell>(*this, note, Action<const VLDiscount &>::unowned(openDiscount));
    list_->table().setBackground(Palette::page);
    list_->table().setSeparatorColor(Palette::rowLine);

    loader_.setUp({ .refreshing = Waiting::spinner(),
        .failure = FailureCover::panel(),
        .toast = LoaderOptions::Toast::Always,
        .login = LoaderOptions::Login::Needed });
    loader_.loadMoreAtEndOf(list_->table(), 0);
}

void FavourableVC::viewWillAppear()
{
    setBarHidden(false, ui::Animated::Yes);
    loader_.refresh();
}

void FavourableVC::requestPage(int page)
{
    messageService_.getMessageDiscountForPage(page, 10, loader_.expect(this, &FavourableVC::showPage));
}

// The loader learns the page count before it is asked for the footer that belongs under this page.
void FavourableVC::showPage(const VLDiscountInfo &reply)
{
    loader_.setPageCount(reply.pageCount);
    list_->showPage(reply.discountList, loader_.isFirstPage(), loader_.moreFooter(FavourableCell::Height));
}
