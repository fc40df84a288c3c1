#pragma once

#include "ui/controls/button.h"
#include "ui/controls/spinner.h"

// The tall footer of a plain table: one large button for the next page, with a spinner beside its words.
class MoreButtonFooter : public ui::Button {
public:
    MoreButtonFooter(double spinnerX, Action<> tapped);

    void setWaiting(bool waits) { waits ? spinner_->start() : spinner_->stop(); }

private:
    const Ref<ui::Spinner> spinner_ = make<ui::Spinner>();
};
