#include "features/messages/favourable_vc.h"

#include "base/text.h"
#include "core/images/image_view.h"
#include "core/support/money.h"
#include "kit/tables/plain_table.h"
#include "kit/view_parts.h"
#include "services/messages/message_center.h"
#include "shell/links/router.h"

namespace {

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
        unreadMark_->setFit(ui::ImageView::Whole);
    }

    void show(const VLDiscount &discount)
    {
        const QString end = dateText(dateFrom(discount.vaildDate, "yyyy-MM-dd HH:mm:ss"), "yyyy年MM月dd日   HH:mm");
        productImageView_->setImage({});
        productImageView_->setImageURL(discount.imgUrl);
        nameLbl_->setText(discount.productName);
        priceLbl_->setText("收藏时价格：" + moneyText(Money::fromYuan(discount.addedPrice), Yuan::Spaced));
        favInfoLbl_->setText(newsOf(discount));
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

Ref<ui::View> makeNoDiscountsView(QRectF host)
{
    const auto view = make<ui::View>(QRectF(0, host.height() / 2 - 65, host.width(), 90));
    view->setResizing(ui::FlexibleTop | ui::FlexibleBottom);
    view->setInteractive(false);
    view->setHidden(true);
    view->add(make<ui::ImageView>(QRectF((host.width() - 60) / 2, 0, 60, 44), "youhui"));
    addLabel(*view, { 0, 54, host.width(), 14 }, "暂无优惠信息", 14, Palette::mid, Qt::AlignHCenter);
    addLabel(*view, { 0, 78, host.width(), 12 }, "您收藏的商品参加促销或降价时会显示在这里", 12, Palette::mid,
        Qt::AlignHCenter);
    return view;
}

}

FavourableVC::FavourableVC()
{
    setTitle("我的优惠");
}

void FavourableVC::viewDidLoad()
{
    fillWithTable(*this, tableView_, this);
    tableView_->setBackground(Palette::page);
    tableView_->setSeparatorColor(Palette::rowLine);
    emptyDataView_ = &view().add(makeNoDiscountsView(view().bounds()));

    loader_.setUp({ .refreshing = Waiting::spinner(),
        .failure = FailureCover::panel(),
        .toast = LoaderOptions::Toast::Always,
        .login = LoaderOptions::Login::Needed });
    loader_.loadMoreAtEndOf(*tableView_, 0);
    customerWatch_.start(*this, loader_, { this, &FavourableVC::clearRows });
}

void FavourableVC::viewWillAppear()
{
    setBarHidden(false, ui::Animated::Yes);
    loader_.refresh();
}

void FavourableVC::clearRows()
{
    favourablelist_.clear();
    emptyDataView_->setHidden(true);
    tableView_->setFooterView(make<ui::View>());
    tableView_->reload();
}

void FavourableVC::requestPage(int page)
{
    messageService_.getMessageDiscountForPage(page, 10, loader_.expect(this, &FavourableVC::showPage));
}

void FavourableVC::showPage(const VLDiscountInfo &reply)
{
    favourablelist_ = loader_.isFirstPage() ? reply.discountList : favourablelist_ + reply.discountList;
    loader_.setPageCount(reply.pageCount);
    emptyDataView_->setHidden(!favourablelist_.isEmpty());
    tableView_->setFooterView(loader_.hasMore() ? loader_.moreFooter(FavourableCell::Height) : make<ui::View>());
    tableView_->reload();
}

double FavourableVC::heightForRow(ui::TableView &, ui::IndexPath)
{
    return FavourableCell::Height;
}

Ref<ui::TableCell> FavourableVC::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<FavourableCell>("favourableCell");
    cell->show(*elementAt(favourablelist_, path.row));
    return cell;
}

void FavourableVC::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    const auto discount = elementAt(favourablelist_, path.row);
    VLUIUtils::actionForLinkURL("product://pid=" + discount->relationID, {}, LogPage::None);
    if (discount->isRead == "0")
        VLMessageCenter::readMessage(discount->msgTypeID, discount->msgID, discount->relationID);
}
