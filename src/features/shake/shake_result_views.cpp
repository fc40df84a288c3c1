/*
 * Builds the cards for a prize: one with a picture and a button, the other for a red packet with
 * two ways to share it. A card's content is settled in its constructor by the kind of prize and
 * the texts that came with it. Taps change nothing in the card itself; they go to a weakly held
 * delegate, which decides what happens next and whether the card goes.
 */
#include "features/shake/shake_result_views.h"

#include "core/images/web_image_engine.h"
#include "core/support/data.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/touch/gesture.h"
#include "ui/touch/keys.h"
#include "ui/views/image_view.h"

static constexpr QColor PrizeButtonInk { 150, 50, 10 };

static ui::Button &addCloseButton(ui::View &card, QRectF frame, const Weak<ShakeResultViewDelegate> &delegate)
{
    auto &button = card.add(make<ui::Button>(frame));
    // The lambda takes its own weak copy, as the reference parameter may be gone by the time of
    // the tap.
    button.on(ui::Tapped, { &card, [delegate] { delegate->didClickClose(); } });
    return ui::Keys::setRole(button, ui::Keys::Role::Cancel);
}

ShakeResultProductView::ShakeResultProductView(const VLShakeModel &prize, Weak<ShakeResultViewDelegate> delegate)
    : View({ 0, 0, 320, 323 })
    , prize_(prize)
    , delegate_(delegate)
{
    constexpr auto Placeholder = "shake_result_pic_placeholder";
    add(make<ui::ImageView>(bounds(), "shake_result_main_bg"));
    auto &itemPic = add(make<ui::ImageView>(QRectF(85, 35, 150, 150), Placeholder));
    itemPic.setBorder(0.5, Palette::line);
    itemPic.setRadius(6);
    itemPic.setClips(true);

    const QRectF nameFrame(55, itemPic.frame().bottom() + 8, width() - 115, 60);
    // The frame is 320 - 115 = 205 wide, so a title narrower than 195 is centred as a single line.
    // A longer one is aligned left and may take three lines.
    const bool isShort = graphics::textSize(prize.title, 13).width() < nameFrame.width() - 10;
    addLabel(*this, nameFrame, prize.title, 13, Palette::white, isShort ? Qt::AlignHCenter : Qt::AlignLeft).setLines(3);
    addCloseButton(*this, { width() - 80, -12, 44, 44 }, delegate);

    // A coupon gets a fixed picture and a product its own from img_url. Any other kind returns
    // early, before the button and the tap on the picture are set up.
    const bool isCoupon = prize.prize_type == "coupon";
    if (isCoupon)
        itemPic.setImage("shake_result_gift");
    else if (prize.prize_type == "product")
        setImageWithUrl(itemPic, prize.img_url, { .placeholder = Placeholder, .spins = true });
    else
        return;

    // Centred in the card: 98.5 + 123 + 98.5 = 320.
    auto &receive = add(make<ui::Button>(QRectF(98.5, height() - 57, 123, 37), isCoupon ? "立即领取" : "立即查看", 16));
    receive.setBackgroundImage("shake_result_receive");
    receive.setTitleColor(PrizeButtonInk);
    receive.on(ui::Tapped, { this, &ShakeResultProductView::receiveGiftClick });
    itemPic.setInteractive(true);
    ui::addTap(itemPic, { this, &ShakeResultProductView::receiveGiftClick });
}

void ShakeResultProductView::productImageViewClicked()
{
    delegate_->didClickProductImage();
    receiveGiftClick();
}

void ShakeResultProductView::confirmButtonClicked()
{
    delegate_->didClickConfirm();
    receiveGiftClick();
}

// Both the button and the picture end here. A coupon is passed on with the two values needed to
// claim it, a product with its id.
void ShakeResultProductView::receiveGiftClick()
{
    const Ref<View> self = this; // The delegate may take the card away.
    if (prize_.prize_type == "coupon")
        delegate_->didClickCoupon(prize_.apply_id, prize_.captcha);
    else if (prize_.prize_type == "product")
        delegate_->didClickProduct(prize_.product_id);
}

ShakeResultRedPacketsView::ShakeResultRedPacketsView(const VLShakeModel &prize, Weak<ShakeResultViewDelegate> delegate)
    : View({ 0, 0, 285, 285 })
{
    setBackground({ 255, 234, 25 });
    setBorder(2, Palette::white);
    setRadius(14);
    add(make<ui::ImageView>(QRectF(0, 0, 284, 240), "img_shake_red"));

    constexpr QColor Ink { 255, 91, 60 };
    // The two lines are checked separately, so either can show without the other.
    if (VLFunction::checkStringValid(prize.message_red))
        addLabel(*this, { 0, 173, width(), 24 }, prize.message_red, ui::bold(17), Ink, Qt::AlignCenter);
    if (VLFunction::checkStringValid(prize.message_red_wrap))
        addLabel(*this, { 0, 200, width(), 18 }, prize.message_red_wrap, ui::bold(15), Ink, Qt::AlignCenter);
    addCloseButton(*this, { 254, 10, 20, 20 }, delegate).setImage("icon_shake_close");

    using enum ShakeResultViewDelegate::Audience;
    // The outer lambda works by reference and is used only within the constructor. The inner one
    // outlives it and so copies the delegate, the audience and the prize.
    const auto share = [&](ShakeResultViewDelegate::Audience audience) {
        return Action<>(this, [=] { delegate->didClickShare(audience, prize.share_link_title, prize.share_link); });
    };
    // The buttons reach from 5 to 137 and from 145 to 281, which fits the card's width of 285.
    addShareButton({ 5, height() - 45, 132, 30 }, "img_shake_weixin", "分享给微信好友", 12.4, share(Friend));
    addShareButton({ 145, height() - 45, 136, 30 }, "img_shake_pengyouquan", "分享到微信朋友圈", 12, share(Moments));
}

void ShakeResultRedPacketsView::addShareButton(
    QRectF frame, const char *image, const QString &title, double fontSize, Action<> share)
{
    auto &button = add(make<ui::Button>(frame, title, fontSize));
    button.setImage(image);
    button.setBackgroundImage("btn_shake_share");
    button.setTitleColor(PrizeButtonInk);
    button.on(ui::Tapped, { this, [share] { share(); } });
}
