#include "ui/overlays/tip.h"

#include "device/clipboard.h"
#include "ui/controls/button.h"
#include "ui/touch/keys.h"
#include "ui/views/window.h"

#include <QPainter>

namespace ui {

namespace {

constexpr double ArrowLength = 7;
constexpr double EdgeMargin = 5;
constexpr double TipFadeSeconds = 0.15;

// As large as the window, to hear the touches beside the bubble.
class Tip : public View {
public:
    using View::View;

private:
    void touchBegan(const Touch &) override {}
    void touchMoved(const Touch &) override { removeFromSuperview(); }
    void touchEnded(const Touch &) override { removeFromSuperview(); }
};

class Arrow : public View {
public:
    Arrow(QPointF point, QColor color, TipSide side)
        : View({ point.x() - ArrowLength, point.y() - (side == TipSide::Above ? ArrowLength : 0), 2 * ArrowLength,
            ArrowLength })
        , color_(color)
        , side_(side)
    {
    }

private:
    void paint(QPainter &painter, QSizeF size) override
    {
        const double base = side_ == TipSide::Above ? 0 : size.height();
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);
        painter.setBrush(color_);
        painter.drawPolygon(QPolygonF({ { 0, base }, { size.width(), base }, { ArrowLength, size.height() - base } }));
    }

    const QColor color_;
    const TipSide side_;
};

}

void showTip(const Ref<View> &content, QColor color, QPointF inWindow, TipSide side)
{
    closeTip();
    const double rightmost = window().width() - EdgeMargin - content->width();
    const QPointF corner(std::max(EdgeMargin, std::min(inWindow.x() - content->width() / 2, rightmost)),
        inWindow.y() + (side == TipSide::Above ? -ArrowLength - content->height() : ArrowLength));

    Tip &tip = window().add(make<Tip>(window().bounds()));
    Keys::setRole(tip, Keys::Role::Cancel);
    tip.add(make<Arrow>(inWindow, color, side));
    View &bubble = tip.add(make<View>(QRectF(corner, content->size())));
    bubble.setBackground(color);
    bubble.setRadius(3);
    bubble.setClips(true);
    bubble.add(content).setFrame(bubble.bounds());
    tip.setAlpha(0);
    animate(TipFadeSeconds, [&] { tip.setAlpha(1); });
}

void showCopyMenu(const QString &text, QPointF inWindow)
{
    const auto copy = [text] {
        device::copyText(text);
        closeTip();
    };
    const auto button = make<Button>(QRectF(0, 0, 60, 34), "拷贝", 14);
    button->on(Tapped, { button.get(), copy });
    showTip(button, QColor(30, 30, 30), inWindow, TipSide::Above);
}

void closeTip()
{
    for (const Ref<View> &view : window().subviews()) {
        if (as<Tip>(view))
            view->removeFromSuperview();
    }
}

}
