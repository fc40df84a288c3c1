#pragma once

#include "base/action.h"
#include "base/value.h"
#include "ui/views/view.h"

namespace ui {
class Label;
}

struct ThemePage {
    QString page_id;
    QString pageTitle;
};

QString pageLinkOf(const Value &item); // To the page that its "page_id" names.
Ref<ui::View> makeScoreStars(QRectF frame, double score); // Any fraction is half a star.

// One item of a theme page's layout list. docs/cms.md describes its keys.
class ThemeComponent : public ui::View {
protected:
    // What a label is like where its dictionary is silent.
    struct LabelDefaults {
        QColor color;
        double fontSize;
    };

    ThemeComponent(const Value &layoutItem, const ThemePage &page);

    QRectF frameOf(const Value &property) const; // As large as the component, unless it says otherwise.
    Ref<ui::Label> createLabel(const Value &property, const QString &text, const LabelDefaults &defaults) const;
    void addButton(QRectF frame, Action<> pressed);
    void addBanner(const Value &items, Action<int> singleTap); // Of their "img_url", over all of it.
    bool logTap(const QString &link = {}) const; // False if the layout item names no event.

private:
    const QString eventNumber_; // "page,event", or an event of the home page.
    const QString page_id_;
};
