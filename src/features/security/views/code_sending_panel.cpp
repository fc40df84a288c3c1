#include "features/security/views/code_sending_panel.h"

#include "kit/controls/rounded_button.h"
#include "kit/view_parts.h"
#include "ui/views/image_view.h"

static constexpr int ResendSeconds = 120;

CodeSendingPanel::CodeSendingPanel(const QString &heading, const Ref<ui::View> &recipient, Events events)
    : View({ 0, 0, 320, 0 })
    , events_(std::move(events))
    , button_(roundedButton({ 15, 94, 290, 38 }, "获取验证码", { Palette::red, Palette::wine }))
{
    setBackground(Palette::white);
    addLabel(*this, { 15, 15, 290, 16 }, heading, 12);
    add(recipient).setFrame(RecipientFrame);
    add(button_).on(ui::Tapped, { this, [this] { events_.send(); } });
    add(sentRow_).add(make<ui::ImageView>(QRectF(0, 2, 14, 14), "select_select"));
    hasSentLbl_ = &addLabel(*sentRow_, { 20, 0, 0, 18 }, {}, 12);
    resendLbl_ = &addLabel(*sentRow_, { 0, 0, 150, 18 }, {}, 12, Palette::mid);
    tipsLbl_ = &addLabel(*this, { 15, 0, 290, 16 }, {}, 12, Palette::mid);
    arrange();
}

void CodeSendingPanel::setNeedsCode(bool needs)
{
    needsCode_ = needs;
    arrange();
}

void CodeSendingPanel::didSend(const QString &news, const QString &tips)
{
    hasBeenSentCode_ = true;
    secondsLeft_ = ResendSeconds;
    button_->setTitle("重新获取验证码");
    hasSentLbl_->setText(news);
    hasSentLbl_->setWidth(std::ceil(graphics::textSize(news, hasSentLbl_->font()).width()));
    resendLbl_->setX(hasSentLbl_->frame().right());
    tipsLbl_->setText(tips);
    didChangeWindow();
    arrange();
    events_.didChange();
}

void CodeSendingPanel::didChangeWindow()
{
    if (!isInWindow() || !isCounting())
        return timer_.stop();
    timer_.every(1, { this, &CodeSendingPanel::updateResentLabel });
    timer_.fire();
}

void CodeSendingPanel::updateResentLabel()
{
    if (--secondsLeft_ > 0) {
        const QString minutes = secondsLeft_ >= 60 ? QString("%1分").arg(secondsLeft_ / 60) : QString();
        return resendLbl_->setText(QString("%1%2秒后重新获取").arg(minutes, QString::number(secondsLeft_ % 60)));
    }
    timer_.stop();
    arrange();
    events_.didChange();
}

void CodeSendingPanel::arrange()
{
    button_->setHidden(!needsCode_ || isCounting());
    sentRow_->setHidden(!needsCode_ || !isCounting());
    tipsLbl_->setHidden(!needsCode_ || tipsLbl_->text().isEmpty());

    const double bottom = isCounting() ? sentRow_->frame().bottom() : button_->frame().bottom();
    tipsLbl_->setY(bottom + (isCounting() ? 6 : 10));
    if (!needsCode_)
        setHeight(RecipientFrame.bottom() + 15);
    else if (!hasBeenSentCode_)
        setHeight(176);
    else
        setHeight((tipsLbl_->isHidden() ? bottom : tipsLbl_->frame().bottom()) + 15);
}
