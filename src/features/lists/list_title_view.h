#pragma once

#include "kit/palette.h"
#include "ui/controls/control.h"
#include "ui/views/label.h"

// The title of a product list. It looks like a search field, and says what was found.
class ListTitleView : public ui::Control {
public:
    ListTitleView();

    void showResult(const QString &name, const QString &totalCount); // It is hidden until then.

private:
    const Ref<ui::Label> label_ = make<ui::Label>(QRectF(26, 14, 170, 16), "", 14, Palette::mid);
};
