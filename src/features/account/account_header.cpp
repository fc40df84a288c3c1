/*
 * Builds the head of the account page: a sky picture under a top bar, a panel for guests or
 * customers, and a row of order buttons beneath. The constructor creates all parts once; later
 * calls only change their texts, pictures, motion and visibility. The two panels share one frame,
 * and setLoggedIn() shows one of them at a time. showSession() fills the customer panel from the
 * session alone, with dashes for amounts, and showCustomer() fills it with the account's details.
 * The dots are members, so that they can be switched without touching their buttons.
 */
#include "features/account/account_header.h"

#include "base/clock.h"
#include "core/images/web_image_engine.h"
#include "core/session/user_info.h"
#include "core/support/money.h"
#include "kit/labels/styled_labels.h"
#include "kit/view_parts.h"
#include "services/account/user_records.h"
#include "ui/views/animation.h"

#include <QRandomGenerator>

namespace {

constexpr double Width = 320;
constexpr double BarBottom = 64;
constexpr double AmountsHeight = 42;
constexpr double OrdersHeight = 66;
// The space between the bar and the foot of the sky. Views inside the panels count from the top of
// this frame, not from that of the header.
constexpr QRectF CustomerFrame(0, BarBottom, Width, AccountHeader::SkyHeight - BarBottom);
// Counted inside the panel, so that the strip of amounts ends exactly at its foot.
constexpr double AmountsTop = CustomerFrame.height() - AmountsHeight;
constexpr auto DefaultAvatar = "默认头像";

Ref<ui::Label> centredLabel(QRectF frame, const QString &text, const ui::Font &font, QColor color = Palette::white)
{
    return UIFactory::commonUILabelWithTitle(text, frame, color, Qt::AlignCenter, font);
}

ui::Button &addButton(ui::View &host, QRectF frame, Action<> tapped)
{
    // The host holds the button, so the returned reference is good only while the button stays in
    // it.
    ui::Button &button = host.add(make<ui::Button>(frame));
    button.on(ui::Tapped, { &button, [tapped] { tapped(); } });
    return button;
}

QString levelName(const QString &viptype)
{
    static const QMap<QString, QString> names { { "0", "普通会员" }, { "1", "金卡会员" }, { "2", "钻石会员" },
        { "3", "银卡会员" } };
    // An unknown type gives a null text, by which showCustomer() knows that there is no level to
    // show.
    return names.value(viptype);
}

}

Ref<ui::View> makeUnreadDot()
{
    const auto dot = make<ui::ImageView>(QRectF(), "kefu_tishi");
    // Hidden from the start, so a dot appears only after something has asked for it.
    dot->setHidden(true);
    return dot;
}

const char *skyAtHour(int hour)
{
    // Day lasts from 7:00 to 18:59: hour 18 still gives the day picture, hour 19 the night one.
    return hour < 7 || hour > 18 ? "myvl_night" : "myvl-day";
}

AccountHeader::AccountHeader(const Actions &actions)
    : View({ 0, 0, Width, SkyHeight + OrdersHeight })
    , backgroundView_(make<ui::ImageView>(QRectF(0, 0, Width, 240)))
    , notLoginView_(make<View>(CustomerFrame))
    , hasLoginView_(make<View>(CustomerFrame))
    , avatarImageView_(make<ui::ImageView>(QRectF(18, 8, 64, 64), DefaultAvatar))
    , nickNameLabel_(make<ui::Label>(QRectF(94, 13, 210, 24), "", ui::bold(18), Palette::white))
    , vipLabel_(centredLabel({ 94, 42, 60, 18 }, "", 11))
    , balanceLabel_(centredLabel({}, "", ui::bold(15)))
    , veloraMoneyLabel_(centredLabel({}, "", ui::bold(15)))
    , newerVersionIndicator_(makeUnreadDot())
    , msgIndicator_(makeUnreadDot())
    , needPaymentUnreadIndicator_(makeUnreadDot())
    , needConfirmUnreadIndicator_(makeUnreadDot())
    , needCommentUnreadIndicator_(makeUnreadDot())
{
    setBackground(Palette::white);
    // Added before everything else, so that the bar and the panels lie above the picture.
    View &sky = add(make<View>(QRectF(0, 0, Width, SkyHeight)));
    // showBackgroundAccordingly() enlarges and shifts the picture, which would otherwise spill
    // over the order buttons.
    sky.setClips(true);
    sky.add(backgroundView_);

    addBar(actions);
    addWelcome(actions);
    addCustomer(actions);
    addOrderButton(0, "orders-pay", "待付款", actions.needPayment, needPaymentUnreadIndicator_);
    addOrderButton(1, "orders-receive", "待收货", actions.needConfirm, needConfirmUnreadIndicator_);
    addOrderButton(2, "orders-review", "待评价", actions.needComment, needCommentUnreadIndicator_);
    addOrderButton(3, "orders-all", "全部订单", actions.allOrders, nullptr);
    UIFactory::addLine(*this, UIFactory::AtBottom);
    // Needs both panels and the order dots in place. Until told otherwise, the header shows the
    // guest's panel.
    setLoggedIn(false);
}

void AccountHeader::addBar(const Actions &actions)
{
    const auto addIcon = [this](double x, const ui::Image &icon, Action<> tapped, const Ref<View> &dot) {
        ui::Button &button = addButton(*this, { x, 19, 50, 44 }, tapped);
        button.setImage(icon);
        button.add(dot).setPosition({ 36, 13 });
        // Half the width makes the dot round, and the white border sets it off from the icon
        // beneath.
        dot->setRadius(dot->width() / 2);
        dot->setBorder(1, Palette::white);
    };
    add(centredLabel({ 0, 18, Width, 44 }, "我的", ui::bold(16)));
    addIcon(0, "account-settings", actions.settings, newerVersionIndicator_);
    // The button is 50 wide, so this puts it flush with the right edge.
    addIcon(Width - 50, "account-messages", actions.messages, msgIndicator_);
}

void AccountHeader::addWelcome(const Actions &actions)
{
    const auto addPill = [this](double x, const QString &title, QColor ink, QColor ground, Action<> tapped) {
        // Placed inside the guest panel, so that it vanishes with the panel and needs no switch of
        // its own.
        ui::Button &button = addButton(*notLoginView_, { x, 62, 88, 32 }, tapped);
        button.setTitle(title);
        button.setFont(14);
        button.setTitleColor(ink);
        button.setTitleColor(Palette::teal, ui::Highlighted);
        button.setBackground(ground);
        button.setRadius(button.height() / 2);
        button.setBorder(1, Palette::white);
    };
    add(notLoginView_).add(make<ui::Label>(QRectF(18, 22, 200, 24), "欢迎来到Velora", ui::bold(18), Palette::white));
    addPill(18, "登录", Palette::red, Palette::white, actions.logIn);
    // The first pill ends at 18 + 88 = 106, which leaves a gap of 10.
    addPill(116, "注册", Palette::white, Palette::clear, actions.signUp);
}

void AccountHeader::addCustomer(const Actions &actions)
{
    // Clipping cuts the square photo to the round outline: the view is 64 wide, so its radius
    // becomes 32.
    add(hasLoginView_).add(avatarImageView_).setClips(true);
    avatarImageView_->setRadius(avatarImageView_->width() / 2);
    avatarImageView_->setBorder(2, Palette::white);
    hasLoginView_->add(nickNameLabel_);
    hasLoginView_->add(vipLabel_).setBackground(Palette::grey(255, 64));
    vipLabel_->setRadius(vipLabel_->height() / 2);
    // The level has its own ground, so an empty label would show as a blank pill until a level is
    // known.
    vipLabel_->setHidden(true);

    addAmount(0, balanceLabel_, "账户余额", actions.balance);
    addAmount(Width / 2, veloraMoneyLabel_, "礼品卡余额", actions.giftCards);
    // A hairline on the border of the two halves. It is added after both buttons, so that their
    // grounds don't cover it.
    addBox(*hasLoginView_, { Width / 2, AmountsTop + 10, 0.5, 22 }, Palette::grey(255, 128));
}

void AccountHeader::addAmount(double x, const Ref<ui::Label> &amount, const QString &caption, Action<> tapped)
{
    // Each button fills one half of the strip, 160 wide, so a tap on the number or on the caption
    // counts alike.
    ui::Button &button = addButton(*hasLoginView_, { x, AmountsTop, Width / 2, AmountsHeight }, tapped);
    button.setBackground(Palette::grey(0, 40));
    // The label was made with an empty frame and gets its place only here.
    button.add(amount).setFrame({ 0, 4, button.width(), 18 });
    button.add(centredLabel({ 0, 22, button.width(), 14 }, caption, 11));
}

void AccountHeader::addOrderButton(
    int column, const ui::Image &icon, const QString &title, Action<> tapped, const Ref<View> &dot)
{
    // Four columns of 80 fill the width; column 2, for example, begins at 160.
    constexpr double ColumnWidth = Width / 4;
    ui::Button &button = addButton(*this, { column * ColumnWidth, SkyHeight, ColumnWidth, OrdersHeight }, tapped);
    button.setImage(icon);
    button.setImageInset({ 0, 0, 0, 21 });
    button.add(centredLabel({ 0, 39, ColumnWidth, 16 }, title, 12, Palette::dark));
    // The button for all orders has no dot and passes null.
    if (dot)
        button.add(dot).setPosition({ 58, 12 });
}

void AccountHeader::showBackgroundAccordingly()
{
    // Drawn separately for each direction, so the picture starts from one of four corners.
    const auto eitherWay = [] { return QRandomGenerator::global()->bounded(2) ? 50.0 : -50.0; };
    backgroundView_->setImage(skyAtHour(Clock::date().toLocalTime().time().hour()));
    // Set at once, without animation, so that the picture starts out doubled and off centre. After
    // a second's delay the animation brings it back to rest within two seconds.
    backgroundView_->setTransform({ .scale = 2, .shift = { eitherWay(), eitherWay() } });
    ui::animate(2, [this] { backgroundView_->setTransform({}); }, { .delay = 1 });
}

void AccountHeader::setLoggedIn(bool isLoggedIn)
{
    notLoginView_->setHidden(isLoggedIn);
    hasLoginView_->setHidden(!isLoggedIn);
    // Marks belong to a customer, so they go with the login. Logging in doesn't bring them back;
    // that takes a call of setOrderMarks().
    if (!isLoggedIn)
        setOrderMarks({});
}

void AccountHeader::showSession()
{
    // Empty details make the name and photo come from the session. This has to come first, since
    // it also writes amounts, which the dashes below replace: an amount not yet known must not
    // look like a real balance.
    showCustomer({});
    // showCustomer() shows the level but never hides it, so that of an earlier customer would stay
    // without this.
    vipLabel_->setHidden(true);
    balanceLabel_->setText("--");
    veloraMoneyLabel_->setText("--");
    setOrderMarks({});
}

void AccountHeader::showCustomer(const VLMyveloraInfo &info)
{
    const VLUserInfo &session = VLUserInfo::sharedUserInfo();
    // A photo in the session wins over the one in the details.
    const QString face = session.thirdFaceURLString.isEmpty() ? info.face_url : session.thirdFaceURLString;
    setImageWithUrl(*avatarImageView_, face, { .placeholder = DefaultAvatar });
    // The nickname in the details counts only if it isn't empty and the login type is "0";
    // otherwise the session's name is shown, even if the details have another.
    nickNameLabel_->setText(!info.nickname.isEmpty() && session.loginType == "0" ? info.nickname : session.nickName);
    // An unknown level leaves the label as it was, whether shown or hidden.
    if (const QString level = levelName(info.viptype); !level.isNull()) {
        vipLabel_->setText(level);
        vipLabel_->setHidden(false);
    }
    // Passing through Money gives both amounts two decimals: "59" is shown as "59.00".
    balanceLabel_->setText(Money::fromYuan(info.cust_cash).yuan());
    veloraMoneyLabel_->setText(Money::fromYuan(info.user_vlmoney).yuan());
}

void AccountHeader::setOrderMarks(OrderMarks marks)
{
    // The three marks are set together, so a caller who wants to change one has to pass the other
    // two as well.
    needPaymentUnreadIndicator_->setHidden(!marks.needPayment);
    needConfirmUnreadIndicator_->setHidden(!marks.needConfirm);
    needCommentUnreadIndicator_->setHidden(!marks.needComment);
}
