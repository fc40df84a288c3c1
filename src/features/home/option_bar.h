#pragma once

#include "ui/controls/button.h"

// What the home screen lays onto the navigation bar: logo, search field, and the ways to discover and to scan.
class HomeOptionBar : public ui::View {
public:
    struct Actions {
        Action<ui::Control &> search, voice, discover, scan;
    };

    explicit HomeOptionBar(const Actions &actions);

    void setOffersVoice(bool offers) { voiceButton_->setHidden(!offers); }
    void showOn(View &navigationBar);
    void leave();

private:
    const Ref<ui::Button> voiceButton_;
};
