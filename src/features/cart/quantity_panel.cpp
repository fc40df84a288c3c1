#include "features/cart/quantity_panel.h"

#include "features/cart/cart_parts.h"
#include "kit/view_parts.h"
#include "services/trade/cart_product.h"
#include "ui/touch/keys.h"
#include "ui/views/window.h"

using namespace CartParts;

void QuantityPanel::showEditCountView(const QString &count, Action<const QString &> saved)
{
    const auto panel = make<QuantityPanel>(count, std::move(saved));
    fadeIn(ui::window().cover(panel, { panel.get(), &QuantityPanel::close }));
    panel->countTextField_->focus();
    panel->textField_->focus();
}

void QuantityPanel::hideEditCountView()
{
    for (const auto &panel : overlaysOn<QuantityPanel>(ui::window()))
        panel->close();
}

QuantityPanel::QuantityPanel(const QString &count, Action<const QString &> saved)
    : Overlay(ui::window().bounds())
    , saved_(std::move(saved))
{
    setBackground(colorWithHex(0, 0.5));
    add(countTextField_).setHidden(true);
    countTextField_->setKeys(ui::TextField::Keys::Digits);
    countTextField_->setAccessory(makePanel());

    textField_->setKeys(ui::TextField::Keys::Digits);
    textField_->setAlignment(Qt::AlignCenter);
    textField_->setTextColor(Palette::ink);
    textField_->setText(count);
    textField_->setDelegate(this);
}

Ref<ui::View> QuantityPanel::makePanel()
{
    constexpr double TitleHeight = 45;
    const auto panel = make<View>(QRectF(0, 0, Width, 130));
    panel->setBackground(Palette::white);
    auto &cross
        = panel->add(pictureButton({ 0, 0, 40, TitleHeight }, "cart_close_icon", { this, &QuantityPanel::close }));
    ui::Keys::setRole(cross, ui::Keys::Role::Cancel);
    addLabel(*panel, { 40, 0, 240, TitleHeight }, "修改购买数量", 15, Palette::ink, Qt::AlignCenter);
    auto &tick = panel->add(
        pictureButton({ 280, 0, 40, TitleHeight }, "cart_ok_icon", { this, &QuantityPanel::saveProductCount }));
    ui::Keys::setRole(tick, ui::Keys::Role::Confirm);
    UIFactory::addLine(*panel, TitleHeight);

    panel->add(stepperButton({ 35, 70 }, "cart_minus_icon", { this, [this] { stepProductCount(-1); } }));
    panel->add(stepperButton({ 251, 70 }, "cart_plus_icon", { this, [this] { stepProductCount(1); } }));
    frameAsStepper(panel->add(textField_));
    UIFactory::addLine(*panel, UIFactory::AtBottom);
    return panel;
}

void QuantityPanel::stepProductCount(int by)
{
    if (const qint64 count = CartProduct::countOf(textField_->text()) + by; count >= 0)
        textField_->setText(QString::number(count));
}

void QuantityPanel::saveProductCount()
{
    const auto saved = saved_;
    const QString text = textField_->text();
    close();
    if (text == "0" || (!text.isEmpty() && !text.startsWith('0')))
        saved(text);
}

void QuantityPanel::close()
{
    saved_ = {}; // The buttons can still be hit while the keyboard leaves.
    textField_->endEditing();
    endEditing();
    fadeAway(*this);
}
