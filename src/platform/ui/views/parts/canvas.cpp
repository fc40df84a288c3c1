#include "ui/views/parts/canvas.h"

#include <QPainter>

#include <span>

namespace ui {

namespace {

// Rectangles to repaint. They may overlap, since each is painted from the ground up.
class Damage {
public:
    void add(QRect rect)
    {
        for (QRect &known : rects_) {
            // One larger rectangle is cheaper than two, unless it holds much that hasn't changed.
            if (const QRect both = known | rect; area(both) <= area(known) + area(rect) + CostOfARectangle) {
                known = both;
                return;
            }
        }
        rects_.push_back(rect);
        if (rects_.size() > MostRectangles)
            rects_ = { bounds() };
    }

    std::vector<QRect> rects() const
    {
        qint64 total = 0;
        for (const QRect &rect : rects_)
            total += area(rect);
        return total > area(bounds()) ? std::vector { bounds() } : rects_;
    }

private:
    static constexpr qint64 CostOfARectangle = 2000; // In pixels.
    static constexpr size_t MostRectangles = 48;

    static qint64 area(QRect rect) { return qint64(rect.width()) * rect.height(); }

    QRect bounds() const
    {
        QRect all;
        for (const QRect &rect : rects_)
            all |= rect;
        return all;
    }

    std::vector<QRect> rects_;
};

// A white row on a white table changes nothing, so it must not count as damage when it moves.
void dropIdleFills(Items &items)
{
    auto end = items.begin();
    for (Item &item : items) {
        if (item.isOpaqueFill()) {
            const auto bottom = std::make_reverse_iterator(items.begin());
            const auto below = std::find_if(std::make_reverse_iterator(end), bottom,
                [&](const Item &other) { return other.visible.intersects(item.visible); });
            if (below != bottom && below->isOpaqueFill() && below->color == item.color
                && below->visible.contains(item.visible))
                continue;
        }
        std::swap(*end++, item);
    }
    items.erase(end, items.end());
}

}

void paintItems(QPainter &painter, const Items &items, QRect area)
{
    const auto ground = std::find_if(items.rbegin(), items.rend(),
        [&](const Item &item) { return item.isOpaqueFill() && item.visible.contains(area); });

    painter.setOpacity(1);
    painter.setCompositionMode(QPainter::CompositionMode_Source);
    painter.fillRect(area, QColor::fromRgba(ground == items.rend() ? 0 : ground->color));
    painter.setCompositionMode(QPainter::CompositionMode_SourceOver);

    for (const Item &item : std::span(ground.base(), items.end())) {
        const QRect part = item.visible & area;
        if (part.isEmpty())
            continue;
        painter.setOpacity(item.alpha / 255.0);
        if (item.look)
            painter.drawImage(part.topLeft(), item.picture, part.translated(-item.place));
        else
            painter.fillRect(part, QColor::fromRgba(item.color));
    }
}

// Items that both lists hold in the same order need no painting. All others do, at their old and their new place.
std::vector<QRect> Canvas::damageBetween(const std::vector<Trace> &before, const std::vector<Trace> &now)
{
    Damage damage;
    auto unmatched = before.begin();
    for (const Trace &trace : now) {
        const auto same
            = std::find_if(unmatched, before.end(), [&](const Trace &old) { return old.signature == trace.signature; });
        if (same == before.end()) {
            damage.add(trace.visible);
            continue;
        }
        for (const Trace &gone : std::span(unmatched, same))
            damage.add(gone.visible);
        unmatched = same + 1;
    }
    for (const Trace &gone : std::span(unmatched, before.end()))
        damage.add(gone.visible);
    return damage.rects();
}

QRegion Canvas::show(QSize size, Items items)
{
    dropIdleFills(items);
    std::vector<Trace> traces;
    traces.reserve(items.size());
    for (const Item &item : items)
        traces.push_back({ item.signature(), item.visible });

    if (pixels_.size() != size) {
        pixels_ = QImage(size, QImage::Format_RGB32);
        forget();
    }
    const auto damage = shown_.empty() ? std::vector { pixels_.rect() } : damageBetween(shown_, traces);
    shown_ = std::move(traces);
    if (damage.empty())
        return {};

    QPainter painter(&pixels_);
    QRegion region;
    for (const QRect &area : damage) {
        paintItems(painter, items, area);
        region += area;
    }
    return region;
}

void Canvas::forget()
{
    shown_.clear();
}

}
