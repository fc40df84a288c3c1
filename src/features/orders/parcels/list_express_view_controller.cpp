/*
 * Shows one parcel: a header with order, status, carrier and page dots, then its events from
 * newest to oldest, a footer if a task was rewarded, and a strip of products. updateView starts
 * the loader, which calls requestEvents, and OrderExpressDidload fills the screen from the reply.
 * What a load builds below the header goes into events_, so that the next one can clear it in one
 * step. The scroll view's content size must be set after events_ has its final height.
 */
#include "features/orders/parcels/list_express_view_controller.h"

#include "cms/recommendations/guess_you_like_view.h"
#include "core/logs/user_operate_log.h"
#include "features/orders/order_style.h"
#include "features/orders/parcels/expr_order_list_view.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/toast.h"
#include "kit/view_parts.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"
#include "ui/controls/button.h"
#include "ui/controls/page_dots.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/image_view.h"

using namespace OrderStyle;

// The loader is told of this code as an empty result, and OrderExpressDidload answers it with a
// notice in place of events.
static constexpr int NoTracking = 92;
static constexpr double HeaderHeight = 80;
static constexpr auto CarrierCaption = "配送公司：";

ListExpressViewController::ListExpressViewController(const QString &orderID, const QString &orderStatus, Place place)
    : orderID_(orderID)
    , orderStatus_(orderStatus)
    , place_(place)
    , sendCompany_(make<ui::Label>(QRectF(Margin, 33, 180, 35), CarrierCaption, 12, Palette::dark))
    , tellabel_(make<ui::Label>(QRectF(195, 33, 110, 35), "", 12, Palette::dark))
{
}

void ListExpressViewController::viewDidLoad()
{
    view().setBackground(Palette::white);
    view().add(bgscrollview_).setFrame(view().bounds());
    bgscrollview_->setResizing(ui::FlexibleHeight);
    bgscrollview_->setAlwaysBounces(Qt::Vertical);
    bgscrollview_->setIndicators(false);
    bgscrollview_->add(events_);
    addHeader();
    // clearEvents also runs after a failure, so that the events of an earlier load don't remain
    // behind the failure panel.
    loader_.setUp({ .waiting = Waiting::none(),
        .failure = FailureCover::panel({ 0, 50, Width, UIFactory::screenHeight() - 128 }),
        .emptyCodes = { NoTracking },
        .didFail = { this, &ListExpressViewController::clearEvents } });
}

void ListExpressViewController::addHeader()
{
    ui::View &host = *bgscrollview_;
    addLabel(host, { Margin, 15, 180, 18 }, "订单号：" + orderID_, 13);
    addLabel(host, { 210, 15, 95, 18 }, orderStatus_, 13, Palette::ink, Qt::AlignRight);
    host.add(sendCompany_).setLines(0);
    host.add(tellabel_).setLines(0);
    tellabel_->setAlignment(Qt::AlignRight);

    ui::PageDots &dots = host.add(make<ui::PageDots>(QRectF(0, 68, Width, 5)));
    dots.setInteractive(false);
    dots.setColors(Palette::mid, Palette::teal);
    // The count goes in before the current page, which is an index from 0 within it.
    dots.setCount(place_.pageCount);
    dots.setCurrent(place_.page);
    addBox(host, { 0, HeaderHeight - 1, Width, 1 }, Palette::line);
}

void ListExpressViewController::updateView()
{
    // The tracking screen calls this whenever scrolling ends on the page, perhaps while a request
    // is still under way. The check keeps that from starting a second one.
    if (!loader_.isLoading())
        loader_.load();
}

void ListExpressViewController::requestEvents()
{
    expressService_.GetOrderExpress(orderID_, loader_.expect(this, &ListExpressViewController::OrderExpressDidload));
}

void ListExpressViewController::clearEvents()
{
    // The empty view lies on the screen's own view, not in events_, so removing the subviews below
    // would leave it standing.
    VLEmptyView::closeFromView(view());
    events_->removeSubviews();
    // With no height, events_ ends at the header's lower edge. If no events follow, the content
    // size therefore comes to just the header's 80.
    events_->setFrame({ 0, HeaderHeight, Width, 0 });
    bgscrollview_->setContentSize({ Width, HeaderHeight });
}

void ListExpressViewController::OrderExpressDidload(const VLExpressOrder &reply)
{
    clearEvents();
    if (reply.errorCode == NoTracking) {
        VLToast::showToast(reply.getErrorMsg());
        VLEmptyView::showFromView(view(), "wlcx_icon02", "暂无物流信息");
    } else {
        showCarrier(reply.order_info);
        showEvents(reply.list, reply.dictOriginalData["task_result"]);
    }
    bgscrollview_->setContentSize({ Width, events_->frame().bottom() });
}

void ListExpressViewController::showCarrier(const Value &orderInfo)
{
    // A reply without a name or a number leaves that label as it was. clearEvents doesn't reset
    // the two either, since they belong to the header.
    if (const Value name = orderInfo["SendCompany"])
        sendCompany_->setText(CarrierCaption + name.text());
    if (const Value phone = orderInfo["SendCompanyTel"])
        tellabel_->setText(phone.text());
}

void ListExpressViewController::showEvents(const Records<VLExpressDetail> &oldestFirst, const Value &doneTask)
{
    double y = 0;
    // The rows are built from the end of the list. Of three events, index 2 comes first as the
    // newest and index 0 last as the oldest; a single event is both. An empty list gives -1, and
    // the loop doesn't run.
    const qsizetype newest = oldestFirst.size() - 1;
    for (qsizetype index = newest; index >= 0; --index) {
        const ExprOrderListView::Place place { .isNewest = index == newest, .isOldest = index == 0 };
        ui::View &row = events_->add(make<ExprOrderListView>(*oldestFirst[index], place));
        row.setY(y);
        // A row knows its height once it is constructed, so the next one can be placed directly
        // below it.
        y += row.height();
    }

    if (!doneTask.entries().empty())
        y = buildYuanbaoTaskFooter(y, doneTask);

    // The strip is added even when there are no events. If the rows end at 200, it starts at 205,
    // and events_ reaches 10 beyond its end.
    const QRectF strip(0, y + 5, Width, VLGuessYouLikeView::Height);
    events_->add(make<VLGuessYouLikeView>(strip, LogPage::ParcelStrip)).setBackground(Palette::white);
    UserOperateLog::addUserOperate(LogPage::ParcelStrip, LogEvent::ParcelStripShown);
    events_->setHeight(strip.bottom() + 10);
}

// Following the parcel has earned yuanbao. Gives the footer's lower edge.
double ListExpressViewController::buildYuanbaoTaskFooter(double y, const Value &task)
{
    ui::View &footer = events_->add(make<ui::View>(QRectF(0, y, Width, 70)));
    footer.setBackground(Palette::page);
    ui::Button &button = footer.add(make<ui::Button>(QRectF(10, 15, 300, 40)));
    button.setBackground(Palette::white);
    button.setBorder(1, Palette::line);
    button.add(make<ui::ImageView>(QRectF(), "arrow")).setPosition({ 280, 20 });

    ui::StyledText invitation(task["errorMsg"].text() + "去福利社看看吧");
    const QString reward = task["task_reward"].text();
    // The reward is colored only where it occurs in the sentence. If it doesn't occur, indexOf
    // gives -1 and the text keeps one color.
    if (const qsizetype at = invitation.text().indexOf(reward); at >= 0)
        invitation.setColor(Palette::orange, at, reward.size());
    addLabel(button, { 10, 0, 260, 40 }, {}, 14).setText(invitation);

    const auto openClub = [&footer] {
        // A tap takes the footer away before the club opens. It comes back only if a later load
        // brings a task again.
        footer.removeFromSuperview();
        VLUIUtils::selectedTab()->push(screens().welfareClub());
    };
    button.on(ui::Tapped, { &footer, openClub });
    return footer.frame().bottom();
}
