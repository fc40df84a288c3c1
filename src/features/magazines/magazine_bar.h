#pragma once

#include "base/action.h"
#include "kit/controls/toolbar.h"

// All magazine screens are laid out for this; a longer phone has a margin on either side.
inline constexpr QSizeF MagazineSize { 480, 320 };

// The dark bar of the shelf and of the reader.
class MagazineBar : public Toolbar {
public:
    MagazineBar(double width, const QString &title, const QString &backTitle, Action<> back);
};
