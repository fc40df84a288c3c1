#pragma once

#include "ui/views/image_view.h"

// The ground of every toolbar. Its buttons are ordinary subviews.
class Toolbar : public ui::ImageView {
public:
    explicit Toolbar(QRectF frame = {})
        : ImageView(frame, "Mtitle")
    {
        setInteractive(true);
    }
};
