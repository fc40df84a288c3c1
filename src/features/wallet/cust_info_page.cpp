/*
 * Builds two pages, for the cash balance and for the points, on one base class. viewDidLoad()
 * starts the request, the reply clears the page, and the subclass's fill() stacks blocks from the
 * top down. The page's content height is the shared cursor: appendBlock() puts each new block at
 * it and moves it on, so the order of the calls is the order on screen.
 */
#include "features/wallet/cust_info_page.h"

#include "core/support/money.h"
#include "features/wallet/page_blocks.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "ui/views/image_view.h"

#include <cmath>

static constexpr double MostWrittenOut = 100'000;

// Gives two decimals, rounded: 123456 becomes "12.35万".
static QString inTenThousands(double figure)
{
    return QString::number(figure / 10'000, 'f', 2) + "万";
}

CustInfoPage::CustInfoPage(const QString &failureText)
    : failureText_(failureText)
{
}

void CustInfoPage::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), page_);
    page_->setAlwaysBounces(Qt::Vertical);

    loader_.setUp({
        .toast = LoaderOptions::Toast::Never,
        .login = LoaderOptions::Login::Needed,
        .didFail = { this, [this] { VLToast::showToast(failureText_); } },
    });
    // setUp() comes first, so that a load that fails at once finds its toast.
    loader_.load();
}

void CustInfoPage::getData()
{
    infoService_.getCustInfo(loader_.expect(this, &CustInfoPage::custInfoDidLoad));
}

void CustInfoPage::custInfoDidLoad(const VLCustInfo &info)
{
    clear();
    fill(info);
}

void CustInfoPage::clear()
{
    page_->removeSubviews();
    // Without the reset of the content height, a second filling would begin below the place of the
    // first.
    page_->setContentSize({ 0, 0 });
}

ui::View &CustInfoPage::addBlock(double height)
{
    return appendBlock(*page_, height);
}

ui::View &CustInfoPage::addFigureRow()
{
    ui::View &row = addBlock(50);
    row.setBackground(Palette::white);
    UIFactory::addLine(row, UIFactory::AtBottom);
    return row;
}

void CustInfoPage::addZeroPicture(const ui::Image &picture, double height)
{
    constexpr double Side = 65;
    ui::View &block = addBlock(height);
    block.add(make<ui::ImageView>(QRectF((block.width() - Side) / 2, 65, Side, Side), picture));
}

CustInfoViewController::CustInfoViewController()
    : CustInfoPage("帐户余额获取失败，请稍后重试")
{
    setTitle("帐户余额");
}

void CustInfoViewController::fill(const VLCustInfo &info)
{
    // A balance of zero or below gets the picture instead of a figure. Exactly 100000 is still
    // written out in yuan; only above it does the short form begin.
    if (const double cash = realOf(info.cust_cash); cash > 0) {
        const QString amount = cash > MostWrittenOut ? inTenThousands(cash) : Money::fromYuan(info.cust_cash).yuan();
        ui::View &row = addFigureRow();
        addLabel(row, { 15, 16, 79, 17 }, "账户总金额: ", 14);
        addLabel(row, { 95, 16, 210, 17 }, moneyText(amount, Yuan::Spaced), 14, Palette::red);
    } else {
        addZeroPicture("0yuan", 150);
    }

    const QString explanation = "当您使用POS机刷卡、邮局汇款等方式产生的退款将返还到您的Velora帐户中。\n\n"
                                "在订单结算时，您可选择使用账户余额。使用余额需设置支付密码。"
                                "如果您未设置支付密码，可到我的Velora-安全中心中去设置。";
    addLabel(addBlock(170), { 15, 10, 290, 160 }, explanation, 14, Palette::mid).setLines(0);
}

CustPointsController::CustPointsController()
    : CustInfoPage("帐户积分获取失败，请稍后重试")
{
    setTitle("我的积分");
    setHidesTabBarWhenViewWillAppear(*this);
}

void CustPointsController::fill(const VLCustInfo &info)
{
    if (const double points = realOf(info.changed_points); points > 0) {
        ui::StyledText line("当前积分：");
        line.append(points > MostWrittenOut ? inTenThousands(points) : info.changed_points, 14, Palette::red);
        addLabel(addFigureRow(), { 15, 15, 300, 20 }, {}, 14).setText(line);
        addBlock(15);
    } else {
        addZeroPicture("0fen", 180);
    }

    addNote("积分有效期", "获得之日起至次年年底");
    addNote("积分发放", "积分在订单状态变为「交易成功」后第二天发放至帐户。");
    // This note depends on the reply: without the entry the page ends with the two fixed ones.
    if (const Value earning = info.dictOriginalData.at("jf_info.jf_pay"))
        addNote(earning["k"].text(), earning["v"].text());
}

void CustPointsController::addNote(const QString &heading, const QString &text)
{
    constexpr double Width = 300;
    // The label needs its height up front. A text measured at 28.6 gets 29, and its block 29 + 35
    // = 64: the text begins at 21 and ends at 50, which leaves 14 before the next note.
    const double height = std::ceil(graphics::textSize(text, 12, { Width, 0 }).height());
    ui::View &note = addBlock(height + 35);
    addLabel(note, { 15, 0, Width, 20 }, heading, 12, Palette::mid);
    addLabel(note, { 15, 21, Width, height }, text, 12, Palette::mid).setLines(0);
}
