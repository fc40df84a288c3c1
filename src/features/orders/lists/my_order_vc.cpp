/*
 * Puts three tables side by side in a paging scroll view under a segmented control. Goods and
 * top-ups are fetched page by page: a loader calls a request method, the reply is added to the
 * rows, the end is worked out, and showPage brings the table up to date. The lottery table has
 * fixed rows and asks no server. This object feeds the last two tables and tells them apart by
 * isLottery, while normalOrders_ feeds the first.
 */
#include "features/orders/lists/my_order_vc.h"

#include "features/orders/lists/order_cells.h"
#include "features/orders/lists/other_cells.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "kit/tab_bar_flag.h"
#include "shell/links/router.h"
#include "shell/screens.h"

namespace {

constexpr int PageSize = 10;
constexpr int NoOrders = -601;

constexpr struct {
    const char *title;
    const char *link;
} LotteryRows[] = { { "查看彩票订单", "lottery://actionid=1" }, { "购买彩票", "lottery://actionid=2" } };

void setUpList(Loader &loader, ui::TableView &table, const QList<int> &emptyCodes = {})
{
    loader.setUp(table, { .emptyCodes = emptyCodes, .login = LoaderOptions::Login::Needed });
    loader.loadMoreAtEndOf(table);
}

// Leaves the rows to the caller, who has to empty them too, or old orders would stay until the
// reply comes.
void reloadList(Loader &loader, ui::TableView &table)
{
    loader.load();
    VLEmptyView::closeFromView(table);
    table.setFooterView(nullptr);
}

// What surrounds the rows once a page has come.
void showPage(ui::TableView &table, Loader &loader, bool isEmpty, const QString &emptyText)
{
    // A new first page replaces the rows; later pages add to them, so the place is kept.
    if (loader.isFirstPage())
        table.setContentOffset({});
    table.setFooterView(loader.moreFooter(50));
    if (isEmpty)
        VLEmptyView::showFromView(table, "spvl_icon", emptyText);
    else
        VLEmptyView::closeFromView(table);
}

}

VLMyOrderVC::VLMyOrderVC(Page first)
    : firstPage_(first)
    , actions_(make<OrderActions>(*this, LogPage::MyOrders, Action<>(this, &VLMyOrderVC::reloadData),
          Action<>(this, [this] { normalLoader_.refresh(Waiting::spinner()); })))
    , normalOrders_(make<OrderList>(actions_,
          OrderList::HeaderRows { PayableHeaderCell::Height, std::bind_front(&VLMyOrderVC::headerCell, this) }))
    , segmentedControl_(make<VLSegmentedControl>(QStringList { "商品订单", "手机充值订单", "彩票订单" }))
{
    setHidesTabBarWhenViewWillAppear(*this);
}

void VLMyOrderVC::viewDidLoad()
{
    VLToast::showToast("刚提交的订单可能无法马上显示，请稍后再来", 3);
    setTitle("我的订单");

    view().add(scrollView_).setFrame(view().bounds().adjusted(0, segmentedControl_->height(), 0, 0));
    scrollView_->setResizing(ui::FlexibleHeight);
    scrollView_->setBackground(Palette::page);
    scrollView_->setPaging(true);
    scrollView_->setIndicators(false);
    scrollView_->setDelegate(this);
    view().add(segmentedControl_).on(ui::Changed, { this, &VLMyOrderVC::segmentedChange });

    // The order of the tables has to match the segment titles and Page, since an index times the
    // width gives the offset. At a width of 320 they stand at 0, 320 and 640, and the content is
    // 960 wide.
    double x = 0;
    for (const auto &table : { normalOrders_->table(), chargeTableView_, lotteryTableView_ }) {
        scrollView_->add(table).setFrame(scrollView_->bounds().translated(x, 0));
        x += table->width();
    }
    scrollView_->setContentSize({ x, 0 });
    normalOrders_->table()->setHeaderView(make<ui::View>(QRectF(0, 0, view().width(), 10)));
    chargeTableView_->setDataSource(this);
    lotteryTableView_->setDataSource(this);

    // The loaders must be set up before reloadData uses them.
    setUpList(normalLoader_, *normalOrders_->table(), { NoOrders });
    segmentedControl_->setSelectedSegmentIndex(int(firstPage_));
    scrollView_->setContentOffset({ int(firstPage_) * scrollView_->width(), 0 });

    setUpList(chargeLoader_, *chargeTableView_);
    reloadData();
}

// The lottery rows are fixed, so that table is left out. chargeOrders_ is cleared before its table
// reloads, because numberOfRows counts it.
void VLMyOrderVC::reloadData()
{
    reloadList(normalLoader_, *normalOrders_->table());
    normalOrders_->setGroups({});
    reloadList(chargeLoader_, *chargeTableView_);
    chargeOrders_.clear();
    chargeTableView_->reload();
}

void VLMyOrderVC::requestNormalPage(int page)
{
    normalListService_.listOrderForIPhonePage(
        page, PageSize, normalLoader_.expect(this, &VLMyOrderVC::normalListDidLoad));
}

// The first page replaces the groups, later ones are appended. With a count of 23 and 10 per page,
// 10 and 20 leave more to fetch and 23 ends it; an empty reply ends it too, even if the count was
// not reached. setAllLoaded comes before showPage, which takes the footer from the loader.
void VLMyOrderVC::normalListDidLoad(const VLNormalOrderInfos &reply)
{
    const auto groups = normalLoader_.isFirstPage() ? reply.orderList : normalOrders_->groups() + reply.orderList;
    normalLoader_.setAllLoaded(reply.orderList.isEmpty() || groups.size() >= integerOf(reply.record_count));
    normalOrders_->setGroups(groups);
    showPage(*normalOrders_->table(), normalLoader_, groups.isEmpty(), "您还没有订单记录");
}

Ref<ui::TableCell> VLMyOrderVC::headerCell(ui::TableView &table, const VLNormalOrderItem &header)
{
    const auto pay = [this](const VLNormalOrderItem &order) { actions_->pay({ order.order_id, order.total_payable }); };
    const auto cell = table.reuse<PayableHeaderCell>("normalMainOrder", [&](PayableHeaderCell &cell) {
        cell.onPay({ this, pay });
    });
    cell->setViewWith(header);
    return cell;
}

void VLMyOrderVC::requestChargePage(int page)
{
    chargeListService_.getChargeOrderListAtPage(
        page, PageSize, chargeLoader_.expect(this, &VLMyOrderVC::chargeOrderListDidLoad));
}

// Same paging as for goods, but the rows live here, so the table is reloaded by hand before
// showPage.
void VLMyOrderVC::chargeOrderListDidLoad(const VLChargeOrderList &reply)
{

    chargeOrders_ = chargeLoader_.isFirstPage() ? reply.orderList : chargeOrders_ + reply.orderList;
    chargeLoader_.setAllLoaded(reply.orderList.isEmpty() || chargeOrders_.size() >= integerOf(reply.orders_count));
    chargeTableView_->reload();
    showPage(*chargeTableView_, chargeLoader_, chargeOrders_.isEmpty(), "暂无充值记录\n手机充话费，方便快捷");
}

Ref<ui::TableCell> VLMyOrderVC::chargeCell(int row)
{
    const auto pay = [this](const VLChargeOrder &order) {
        actions_->pay({ order.order_id, order.payable_amount }, PayOrderType::TopUp);
    };
    const auto again = [this](const VLChargeOrder &order) { push(screens().topUpAgain(order.order_recharge_mobile)); };
    const auto cell = chargeTableView_->reuse<VLMyOrderChargeCell>("chargeCell", [&](VLMyOrderChargeCell &cell) {
        cell.onButtons({ this, pay }, { this, again });
    });
    cell->setViewWith(*elementAt(chargeOrders_, row));
    return cell;
}

int VLMyOrderVC::numberOfRows(ui::TableView &table, int)
{
    return isLottery(table) ? std::ssize(LotteryRows) : chargeOrders_.size();
}

double VLMyOrderVC::heightForRow(ui::TableView &table, ui::IndexPath path)
{
    if (isLottery(table))
        return VLMyOrderLotteryCell::Height;
    return VLMyOrderChargeCell::heightFor(*elementAt(chargeOrders_, path.row));
}

Ref<ui::TableCell> VLMyOrderVC::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    if (isLottery(table))
        return make<VLMyOrderLotteryCell>(LotteryRows[path.row].title);
    return chargeCell(path.row);
}

// Top-up rows open nothing and just lose their selection; their buttons do the work.
void VLMyOrderVC::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    if (isLottery(table))
        VLUIUtils::actionForLinkURL(LotteryRows[path.row].link, {}, LogPage::MyOrders);
}

// Moves the pager with animation; didScroll takes the indicator along on the way.
void VLMyOrderVC::segmentedChange()
{
    const double x = segmentedControl_->selectedSegmentIndex() * scrollView_->width();
    scrollView_->setContentOffset({ x, 0 }, ui::Animated::Yes);
}

// Divides the offset by the number of segments: at a width of 320, an offset of 320 gives 320 / 3,
// about 107, the left edge of the second of three segments.
void VLMyOrderVC::didScroll(ui::ScrollView &pager)
{
    segmentedControl_->setSelectIndicatorPosition(
        { pager.contentOffset().x() / segmentedControl_->segmetCount(), segmentedControl_->height() - 2 });
}

// Picks the nearest page once the pager has come to rest: 319.5 / 320 still rounds to 1.
void VLMyOrderVC::didEndDecelerating(ui::ScrollView &pager)
{
    segmentedControl_->setSelectedSegmentIndex(qRound(pager.contentOffset().x() / pager.width()));
}
