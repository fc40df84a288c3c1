/*
 * Builds the bar and switches it between two states: update(false) shows the scanner, update(true)
 * the cancel button in the same corner. The microphone follows a rule of its own, which is checked
 * on each update and when the configuration loads. Nothing here watches the field's text, so the
 * owner has to call update() after a change.
 */
#include "features/search/search_bar.h"

#include "base/notices.h"
#include "core/session/message_center.h"
#include "features/search/voice/voice_search_controller.h"
#include "kit/palette.h"
#include "shell/links/router.h"
#include "ui/touch/keys.h"
#include "ui/views/image_view.h"

SearchBar::SearchBar(VoiceAction searchLoadData)
    : View({ 0, 0, Width, 44 })
{
    // Added before the field so that it lies behind it.
    add(make<ui::ImageView>(field_->frame(), ui::Image("Searchbox").stretching(40, 15)));
    add(field_).setInset({ 28, 0, 0, 0 });
    field_->setFont(14);
    field_->setTextColor(Palette::ink);
    field_->setPlaceholder("搜索商品、品牌");
    field_->setPlaceholderColor(Palette::mid);
    field_->setClearButton(true);
    field_->setReturnKey(ui::TextField::ReturnKey::Search);
    field_->setReturnNeedsText(true);

    add(voice_).setImage("search_voice");
    // The action is captured by copy, as the constructor's argument is gone when the button is
    // tapped.
    voice_->on(ui::Tapped, { this, [searchLoadData] { VLVoiceSearchController::show(searchLoadData); } });
    observe(VLMessageCenter::configDidLoad, { this, &SearchBar::updateVoiceButton });
    add(scan_).setImage("home_btn_scan");
    scan_->on(ui::Tapped, { this, [] { VLUIUtils::actionForLinkURL("barcodescan://"); } });
    add(cancel_).setTitleColor(Palette::ink);
    ui::Keys::setRole(*cancel_, ui::Keys::Role::Cancel);
    cancel_->setTitleColor(Palette::soft, ui::Highlighted);
    update(false);
}

void SearchBar::update(bool canCancel)
{
    updateVoiceButton();
    scan_->setHidden(canCancel);
    cancel_->setHidden(!canCancel);
}

void SearchBar::updateVoiceButton()
{
    // Both conditions count: voice search must be switched on and the field empty. The button
    // spans 226 to 260 and so covers the right end of the field, which reaches 258.
    voice_->setHidden(!VLVoiceSearchController::isSwitchedOn() || !field_->text().isEmpty());
}
