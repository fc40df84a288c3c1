#pragma once

#include "ui/overlays/notice.h"

// A word from the shop, at the top of the window.
inline void showShopBanner(const QString &text, Action<> tapped = {})
{
    ui::show(ui::Banner { .title = "Velora网", .text = text, .image = "Icon", .tapped = std::move(tapped) });
}
