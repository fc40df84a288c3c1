#pragma once

#include "ui/views/image_view.h"

// What lies over the tabs at launch: the splash, which turns away like a page, and under it the intro of a new version.
// When both have gone it posts AppNotice::openingDidEnd and leaves.
class OpeningView : public ui::View {
public:
    explicit OpeningView(QRectF frame);

private:
    View *hitTest(QPointF point) override;

    void loadIntroView();
    void introViewFinishShowing();
    void pageTurnEffect();
    void turnPage();
    void remove(View &part);

    const Ref<ui::ImageView> defaultImage_ = make<ui::ImageView>(bounds());
    Ref<View> wheelIntroView_;
};
