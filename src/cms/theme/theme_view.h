#pragma once

#include "cms/theme/theme_component.h"
#include "ui/scrolling/scroll_view.h"

// A page of the older kind: its template puts each component at a fixed place.
class ThemeView : public ui::ScrollView {
public:
    ThemeView(const Value &templete, const Value &pageData, const ThemePage &page);

    bool isBlank() const { return subviews().isEmpty(); }
};
