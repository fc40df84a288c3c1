#pragma once

#include "kit/overlays/choice.h"
#include "ui/views/view.h"

// The empty page, with a strip of recommended products below it. The strip leaves if there are none.
class VLEmptyGuessView : public ui::View {
public:
    // One that is already there stays as it is.
    static void showFromView(
        View &host, const ui::Image &image, const QString &message, const Choice &left = {}, const Choice &right = {});
    static void closeFromView(View &host);

    using View::View;

private:
    void superviewDidResize() override { setSize(superview()->size()); }
};
