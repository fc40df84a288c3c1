#pragma once

#include "cms/component_creator.h"

// Builds the components of one template into a view, and settles where they lie.
class CMSComposition {
public:
    CMSComposition(ui::View &host, const QList<Value> &layoutInfo, const Value &data, const CMSContext &context);

    double growth() const { return growth_; } // By how much grids have made the host's content higher than planned.
    bool isBlank() const; // There is nothing, or only a scroller with nothing in it.
    void reverseDepth(); // Earlier components lie above later ones, so that their shadows show.

private:
    struct Piece {
        Ref<ui::View> view;
        double growth; // Beyond its "rect".
        QString tagAbove; // Of the view that it is stacked under.
    };

    void draw(const CMSComponent &component, const CMSContext &context);
    bool makeRoomFor(const Piece &grown);
    const ui::View *viewAbove(const Piece &piece) const;
    void stackAll();
    bool stack();

    ui::View &host_;
    QList<Piece> pieces_;
    double growth_ = 0;
};
