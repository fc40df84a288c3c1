/*
 * Runs the form that follows a cancelled order. The table holds a notice, the reasons fetched from
 * the service and a last row for the customer's own words, which are typed into a field in the
 * footer. selectedReason_ ties these together: taps, editing and the arrival of the reasons set it
 * through select(), and submit() reads it to decide which text to send. The whole table slides up
 * while the field is edited and back when editing ends.
 */
#include "features/orders/cancel_reason_controller.h"

#include "features/orders/order_style.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/image_view.h"

using namespace OrderStyle;

static constexpr double NoticeHeight = 50;
static constexpr double ReasonHeight = 45;
static constexpr int LongestReason = 200;
static constexpr double SecondsToLeave = 3;

static Ref<ui::TableCell> noticeCell()
{
    const auto cell = make<ui::TableCell>();
    cell->setBackground({ 255, 254, 224 });
    cell->setSelectionColor(Palette::clear);
    addLabel(cell->content(), { Margin, 10, InnerWidth, 16 }, "您的订单已取消！", 14);
    addLabel(cell->content(), { Margin, 30, InnerWidth, 14 }, "请赐予一个理由吧，您的满意是我们改进的动力", 12,
        Palette::mid);
    UIFactory::addLine(cell->content(), NoticeHeight);
    return cell;
}

static Ref<ui::TableCell> reasonCell(const QString &reason, bool isChosen)
{
    const auto cell = make<ui::TableCell>();
    cell->content().add(make<ui::ImageView>(QRectF(Margin, 13.5, 18, 18), isChosen ? "radio_select" : "radio_nomal"));
    addLabel(cell->content(), { 43, 13.5, 270, 18 }, reason, 12);
    return cell;
}

CancelReasonController::CancelReasonController(const QString &orderID)
    : orderID_(orderID)
{
    setHidesTabBarWhenViewWillAppear(*this);
}

void CancelReasonController::viewDidLoad()
{
    setTitle("取消订单");
    navigationItem().setRight({ ui::barButton("提交", { this, &CancelReasonController::submit }) });
    view().setBackground(Palette::white);
    view().add(mainTableView_).setFrame(view().bounds());
    mainTableView_->setResizing(ui::FlexibleHeight);
    mainTableView_->setSeparatorColor(Palette::clear);
    mainTableView_->setFooterView(makeFooter());
    mainTableView_->setDataSource(this);
    mainTableView_->setDelegate(this);
    submitting_.setUp({ .waiting = Waiting::none(),
        .isHarmlessTwice = true,
        .refused = Action<const VLModel &>::unowned([](const VLModel &) { VLToast::showToast("提交失败"); }) });
    service_.getCancelOrderReasons({ this, &CancelReasonController::reasonsDidLoad });
}

Ref<ui::View> CancelReasonController::makeFooter()
{
    const auto footer = make<ui::View>(QRectF(0, 0, Width, 150));
    footer->add(reasonField_).setPlaceholder("请赐一个理由吧");
    reasonField_->setReturnKey(ui::TextField::ReturnKey::Done);
    reasonField_->setFont(12);
    reasonField_->setTextColor(Palette::dark);
    reasonField_->setDelegate(this);
    addBox(*footer, { 10, reasonField_->height(), 300, 0.5 }, Palette::grey(230));
    return footer;
}

// Until this reply there are two rows, the notice and "其他" at row 1. Five reasons move "其他" to row
// 6. After an error the two rows stay, and a typed reason can still be sent.
void CancelReasonController::reasonsDidLoad(const OrderCancelReason &reply)
{
    if (reply.hasError)
        return;
    const bool isOtherChosen = selectedReason_ == otherRow(); // Its row is about to move.
    reasons_ = reply.reasons;
    select(isOtherChosen ? otherRow() : NoticeRow);
    // The lift was worked out for the shorter table, so it is done again with the new number of
    // rows.
    if (reasonField_->hasFocus())
        didBeginEditing(*reasonField_);
}

void CancelReasonController::select(int row)
{
    selectedReason_ = row;
    mainTableView_->reload();
}

void CancelReasonController::moveTable(double y)
{
    ui::animate(0.3, [=, this] { mainTableView_->setY(y); });
}

void CancelReasonController::submit()
{
    // Comes before the busy check, so the keyboard goes down even when nothing is sent.
    view().endEditing();
    if (submitting_.isBusy())
        return;
    // Row 1 is reason 0. For the notice row the index is -1, which value() answers with an empty
    // string, so having chosen nothing ends in the same toast as an empty field.
    const QString reason = selectedReason_ == otherRow() ? reasonField_->text() : reasons_.value(selectedReason_ - 1);
    if (reason.isEmpty())
        return VLToast::showToast("请赐予一个理由吧");
    submitting_.send(
        { this, &CancelReasonController::didSubmit }, &VLOrderService::submitOrderCancelReasonForID, orderID_, reason);
}

void CancelReasonController::didSubmit()
{
    submitting_.rest();
    VLToast::showToast("提交成功，非常感谢您的反馈");
    // Leaves time to read the toast.
    leaving_.once(SecondsToLeave, { this, [this] { leave(); } });
}

double CancelReasonController::heightForRow(ui::TableView &, ui::IndexPath path)
{
    return path.row == NoticeRow ? NoticeHeight : ReasonHeight;
}

Ref<ui::TableCell> CancelReasonController::cellForRow(ui::TableView &, ui::IndexPath path)
{
    if (path.row == NoticeRow)
        return noticeCell();
    // The last row lies one past the reasons and so gets the default: with three reasons, row 4
    // asks for index 3 and is named "其他".
    const auto cell = reasonCell(reasons_.value(path.row - 1, "其他"), path.row == selectedReason_);
    if (path.row == otherRow()) {
        cell->setSelectionColor(Palette::clear);
        addBox(cell->content(), { 10, ReasonHeight - 0.5, 300, 0.5 }, Palette::grey(230));
    } else {
        UIFactory::addLine(cell->content(), ReasonHeight);
    }
    return cell;
}

void CancelReasonController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path, ui::Animated::No);
    if (path.row == NoticeRow)
        return;
    select(path.row);
    // Focusing the field leads to didBeginEditing(), which lifts the table. Any other row ends the
    // editing, and didEndEditing() puts the table back.
    if (path.row == otherRow())
        reasonField_->focus();
    else
        view().endEditing();
}

// Lifts the field above the keyboard.
void CancelReasonController::didBeginEditing(ui::TextField &)
{
    select(otherRow());
    const double spareRoom = UIFactory::screenHeight() > 500 ? 113 : 0;
    // On a tall screen with five reasons and no scrolling this gives 0 - 225 + 113 = -112. Already
    // scrolled by 60, the table needs just -52. Two reasons would give 23, which min() turns into
    // 0, as the table must not move down.
    moveTable(std::min(0.0, mainTableView_->contentOffset().y() - ReasonHeight * reasons_.size() + spareRoom));
}

void CancelReasonController::didChangeText(ui::TextField &field)
{
    const QString text = field.text();
    // Sizes count UTF-16 units, so an emoji may fill places 199 and 200. Cutting at 200 would keep
    // half of it; the cut is then made at 199. Should setText() lead back here, the text is within
    // the limit and nothing more happens.
    if (text.size() > LongestReason)
        field.setText(text.left(text[LongestReason].isLowSurrogate() ? LongestReason - 1 : LongestReason));
}
