#pragma once

#include "graphics/image.h"
#include "shell/links/link_data.h"

#include <optional>

// What a share:// link offers.
struct ShareOffer {
    QString title;
    QString link;
    QString imageURL;
    graphics::Image icon; // None if it could not be loaded.
    QString channel; // The services to choose from, as digits.
    std::optional<int> type; // The one service to use without asking.
    LinkData logData;
};

inline constexpr auto ClientIcon = "Icon.png"; // In place of an icon's address. No other local picture can be named.

void openShareLink(const QString &link, const LinkData &data);
void offerWithIcon(ShareOffer shared, const QString &icon); // Loads that first, if it is a web address.
