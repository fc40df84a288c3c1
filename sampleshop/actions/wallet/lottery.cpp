/*
 * Answers the shop's lottery calls: links to the partner's pages, whether the claimant is still
 * unknown, placing a ticket, and reading tickets back singly or by page. The handlers share the
 * customer's state in World: submitOrder stores a claimant and puts tickets at the front of the
 * customer's list, and both reading handlers pass those through ticketShape. The table at the end
 * binds action names to the handlers and declares their parameters.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/json.h"
#include "sampleshop/settings.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/state/wallet/tickets.h"
#include "sampleshop/state/world.h"

// Lottery tickets. The bet is chosen on the partner's pages; only the tickets that the shop opens with are drawn.

namespace sampleshop {

static Json ticketShape(const Customer &customer, const Ticket &ticket)
{
    // Falls back to a default Claimant, so the three fields at the end can still be filled.
    const Claimant claimant = customer.claimant.value_or(Claimant());
    // A ticket has to name a game that findLotteryGame knows, because the result is dereferenced
    // at once.
    const LotteryGame &game = *findLotteryGame(ticket.game);
    // Semicolons part the lines: "a;b" goes out as a list of two, while a single line goes out as
    // plain text, not as a list of one.
    const QStringList lines = ticket.numbers.split(';');
    return {
        { "order_id", idText(ticket.id) },
        { "order_creation_date", dateTimeText(ticket.placed) },
        { "lottery_class_id", idText(ticket.game) },
        { "lottery_class_name", game.name },
        { "lottery_period", ticket.period },
        { "lottery_details", lines.size() > 1 ? listOf(lines, std::identity()) : Json(ticket.numbers) },
        { "MultiNum", ticket.multiple },
        { "order_total", yuanText(ticket.price) },
        { "order_status_code", int(ticket.paid ? OrderState::Completed : OrderState::Unpaid) },
        { "order_status_name", ticket.paid ? "出票成功" : "等待到款" },
        { "lottery_open_status", drawStatusOf(ticket) },
        { "win_lottery_num", isDrawn(ticket) ? game.lastDraw : QString() },
        { "win_amount", yuanText(ticket.prize) },
        { "cust_name", claimant.name },
        { "id_card", claimant.idCard },
        { "win_mobile", claimant.phone },
    };
}

static Reply getPartnerPages(World &, const Call &call)
{
    const QString folder = outsideRoot(call.root()) + "/lottery/";
    const QString visitor = "?visitor=" + lotteryVisitorOf(call.udid());
    return Reply::ok({ { "lottery_partner", folder + "home.html" + visitor },
        { "lottery_partner_order_list", folder + "orders.html" + visitor }, { "lottery_html5", folder + "bet.html" } });
}

// The claimant doubles as the mark of an earlier order: once submitOrder has saved one, the answer
// turns from 1 to 0.
static Reply getUserStatus(World &world, const Call &call)
{
    return Reply::ok({ { "is_new_lottery_buyer", int(!world.customer(call).claimant) } });
}

// The ticket and the claimant are both checked before either is stored, so a refused order leaves
// nothing in the customer's list.
static Reply submitOrder(World &world, const Call &call)
{
    Customer &customer = world.customer(call);
    const std::optional<Ticket> ticket = ticketFor(world, call);
    if (!ticket)
        return Reply::refuse("投注信息有误，请重新选号");
    // Asked for while no claimant is stored. Later calls skip this block and whatever name, card
    // or phone they send is ignored, so the table can list these parameters as optional.
    if (!customer.claimant) {
        const Claimant claimant { call.text("cust_name"), call.text("id_card"), call.text("win_tel") };
        const bool hasIdCard = claimant.idCard.size() == 15 || claimant.idCard.size() == 18;
        if (claimant.name.isEmpty() || !hasIdCard || !isMobileNumber(claimant.phone))
            return Reply::refuse("请填写领奖人的姓名、身份证号和手机号码");
        customer.claimant = claimant;
    }
    // Newest first, which is also the order that listOrders pages through.
    customer.tickets.prepend(*ticket);
    return Reply::ok({ { "order_id", idText(ticket->id) } });
}

// Searches the calling customer's tickets alone, so another customer's order id gets the same
// refusal as an unknown one.
static Reply getOrderDetail(World &world, const Call &call)
{
    const Customer &customer = world.customer(call);
    const auto ticket = std::ranges::find(customer.tickets, call.id("order_id"), &Ticket::id);
    if (ticket == customer.tickets.end())
        return Reply::refuse("该订单不存在");
    return Reply::ok({ { "order_detail", ticketShape(customer, *ticket) } });
}

// Paging comes before shaping, so tickets outside the requested page are not formatted.
static Reply listOrders(World &world, const Call &call)
{
    const Customer &customer = world.customer(call);
    const Paging paging(customer.tickets.size(), call.number("page"), call.number("pagesize"));
    const auto shape = [&](const Ticket &ticket) { return ticketShape(customer, ticket); };
    return Reply::ok({ { "pageinfo", paging.shapeB() }, { "order_list", listOf(paging.of(customer.tickets), shape) } });
}

static const Area lottery {
    { "lottery_redirect_to_html5", Method::Get, {}, Login::Optional, getPartnerPages },
    { "lottery_get_user_status", Method::Get, {}, Login::Needed, getUserStatus },
    { "lottery_submit_order", Method::Get,
        { required("user_new", Kind::Flag), optional("cust_name"), optional("id_card"), optional("win_tel"),
            required("lotid", Kind::Id), optional("MultiNum", Kind::Number), optional("LotteryNo"),
            optional("WagerStore"), optional("clisolutionMoney"), optional("playid"), optional("hid*"),
            optional("email"), optional("cust_credit_used"), optional("sign"), optional("showmessage") },
        Login::Needed, submitOrder },
    { "lottery_get_order_detail", Method::Get, { required("order_id", Kind::Id) }, Login::Needed, getOrderDetail },
    { "lottery_get_order_list", Method::Get, { optional("page", Kind::Number), optional("pagesize", Kind::Number) },
        Login::Needed, listOrders },
};

}
