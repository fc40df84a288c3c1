#pragma once

#include "graphics/image.h"
#include "ui/responder.h"

#include <QRectF>

class QPainter;

namespace ui {

using graphics::Image;

class ViewController;

enum Flexible {
    FlexibleLeft = 1,
    FlexibleWidth = 2,
    FlexibleRight = 4,
    FlexibleTop = 8,
    FlexibleHeight = 16,
    FlexibleBottom = 32,
};
Q_DECLARE_FLAGS(Resizing, Flexible)
Q_DECLARE_OPERATORS_FOR_FLAGS(Resizing)

// Numbers, not a matrix, so that a turn keeps its direction. Applied in this order, about the anchor.
struct Transform {
    double turnX = 0; // Radians.
    double turnY = 0;
    double turn = 0;
    double scale = 1;
    QPointF shift = {};
    double perspective = 0; // Such as -0.001.
};

struct Shadow {
    QPointF offset;
    double opacity;
    double radius = 3;
};

class View : public Responder {
public:
    explicit View(QRectF frame = {});
    ~View() override;

    // Later subviews lie on top. Adding takes a view from its old place.
    template <std::derived_from<View> T>
    T &add(const Ref<T> &view)
    {
        insert(view, subviews().size());
        return *view;
    }
    void add(ViewController &screen); // Its view.
    void insert(const Ref<View> &view, int index);
    void removeFromSuperview();
    void removeSubviews();
    void swapSubviews(int one, int other);
    void bringToFront();

    QList<Ref<View>> subviews() const; // A copy: safe to remove views from.
    View *superview() const;
    View *find(int tag); // This view first, then depth first. Null if there is none.
    int tag() const;
    void setTag(int tag);
    Responder *nextResponder() const override;

    // In the superview, without the transform.
    QRectF frame() const;
    void setFrame(QRectF frame);
    double x() const;
    double y() const;
    double width() const;
    double height() const;
    void setX(double x);
    void setY(double y);
    void setWidth(double width);
    void setHeight(double height);
    QRectF bounds() const; // At 0, 0.
    QPointF position() const; // Where the anchor lies in the superview.
    void setPosition(QPointF position);
    void setAnchor(QPointF anchor); // 0 to 1. Moves the picture, not the position.
    void setResizing(Resizing flexible); // What gives way when the superview's size changes.

    QPointF convert(QPointF point, const View *to = nullptr) const; // Null: the window.
    QRectF convert(QRectF rect, const View *to = nullptr) const;

    double alpha() const;
    void setAlpha(double alpha);
    bool isHidden() const;
    void setHidden(bool hidden);
    QColor background() const;
    void setBackground(QColor color);
    void setClips(bool clips); // Off at first: subviews may stick out.
    void setRadius(double radius);
    void setBorder(double width, QColor color);
    void setShadow(const Shadow &shadow);
    void setTransform(const Transform &transform);

    void setInteractive(bool interactive); // Off: touches fall through, also past the subviews.
    void endEditing(); // Takes the focus from a text field in here.

    void requestLayout();
    void requestDisplay();
    void requestPaint();
    Image snapshot() const;

protected:
    virtual void layout() {} // Places subviews, before the first showing and after a change of size.
    virtual void display() {} // Builds subviews and sends requests: once, when first shown, and on request.
    virtual void paint(QPainter &, QSizeF) {} // Only draws. May run at any time.

    virtual void willMoveTo(View * /*superview*/) {} // Null when it leaves.
    virtual void superviewDidResize() {} // Its frame or content size was set, if only to the same value.
    virtual void superviewDidScroll() {} // Before the scroll view's delegate hears of it.
};

}
