#pragma once

#include "ui/entry/parts/key_layout.h"
#include "ui/views/view.h"

namespace ui {

// The picture of one key. It gives nothing to read: a "1" on a key says nothing about a screen.
class KeyCap : public View {
public:
    enum Look { Light, Dark, Main, Disabled };

    KeyCap(const Key &key, Look look);

    const Key &key() const { return key_; }
    bool isEnabled() const { return look_ != Disabled; }
    void setPressed(bool pressed);

private:
    Painting painting() const override;
    void paint(QPainter &painter, QSizeF size) override;

    QColor faceColor() const;
    QColor legendColor() const;

    const Key key_;
    const Look look_;
    bool isPressed_ = false;
};

}
