#pragma once

#include "ui/views/view.h"

// Repeats a picture over its bounds.
class VLTiledBgView : public ui::View {
public:
    explicit VLTiledBgView(const ui::Image &image)
        : tiledImg_(image)
    {
    }

    void setTiledImg(const ui::Image &image); // Spare.

private:
    void paint(QPainter &painter, QSizeF size) override;

    ui::Image tiledImg_;
};
