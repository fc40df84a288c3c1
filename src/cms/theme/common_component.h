#pragma once

#include "cms/theme/theme_component.h"

// Labels, pictures, stars and one button, as a layout item lists them. Each takes its value from the item's data.
class CommonComponent : public ThemeComponent {
public:
    CommonComponent(const Value &layoutItem, const Value &cmsData, const ThemePage &page);

    void addaddComponent8(const Value &items); // A banner fills it. Each item has "img_url" and "page_id".

private:
    void addLabel(const Value &property, QString text);
    void createImage(const Value &property, const QString &url);
    void createStars(const Value &property, double score);
    void buttonPressed();

    QString show_word_; // Of the last label. It goes with the link, as its title.
    QString link_url_;
};
