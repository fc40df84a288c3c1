/*
 * Lets the customer write a note for one order and sends it when the save button is tapped. The
 * constructor fills in the last note, viewDidLoad lays out the field, and edits are cut back to
 * the limit as they happen. The key chooses between two requests, and the screen leaves once the
 * one sent has been accepted.
 */
#include "features/settlement/shop_note_view_controller.h"

#include "base/text.h"
#include "features/settlement/settlement_rules.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/screens/navigation_controller.h"

ShopNoteViewController::ShopNoteViewController(const QString &key, const QString &lastMsg, Action<> updata)
    : key_(key)
    , change_(this, std::move(updata))
{
    setTitle("商家留言");
    setHidesTabBarWhenViewWillAppear(*this);
    // Has to happen before viewDidLoad, which picks the font size by whether the field is empty.
    msgInputView_->setText(lastMsg);
}

void ShopNoteViewController::viewDidLoad()
{
    navigationItem().setRight({ ui::barButton("保存", { this, &ShopNoteViewController::submitButtonPressed }) });
    view().setBackground(Palette::page);

    const auto scrollView = make<ui::ScrollView>();
    fillWith(view(), scrollView);
    scrollView->setAlwaysBounces(Qt::Vertical);
    scrollView->setDelegate(this);

    // It ends above the keyboard.
    scrollView->add(msgInputView_).setFrame({ 10, 10, 300, UIFactory::screenHeight() > 500 ? 227.0 : 139.0 });
    msgInputView_->setFont(msgInputView_->text().isEmpty() ? 15 : 17);
    msgInputView_->setTextColor(Palette::mid);
    msgInputView_->setPlaceholder("告知商家您对商品的要求，如颜色，尺码等");
    msgInputView_->setPlaceholderColor(Palette::mid);
    msgInputView_->setDelegate(this);
}

void ShopNoteViewController::didChangeText(ui::TextField &)
{
    // Writes the cut text back, so whatever is typed or pasted beyond 200 characters disappears at
    // once.
    msgInputView_->setText(leadingCharacters(msgInputView_->text(), MostCharacters));
    msgInputView_->setFont(msgInputView_->text().isEmpty() ? 15 : 17); // The placeholder is smaller.
}

void ShopNoteViewController::submitButtonPressed()
{
    // Cut again, because a note that came through the constructor and was not edited has never
    // passed didChangeText.
    const QString text = leadingCharacters(msgInputView_->text(), MostCharacters);
    const OrderChange::Course course { .accepted = { this, [this] { leave(); } } };
    if (SettlementRules::goesByShop(key_))
        change_.send(course, &VLCheckOutService::leaveMessage2, text, key_);
    else
        change_.send(course, &VLCheckOutService::leaveMessage, text, key_);
}
