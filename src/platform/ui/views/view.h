#pragma once

#include "graphics/image.h"
#include "ui/views/responder.h"

#include <QRectF>
#include <QStringList>

class QPainter;
class QTransform;

namespace ui {

using graphics::Image;

class Motion;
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

inline constexpr Resizing FlexibleSize = FlexibleWidth | FlexibleHeight;

// Numbers, not a matrix, so that a turn keeps its direction. Applied in this order, about the anchor.
struct Transform {
    double turnX = 0; // Radians.
    double turnY = 0;
    double turn = 0;
    double scale = 1;
    QPointF shift = {};
    double perspective = 0; // Such as -0.001.

    bool operator==(const Transform &) const = default;
    bool onlyShifts() const { return turnX == 0 && turnY == 0 && turn == 0 && scale == 1; }
    QTransform matrix() const;
};

// Black, and cast by the view's box with its rounding.
struct Shadow {
    QPointF offset;
    double opacity = 0;
    double radius = 3;
};

// All of a view that can move. Its setters change the model at once; what is shown may still be on its way there.
struct Pose {
    QRectF frame;
    QPointF scroll = {}; // The point of the content that lies at the top left corner.
    double alpha = 1;
    QColor background = Qt::transparent;
    Transform transform = {};

    bool operator==(const Pose &) const = default;
};

// What a view says about its paint(), so that the painter can save work.
struct Painting {
    bool isBlank = false; // Nothing would be drawn.
    size_t sharedKey = 0; // Views of one class, size and key look alike and share one kept picture. 0: its own.
    double overhang = 0; // How far the drawing may reach beyond the bounds.
};

// A rectangle in the tree that the window shows. It has a box, may paint, and holds other views.
class View : public Responder {
public:
    explicit View(QRectF frame = {});
    ~View() override;

    // Later subviews lie on top. Adding takes a view from its old place.
    template <std::derived_from<View> T>
    T &add(const Ref<T> &view)
    {
        insert(view, subviews_.size());
        return *view;
    }
    void add(ViewController &screen); // Its view.
    void insert(const Ref<View> &view, int index);
    void removeFromSuperview();
    void removeSubviews();
    void bringToFront();

    QList<Ref<View>> subviews() const { return subviews_; } // A copy: safe to remove views from.
    View *superview() const { return superview_; }
    bool isInside(const View &view) const; // Also true of the view itself.
    bool isInWindow() const { return isInWindow_; }
    bool isShowing() const; // In the window, and neither hidden nor inside a hidden view.
    View *find(int tag); // This view first, then depth first. Null if there is none.
    int tag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }
    Responder *nextResponder() const override { return superview_; }

    // In the superview, without the transform.
    QRectF frame() const { return pose_.frame; }
    void setFrame(QRectF frame);
    double x() const { return pose_.frame.x(); }
    double y() const { return pose_.frame.y(); }
    double width() const { return pose_.frame.width(); }
    double height() const { return pose_.frame.height(); }
    QSizeF size() const { return pose_.frame.size(); }
    void setX(double x);
    void setY(double y);
    void setWidth(double width);
    void setHeight(double height);
    void setSize(QSizeF size);
    QRectF bounds() const { return { QPointF(), size() }; } // At 0, 0.
    QRectF visibleContent() const { return { pose_.scroll, size() }; } // The bounds, where the subviews' frames count.
    QPointF position() const; // Where the anchor lies in the superview.
    void setPosition(QPointF position);
    void setAnchor(QPointF anchor); // 0 to 1. Moves the picture, not the position.
    void setResizing(Resizing flexible) { resizing_ = flexible; } // What gives way when the superview's size changes.

    // A view's coordinates are those of its subviews' frames: for a scroll view, those of its content.
    QPointF convert(QPointF point, const View *to = nullptr) const; // Null: the window.
    QRectF convert(QRectF rect, const View *to = nullptr) const;
    QPointF fromWindow(QPointF point) const;

    double alpha() const { return pose_.alpha; }
    void setAlpha(double alpha);
    bool isHidden() const { return isHidden_; }
    void setHidden(bool hidden);
    QColor background() const { return pose_.background; }
    void setBackground(QColor color);
    bool clips() const { return clips_; }
    void setClips(bool clips); // Off at first: subviews may stick out.
    void setRadius(double radius); // Rounds background and border; what is painted and the subviews only if it clips.
    void setBorder(double width, QColor color); // Inside the bounds, above the subviews.
    void setShadow(const Shadow &shadow);
    const Transform &transform() const { return pose_.transform; }
    void setTransform(const Transform &transform);

    Pose shown() const; // What the picture shows at this moment.

    bool isInteractive() const { return isInteractive_; }
    void setInteractive(bool interactive) { isInteractive_ = interactive; } // Off: touches fall through all of it.
    virtual View *hitTest(QPointF point); // In its own coordinates. Null if the touch falls through.
    void endEditing(); // Takes the focus from a text field in here.

    void requestLayout();
    void requestDisplay();
    void requestPaint();
    void layoutNow(); // Of all that is flagged in here. Inside animate(), the changes move.
    Image snapshot() const;

    virtual QStringList readableTexts() const { return {}; } // What this view itself gives a customer to read.

protected:
    virtual void layout() {} // Places subviews, before the first showing and after a change of size.
    virtual void display() {} // Builds subviews and sends requests: once, when first shown, and on request.
    virtual Painting painting() const { return {}; } // Asked again after requestPaint().

    virtual void didResize(QSizeF /*oldSize*/) {} // At once, inside setFrame(). Placing belongs into layout().
    virtual void willMoveTo(View * /*superview*/) {} // Null when it leaves.
    virtual void willChangeWindow(bool /*enters*/) {} // It, or a view around it, enters or leaves. Outermost first.
    virtual void didChangeWindow() {} // See isInWindow(). A move inside the window says neither.
    virtual void superviewDidResize() {} // Its frame or content size was set, if only to the same value.
    virtual void superviewDidScroll() {} // Before the scroll view's delegate hears of it.
    virtual void didGainSubview(View & /*view*/) {} // It comes from elsewhere.
    virtual void didLoseSubview() {} // One has left the tree.

    // For scroll views.
    QPointF scroll() const { return pose_.scroll; }
    void setScroll(QPointF offset); // Moves the subviews, and tells nobody.
    void announceResize();
    void announceScroll();

    // A part of this view's own look, such as a scroll indicator: drawn, but never a subview and never touched.
    enum class Ornament { UnderSubviews, OverBounds }; // The first scrolls with the subviews, the second doesn't.
    void addOrnament(const Ref<View> &view, Ornament place);

private:
    friend class Flattener;
    friend class Motion;
    friend class Settler;
    friend class Stage;

    // Only draws, in points from 0, 0; may run at any time. Private, so that no override calls this empty one.
    virtual void paint(QPainter &painter, QSizeF size);

    // What most views do without.
    struct Decoration {
        double radius = 0;
        double borderWidth = 0;
        QColor borderColor;
        Shadow shadow;
        QList<Ref<View>> underSubviews;
        QList<Ref<View>> overBounds;
    };
    Decoration &changeDecoration();
    QList<Ref<View>> children() const; // Subviews and ornaments.

    void detach();
    void requestFrame() const;
    void announceWindowChange(bool enters);
    void markInWindow(bool isInWindow);
    void confirmWindowChange();
    void resizeWithSuperview(QSizeF oldSize, QSizeF newSize);
    QPointF anchorIn(QSizeF size) const;
    QTransform toSuperview() const;
    QTransform toWindow() const;
    void changePose(const Pose &pose);

    Pose pose_;
    QPointF anchor_ { 0.5, 0.5 };
    View *superview_ = nullptr;
    QList<Ref<View>> subviews_;
    std::unique_ptr<Decoration> decoration_;
    std::unique_ptr<Motion> motion_;
    mutable std::unique_ptr<struct PaintState> paintState_;
    Resizing resizing_;
    int tag_ = 0;
    bool isHidden_ = false;
    bool clips_ = false;
    bool isInteractive_ = true;
    bool isInWindow_ = false;
    bool needsLayout_ = true;
    bool needsDisplay_ = true;
};

}
