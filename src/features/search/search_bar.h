#pragma once

#include "features/search/voice/voice_result.h"
#include "ui/controls/button.h"
#include "ui/entry/text_field.h"

// Fills a navigation bar: the search field with its microphone, and beside it the scanner or "取消".
class SearchBar : public ui::View {
public:
    explicit SearchBar(VoiceAction searchLoadData);

    ui::TextField &field() const { return *field_; }
    ui::Button &cancelButton() const { return *cancel_; }
    void update(bool canCancel); // Also after a change of the text: the microphone makes way for the clear button.

private:
    static constexpr double Width = 304;

    void updateVoiceButton();

    const Ref<ui::TextField> field_ = make<ui::TextField>(QRectF(2, 7, 256, 30));
    const Ref<ui::Button> voice_ = make<ui::Button>(QRectF(226, 0, 34, 44));
    const Ref<ui::Button> scan_ = make<ui::Button>(QRectF(270, 0, 34, 44));
    const Ref<ui::Button> cancel_ = make<ui::Button>(QRectF(260, 0, 44, 44), "取消", 16);
};
