/*
 * Fetches the customer's gift cards and shows them in a table under a line with their total value.
 * Each good reply is sorted into two lists, one per tab, and shownCards() picks the one that the
 * rows, the cells and the selection read. A change of tab therefore needs only a table reload, not
 * a request. The content, the notice that there are no cards and the loader's failure panel take
 * turns on the page, so each outcome has to put away the others.
 */
#include "features/wallet/coupons/gift_card_controller.h"

#include "core/support/money.h"
#include "features/wallet/coupons/coupon_list_cell.h"
#include "features/wallet/coupons/couponlist_detailed_view_controller.h"
#include "features/wallet/coupons/cp_activate_view_controller.h"
#include "features/wallet/coupons/list_parts.h"
#include "kit/overlays/empty_view.h"
#include "kit/view_parts.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/image_view.h"

static constexpr double CardHeadingsHeight = 40;

// By state. Those that can still be spent are ordered by their deadline, the others stay as they came.
static Records<VLYBCardGift> inOrderOfState(Records<VLYBCardGift> cards)
{
    // The position in this list is the rank, so a status missing from it gets 4 and goes last.
    // Pairs compare by rank first: a usable "可用" card with the deadline 2030-05-01 has the key (0,
    // 20300501) and precedes one of 2030-06-15. The other cards get 0 as their second part and
    // keep their order only because the sort is stable.
    static const QStringList States { "可用", "未激活", "冻结", "已用完" };
    std::ranges::stable_sort(cards, {}, [](const Shared<VLYBCardGift> &card) {
        const qsizetype rank = States.contains(card->status) ? States.indexOf(card->status) : States.size();
        const bool hasFuture = card->isUsable() || card->awaitsActivation();
        return std::pair(rank, hasFuture ? integerOf(QString(card->deadline).remove('-')) : 0);
    });
    return cards;
}

GiftCardController::GiftCardController()
    : tabs_(make<CouponTabs>(std::array<QString, 2> { "全部礼品卡", "未激活礼品卡" }, Palette::teal,
        Action<>(table_.get(), &ui::TableView::reload)))
{
    setTitle("我的礼品卡");
    const auto activate = [this] { push(make<CPActivateViewController>(CPActivateViewController::Type::GiftCard)); };
    const auto button = ui::barButton("激活", { this, activate });
    button->setFont(ui::bold(16));
    navigationItem().setRight({ button });
}

// Defined here because the header only forward-declares CouponTabs, which is complete once
// list_parts.h is included.
GiftCardController::~GiftCardController() = default;

void GiftCardController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), content_);
    content_->setHidden(true);
    content_->add(totalLine_);
    content_->add(make<ui::ImageView>(QRectF(0, 40, view().width(), 2), "NewCellTopSeparator"));
    content_->add(tabs_).setY(42);
    fillWith(*content_, table_);
    // Above the table lie the total line's 40, a separator of 2 and the tabs' 45.5, which end at
    // 87.5; the table begins at 92.
    table_->setFrame(view().bounds().adjusted(0, 92, 0, 0));
    table_->setBackground(Palette::page);
    table_->setSeparatorColor(Palette::rowLine);
    table_->setFooterView(make<ui::View>());
    table_->setDataSource(this);

    // The page loads again on each appearance, so the content or the empty notice of an earlier
    // reply may still be up when a load fails.
    const auto hideAll = [this] {
        content_->setHidden(true);
        VLEmptyView::closeFromView(view());
    };
    loader_.setUp({
        .failure = FailureCover::panel(),
        .toast = LoaderOptions::Toast::Always,
        .emptyCodes = { HoldsNoneCode },
        .login = LoaderOptions::Login::Needed,
        .didFail = { this, hideAll },
    });
}

void GiftCardController::getGiftCertificateInfo()
{
    service_.getMyVLMoney(loader_.expect(this, &GiftCardController::getGiftCardInfoReturn));
}

void GiftCardController::getGiftCardInfoReturn(const VLYBCardGiftList &reply)
{
    // An error that gets this far is taken to mean no cards. The two lists are left as they were,
    // out of sight until a good reply.
    const bool holdsNone = reply.hasError;
    content_->setHidden(holdsNone);
    if (holdsNone)
        return VLEmptyView::showFromView(view(), "giftcard", "您暂时没有礼品卡");
    VLEmptyView::closeFromView(view());

    const QString total = realOf(reply.sum_remain_value) == 0 ? "0" : reply.sum_remain_value;
    ui::StyledText line("您的礼品卡账户可用金额为");
    line.append(moneyText(total, Yuan::Wide), 14, GiftCardOrange);
    totalLine_->setText(line);

    all_ = inOrderOfState(reply.vlmoney_list);
    notActivated_ = inOrderOfState(reply.notActi_list);
    table_->reload();
}

const Records<VLYBCardGift> &GiftCardController::shownCards() const
{
    return tabs_->selectedIndex() == 0 ? all_ : notActivated_;
}

Ref<ui::TableCell> GiftCardController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<CouponListCell>("card");
    cell->setVLYBGiftCard(*elementAt(shownCards(), path.row));
    return cell;
}

double GiftCardController::heightForHeader(ui::TableView &, int)
{
    return CardHeadingsHeight;
}

Ref<ui::View> GiftCardController::viewForHeader(ui::TableView &, int)
{
    return couponHeadings({ 15, 104, 180, 240 }, 5, CardHeadingsHeight);
}

void GiftCardController::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    push(make<CouponlistDetailedViewController>(*elementAt(shownCards(), path.row)));
}
