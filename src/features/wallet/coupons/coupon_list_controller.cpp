/*
 * Lists the customer's coupons under two tabs that are filled from a single reply.
 * getGiftCertificateInfoReturn sorts both lists and calls showTab, which writes the count and
 * reloads the table; a change of tab goes through showTab too and sends no request. Rows, count
 * and selection all read shownCoupons, so they follow the selected tab together.
 */
#include "features/wallet/coupons/coupon_list_controller.h"

#include "base/notices.h"
#include "features/wallet/coupons/coupon_list_cell.h"
#include "features/wallet/coupons/couponlist_detailed_view_controller.h"
#include "features/wallet/coupons/cp_activate_view_controller.h"
#include "features/wallet/coupons/list_parts.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "kit/tables/plain_table.h"
#include "shell/app_notices.h"
#include "ui/screens/navigation_controller.h"

static constexpr double CouponHeadingsHeight = 35;

// First the usable ones, the most urgent on top; then the others, the most recent on top.
static Records<VLYBCouponItem> inOrderOfUse(Records<VLYBCouponItem> coupons)
{
    // With usable coupons ending on the 9th and the 5th, and spent ones on the 1st and the 3rd of
    // the same month, the order is 5, 9, 3, 1. Dates are compared as text, which is right only
    // while they are written year first and with fixed widths. Equal dates keep the server's
    // order.
    std::ranges::stable_sort(coupons, [](const auto &one, const auto &other) {
        if (one->isUsable() != other->isUsable())
            return one->isUsable();
        return one->isUsable() ? one->end_date < other->end_date : one->end_date > other->end_date;
    });
    return coupons;
}

CouponListController::CouponListController()
    : tabs_(make<CouponTabs>(
        std::array<QString, 2> { "Velora礼券", "店铺礼券" }, Palette::red, Action<>(this, [this] { showTab("店铺"); })))
    , emptyHint_(make<ui::Label>(QRectF(100, 100, 220, 30), "您暂时没有礼券", 17, Palette::soft))
{
    setTitle("购物礼券");
    const auto activate = [this] { push(make<CPActivateViewController>(CPActivateViewController::Type::Coupon)); };
    const auto button = ui::barButton("激活", { this, activate });
    button->setTitleColor(Palette::mid);
    navigationItem().setRight({ button });
}

CouponListController::~CouponListController() = default;

void CouponListController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWithTable(*this, table_, this);
    // Set after fillWithTable, to replace the full size: the top 80 belong to the tabs and to the
    // count line, which ends at 77.
    table_->setFrame(view().bounds().adjusted(0, 80, 0, 0));
    table_->setBackground(Palette::page);
    table_->setSeparatorColor(Palette::grey(230));
    table_->setSeparatorInset(0);
    view().add(tabs_);
    view().add(countLine_);
    view().add(emptyHint_);

    loader_.setUp({
        .failure = FailureCover::panel(),
        .toast = LoaderOptions::Toast::Always,
        .emptyCodes = { HoldsNoneCode },
        .didFail = { this, [this] { table_->setHidden(true); } },
    });
    loader_.load();
    observe(AppNotice::answerWasLost, { this, [this] { loader_.loadWhenSeen(); } });
}

// The hint may be untrue after an activation.
void CouponListController::viewWillAppear()
{
    emptyHint_->setHidden(true);
    // Keeps an empty table out of sight until a reply has filled it.
    table_->setHidden(!loader_.hasContent());
}

void CouponListController::getGiftCertificateInfo()
{
    service_.getMyCouponList(loader_.expect(this, &CouponListController::getGiftCertificateInfoReturn));
}

void CouponListController::getGiftCertificateInfoReturn(const VLYBCouponList &reply)
{
    // Having no coupons arrives as an error too. HoldsNoneCode is listed in emptyCodes, so that
    // reply comes here and shows the hint, while other failures go to didFail.
    const bool holdsNone = reply.hasError;
    table_->setHidden(holdsNone);
    emptyHint_->setHidden(!holdsNone);
    // Leaves before the lists and the count line are touched, so these keep what they held.
    if (holdsNone)
        return VLToast::showToast(reply.getErrorMsg());

    own_ = inOrderOfUse(reply.couponList);
    merchants_ = inOrderOfUse(reply.outsiderCouponList);
    showTab("商家");
}

// The argument is the word for merchants in the count line and is used only while their tab is
// selected; the other tab has its own name there.
void CouponListController::showTab(const QString &merchantsKind)
{
    // The tabs can be tapped before the first reply, when a count of zero would be untrue.
    if (!loader_.hasContent())
        return;
    // Counts the usable ones only, so the number can be lower than that of the rows: two usable
    // and three expired coupons give 2 above five rows.
    const auto usable = std::ranges::count_if(shownCoupons(), [](const auto &coupon) { return coupon->isUsable(); });
    ui::StyledText line("您共有");
    line.append(QString::number(usable), 14, CouponRed);
    line.append(QString("张%1礼券可用").arg(showsMerchants() ? merchantsKind : "Velora"), 14, Palette::ink);
    countLine_->setText(line);
    table_->reload();
}

bool CouponListController::showsMerchants() const
{
    return tabs_->selectedIndex() == 1;
}

Ref<ui::TableCell> CouponListController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<CouponListCell>("coupon");
    cell->setVLYBCouponItem(*elementAt(shownCoupons(), path.row));
    return cell;
}

double CouponListController::heightForHeader(ui::TableView &, int)
{
    return CouponHeadingsHeight;
}

Ref<ui::View> CouponListController::viewForHeader(ui::TableView &table, int)
{
    const double width = table.width();
    // At a width of 320 the headings start at 15, 105.6, 179.2 and 243.2, close to the columns of
    // CouponListCell. Those are fixed in its own file, so move both together.
    return couponHeadings({ 15, 0.33 * width, 0.56 * width, 0.76 * width }, 7, CouponHeadingsHeight);
}

void CouponListController::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    using Issuer = CouponlistDetailedViewController::Issuer;
    // The issuer is taken from the selected tab, not from the coupon.
    push(make<CouponlistDetailedViewController>(
        *elementAt(shownCoupons(), path.row), showsMerchants() ? Issuer::Merchant : Issuer::Velora));
}

QDateTime CouponListController::getMaxDateWithDate(const QDateTime &date)
{
    // Counted in local days: from any hour of the 28th in a month of 30 days, it gives the 3rd of
    // the next month at 23:59:59.
    return { date.toLocalTime().date().addDays(5), QTime(23, 59, 59) };
}
