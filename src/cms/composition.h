#pragma once

#include "cms/component_creator.h"

// Builds the components of one template into a view, and settles where they lie.
class CMSComposition {
public:
    CMSComposition(ui::View &host, const QList<Value> &layoutInfo, const Value &data, const CMSContext &context);

    double neededHeight() const; // For what grids have grown or pushed down. 0 if there is none.
    bool isBlank() const; // There is nothing, or only a scroller with nothing in it.
    void reverseDepth(); // Earlier components lie above later ones, so that their shadows show.

private:
    struct Piece {
        Ref<ui::View> view;
        double growth; // Beyond its "rect".
        QString tagAbove;
        const ui::View *above = nullptr; // The view with that tag, under which it is stacked.
        QRectF planned = {}; // Where it lay before room was made, without its growth.
        bool hasRoom = false;
    };

    void draw(const CMSComponent &component, const CMSContext &context);
    bool makeRoomFor(const Piece &grown);
    void stackAll();
    bool stack();

    ui::View &host_;
    QList<Piece> pieces_;
};
