/*
 * Shows parcels as pages side by side in a scroll view. For a single order the page is made in the
 * constructor and shown at once; otherwise the loader fetches the list and dataDidLoad makes a
 * page for each parcel. A page asks for its own events only when it is told to: the first one by
 * showPages, the others when scrolling comes to rest on them. If there is no parcel, a notice
 * replaces the whole content.
 */
#include "features/orders/parcels/g_exp_detail_view_controller.h"

#include "features/orders/order_style.h"
#include "kit/tab_bar_flag.h"
#include "ui/views/image_view.h"

using namespace OrderStyle;
using Place = ListExpressViewController::Place;

static constexpr double StripeHeight = 4;

GExpDetailViewController::GExpDetailViewController()
{
    setHidesTabBarWhenViewWillAppear(*this);
}

GExpDetailViewController::GExpDetailViewController(const QString &orderID, const QString &orderStatus)
    : GExpDetailViewController()
{
    // The default place has a page count of 0, so this lone page gets no dots.
    pages_.append(make<ListExpressViewController>(orderID, orderStatus, Place()));
}

void GExpDetailViewController::viewDidLoad()
{
    setTitle("物流查询");
    view().setBackground(Palette::page);
    view().add(make<ui::ImageView>(QRectF(0, 0, Width, StripeHeight), "jie-bg"));
    view().add(rootScrollview_).setFrame(view().bounds().adjusted(0, StripeHeight, 0, 0));
    rootScrollview_->setResizing(ui::FlexibleHeight);
    rootScrollview_->setPaging(true);
    rootScrollview_->setIndicators(false);
    rootScrollview_->setDelegate(this);
    const auto cover
        = [this](ui::View &, const VLModel &failure, Action<> retry) { return showFailure(failure, retry); };
    loader_.setUp({ .failure = { .show = cover, .waitsItself = true } });
    // Only the constructor for a single order has filled the pages by now, and then there is no
    // list to ask for.
    if (pages_.isEmpty())
        loader_.load();
    else
        showPages();
}

void GExpDetailViewController::update()
{
    detailService_.getExpressList(loader_.expect(this, &GExpDetailViewController::dataDidLoad));
}

// The shop refuses the list when it knows of no parcel.
Action<> GExpDetailViewController::showFailure(const VLModel &failure, Action<> retry)
{
    // A failure without reply data, or one that asks for a login, gets the usual cover with its
    // retry. Other failures came with an answer from the shop and are shown as having no parcels.
    if (!failure.dictOriginalData || failure.errorCode == ErrorCode::LoginNeeded)
        return FailureCover::picture().show(view(), failure, retry);
    addemptyView();
    return {};
}

void GExpDetailViewController::dataDidLoad(const ExpressList &reply)
{
    if (integerOf(reply.express_num) == 0 || reply.orderList.isEmpty())
        return addemptyView();

    for (const auto &parcel : reply.orderList) {
        // The size is read before the page is appended, so it is the page's index: three parcels
        // get 0, 1 and 2, each with a count of 3.
        const Place place { int(pages_.size()), int(reply.orderList.size()) };
        pages_.append(make<ListExpressViewController>(parcel->orderid, parcel->status, place));
    }
    showPages();
}

void GExpDetailViewController::showPages()
{
    QRectF frame = rootScrollview_->bounds();
    for (const auto &page : std::as_const(pages_)) {
        page->view().setFrame(frame);
        page->view().setResizing(ui::FlexibleHeight);
        rootScrollview_->add(*page);
        frame.translate(Width, 0);
    }
    // After the loop the frame stands just past the last page, so its left edge is the total
    // width: 960 for three pages.
    rootScrollview_->setContentSize({ frame.left(), 0 });
    pages_.first()->updateView();
}

void GExpDetailViewController::addemptyView()
{
    // This takes away the stripe and the scroll view as well, so the notice stands alone.
    view().removeSubviews();
    view().add(make<ui::ImageView>(QRectF((Width - 90) / 2, 105, 90, 75), "wlcx_icon02"));
    addLabel(view(), { 0, 180, Width, 30 }, "暂时未查到物流信息", 17, Palette::dark, Qt::AlignHCenter);
    addLabel(view(), { 0, 214, Width, 20 }, "已发货订单才能查到物流信息", 13, Palette::mid, Qt::AlignHCenter);
    addLabel(view(), { 0, 234, Width, 20 }, "部分商家物流信息暂时无法查询", 13, Palette::mid, Qt::AlignHCenter);
}

void GExpDetailViewController::didEndDecelerating(ui::ScrollView &pager)
{
    // An offset of 640 at a width of 320 gives page 2. An index outside the list yields an empty
    // reference and is ignored. Coming back to a page loads it again.
    if (const auto page = pages_.value(qRound(pager.contentOffset().x() / pager.width())))
        page->updateView();
}
