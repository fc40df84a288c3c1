#pragma once

#include "cms/theme/theme_component.h"

// The banner of a theme page. Each picture opens a page.
class Component8 : public ThemeComponent {
public:
    Component8(const Value &layoutItem, const Value &cmsData, const ThemePage &page);
};

// Its ticker: lines that slide sideways over a picture. A tap opens the page of the one that shows.
class Component16 : public ThemeComponent {
public:
    Component16(const Value &layoutItem, const Value &cmsData, const ThemePage &page);

private:
    void createImageView(const QString &url);
    void buttonPressed(const Value &item);
};

// "评分：" and the stars of a score.
class StarComponent : public ui::View {
public:
    StarComponent(QRectF frame, double score);
};
