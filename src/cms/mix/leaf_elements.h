#pragma once

#include "cms/mix/element.h"
#include "core/images/url_image_view.h"
#include "ui/controls/button.h"
#include "ui/views/label.h"

// The elements of a channel that hold no others. docs/channels.md lists their keys.

class MIXLabel : public ui::Label, public MIXElement {
public:
    void fillingDataForUI(const MIXCompo &compo) override;

private:
    void addStrikeLine(QColor color);
};

class MIXButton : public ui::Button, public MIXElement {
public:
    void fillingDataForUI(const MIXCompo &compo) override;

private:
    void fillTitle(const MIXCompo &compo);
    void setChosenBackground(const ui::Image &image);
    void updateLayer(const ui::Image &photo);
};

class MIXImageView : public VLURLImageView, public VLURLImageViewDelegate, public MIXElement {
public:
    void fillingDataForUI(const MIXCompo &compo) override;

private:
    void vlURLImageViewDidTap(VLURLImageView &, QPointF, const ui::Image &) override { actionForUrl(linkURL()); }
};

// A gap, maybe between two hairlines.
class MIXSpecialView : public ui::View, public MIXElement {
public:
    void fillingDataForUI(const MIXCompo &compo) override;
};

// A dashed line from the top left to the bottom right corner.
class MIXSpecialLineView : public ui::View, public MIXElement {
public:
    void fillingDataForUI(const MIXCompo &compo) override;

private:
    void paint(QPainter &painter, QSizeF size) override;

    bool isDashed_ = false;
};
