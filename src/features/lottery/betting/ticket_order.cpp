/*
 * Fetches one ticket for a screen and keeps track of how the fetch stands. update() starts the
 * loader, which calls requestDetail(); the reply goes to lotteryLoadData(), which stores it and
 * reports through the screen's action. The ticket and its lines outlive a new request and a
 * failure, while the state does not, so the texts stay on the screen and only the button comes and
 * goes.
 */
#include "features/lottery/betting/ticket_order.h"

#include "kit/controls/rounded_button.h"
#include "kit/view_parts.h"
#include "shell/screens.h"

TicketOrder::TicketOrder(ui::ViewController &screen, const QString &orderId, Action<> changed)
    : screen_(screen)
    , orderId_(orderId)
    , changed_(std::move(changed))
{
    loader_.setUp(LoaderOptions::unseen({ &screen_, [this] { setState(State::Failed); } }));
}

void TicketOrder::update()
{
    // Comes before the request, so that the screen drops the button at once and nobody pays on an
    // answer that may be out of date.
    setState(State::Asking);
    loader_.refresh();
}

void TicketOrder::setState(State state)
{
    // Set before the call, because the screen reads it back through isOwed() and hasButton() while
    // it redraws.
    state_ = state;
    changed_();
}

void TicketOrder::requestDetail()
{
    service_.getLotteryDetail(
        orderId_, loader_.expect<VLModel>({ &screen_, [this](const VLModel &reply) { lotteryLoadData(reply); } }));
}

void TicketOrder::lotteryLoadData(const VLModel &reply)
{
    const Value detail = reply.dictOriginalData["order_detail"];
    // A reply without an order number is treated as a failed one, and the ticket from an earlier
    // answer stays.
    if (detail["order_id"].text().isEmpty())
        return loader_.reject(reply);
    detail_ = recordFrom<VLLotteryOrderItem>(detail);
    const Value lines = detail["lottery_details"];
    // A list gives a line for each entry and a plain text gives one line. Anything else gives a
    // single empty line.
    betLines_ = lines.isList() ? textsFrom(lines) : QStringList { lines.isText() ? lines.text() : QString() };
    // Must come last: it redraws the screen, which reads the ticket and the lines just stored.
    setState(State::Known);
}

QString TicketOrder::periodText() const
{
    return detail_ ? QString("第%1期").arg(detail_->lottery_period) : QString();
}

QString TicketOrder::totalText() const
{
    return detail_ ? detail_->order_total + "元" : QString();
}

bool TicketOrder::isOwed() const
{
    // The state is tested first, since detail_ is sure to be filled only when it is Known.
    return state_ == State::Known && integerOf(detail_->order_status_code) == 0;
}

bool TicketOrder::hasButton() const
{
    return state_ == State::Failed || isOwed();
}

Ref<ui::View> TicketOrder::button(QRectF frame, double fontSize)
{
    // Call this only while hasButton() is true. Outside a failure it makes the pay button without
    // asking whether anything is owed.
    if (state_ == State::Failed) {
        const auto retry = roundedButton(frame, "加载失败，点击重试", { Palette::mid, Palette::dark, fontSize });
        retry->on(ui::Tapped, { &screen_, [this] { update(); } });
        return retry;
    }
    const auto button = roundedButton(frame, "立即支付", { Palette::red, Palette::wine, fontSize });
    button->on(ui::Tapped, { &screen_, [this] { selectPaypress(); } });
    return button;
}

void TicketOrder::selectPaypress()
{
    screen_.push(screens().ticketPayment({ detail_->order_id, detail_->order_total }));
}

void addTicketFacts(ui::View &host, QPointF firstValue, double fontSize, const QList<TicketFact> &facts)
{
    constexpr double LineHeight = 18;
    // Captions stay at 15 and values start at the given x. From a first y of 25, the third fact
    // lies at 61.
    for (double y = firstValue.y(); const TicketFact &fact : facts) {
        addLabel(host, { 15, y, 60, LineHeight }, fact.caption, fontSize, Palette::mid);
        addLabel(host, { firstValue.x(), y, 220, LineHeight }, fact.value, fontSize,
            fact.isRed ? Palette::red : Palette::ink);
        y += LineHeight;
    }
}

void addBottomLine(ui::View &row)
{
    // The flexible top and width keep the line at the bottom edge, and as wide as the row, when
    // the row is resized.
    addBox(row, { 0, row.height() - 1, row.width(), 1 }, Palette::line)
        .setResizing(ui::FlexibleTop | ui::FlexibleWidth);
}
