#pragma once

#include "base/clock.h"

namespace ui {
class WebPage;
}

inline constexpr auto CMSRefreshLink = "local_refresh://"; // Asks whoever shows the page to load it again.

// What components know of the page that they lie on.
struct CMSTarget {
    virtual ~CMSTarget() = default;

    virtual void callTargetTrigger(const QString & /*link*/) {} // An empty link is ignored.
    virtual void callTargetRederect(const QString & /*url*/) {}
    virtual void callTargetWebFinishLoad(ui::WebPage &) {}
    virtual QDateTime serverTime() const { return Clock::date(); }
};
