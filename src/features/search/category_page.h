#pragma once

#include "ui/controls/control.h"
#include "ui/scrolling/scroll_view.h"

struct VLCat3stList;
struct VLShow1st;

// The right side of the category tab: the banner of a top category, and titled groups of tiles that open lists.
class CategoryPage : public ui::ScrollView {
public:
    static constexpr double Width = 236;

    CategoryPage();

    void show(const VLShow1st &category, const VLCat3stList &extras); // The extras may be blank.
    void clear();

private:
    struct Tile {
        QString title;
        QString picture;
        QString link;
        QString categoryName = {};
    };

    void addBanner(const Tile &banner);
    void addGroup(const QString &title, const QList<Tile> &tiles, const Tile &all);
    ui::Control &addLink(QRectF frame, const Tile &tile);

    double bottom_ = 0; // Of what has been added.
};
