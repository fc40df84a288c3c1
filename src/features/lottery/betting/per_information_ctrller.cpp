/*
 * Builds a form of three text fields and checks them when the button in the navigation bar is
 * pressed. The first mistake found is shown as a toast and the form stays open. Without one, the
 * details go to the action that was given at construction, and the screen closes. The fields are
 * members, because they are made before the view loads and read again at the press.
 */
#include "features/lottery/betting/per_information_ctrller.h"

#include "kit/overlays/toast.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/screens/navigation_controller.h"

#include <QRegularExpression>

static constexpr double FormHeadHeight = 50;
static constexpr double FormRowHeight = 45;

// The checks run from the top of the form's messages down, and the first that fails decides the
// text, so a customer sees one mistake at a time.
QString claimantMistake(const LotterySubmitOrder &claimant)
{
    // Eleven digits: a 1, then 3, 4, 5 or 8, then nine more. The \z matches only at the very end,
    // where a $ would let a final line break through.
    static const QRegularExpression mobile(R"(^1[3458][0-9]{9}\z)");
    // Fifteen digits, or seventeen and one more character, which may be a letter.
    static const QRegularExpression idCard(R"(^([0-9]{15}|[0-9]{17}.)\z)");
    if (claimant.cust_name.isEmpty())
        return "姓名不能为空";
    if (claimant.win_tel.size() < 11)
        return "手机号码不能少于11位";
    if (!claimant.win_tel.trimmed().contains(mobile))
        return "手机号码输入不正确";
    if (claimant.id_card.size() != 15 && claimant.id_card.size() != 18)
        return "身份证号码长度应该为15位或18位。";
    // The length is known to be 15 or 18 here, so what fails now is a wrong character, and the
    // message can speak of digits alone.
    if (!claimant.id_card.contains(idCard))
        return "身份证15位号码都应为数字 18位号码除最后一位外，都应为数字。";
    return {};
}

PerInformationCtrller::PerInformationCtrller(Action<const LotterySubmitOrder &> postUserInfo)
    : postUserInfo_(std::move(postUserInfo))
{
    setTitle("完善领奖信息");
    navigationItem().setRight({ ui::barButton("提交", { this, &PerInformationCtrller::submitButtonPressed }) });
}

void PerInformationCtrller::viewDidLoad()
{
    const auto page = make<ui::ScrollView>();
    fillWith(view(), page);
    page->setBackground(Palette::white);
    page->setAlwaysBounces(Qt::Vertical);
    page->setDelegate(this);

    const double width = page->width();
    addBox(*page, { 0, 0, width, FormHeadHeight }, { 255, 255, 222, 242 });
    // Lies on the last point of the coloured head, so it must be added after that box to stay
    // visible.
    addBox(*page, { 0, FormHeadHeight - 1, width, 1 }, Palette::line);
    addLabel(*page, { 15, 0, width - 30, FormHeadHeight }, "请填写个人信息，只需填写一次，是您中奖后领奖的重要凭证。",
        12, Palette::dark)
        .setLines(2);
    addRow(*page, 0, "真实姓名", "提交后不可更改", name_);
    addRow(*page, 1, "身份证号", "领奖凭证，不可更改", idCard_);
    addRow(*page, 2, "手机号码", "中大奖及时通知", mobile_);
    addLabel(*page, { 15, FormHeadHeight + 3 * FormRowHeight + 10, width - 15, 25 },
        "温馨提示如需修改信息请拨打Velora网客服电话。", 12, Palette::mid);
}

void PerInformationCtrller::addRow(
    ui::View &page, int row, const QString &caption, const QString &placeholder, const Ref<ui::TextField> &field)
{
    // Rows count from 0. Row 2 starts at 50 + 2 * 45 = 140, its field at 150, and its line lies at
    // 184.
    const double top = FormHeadHeight + row * FormRowHeight;
    addLabel(page, { 15, top + 10, 50, 25 }, caption, 12, Palette::dark);
    addBox(page, { 0, top + FormRowHeight - 1, page.width(), 1 }, Palette::line);
    page.add(field).setFrame({ 85, top + 10, page.width() - 85, 25 });
    field->setPlaceholder(placeholder);
    field->setFont(12);
    field->setTextColor(Palette::soft);
    field->setDelegate(this);
}

void PerInformationCtrller::submitButtonPressed()
{
    const LotterySubmitOrder claimant {
        .cust_name = name_->text(), .user_new = "1", .id_card = idCard_->text(), .win_tel = mobile_->text()
    };
    // Null, not empty, is what claimantMistake() returns when nothing is wrong.
    if (const QString mistake = claimantMistake(claimant); !mistake.isNull())
        return VLToast::showToast(mistake, 2.5);
    view().endEditing();
    postUserInfo_(claimant);
    leave(ui::Animated::No);
}
