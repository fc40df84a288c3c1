#include "ui/views/parts/canvas.h"

#include <QPainter>

#include <numeric>
#include <span>

namespace ui {

namespace {

qint64 area(QRect rect)
{
    return qint64(rect.width()) * rect.height();
}

// Gathers what is to be repainted in few rectangles.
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

    QRegion region() const
    {
        qint64 total = 0;
        for (const QRect &rect : rects_)
            total += area(rect);
        return total > area(bounds()) ? bounds() : std::accumulate(rects_.begin(), rects_.end(), QRegion());
    }

private:
    static constexpr qint64 CostOfARectangle = 2000; // In pixels.
    static constexpr size_t MostRectangles = 48;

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

struct Trace {
    quint64 signature;
    QRect visible;
};

// What the items leave within `frame` when they are moved.
std::vector<Trace> traces(const Items &items, QRect frame, QPoint moved = {})
{
    std::vector<Trace> traces;
    traces.reserve(items.size());
    for (const Item &item : items) {
        const Item part { item.visible.translated(moved) & frame, item.color, {}, item.place + moved, item.look,
            item.alpha };
        if (!part.visible.isEmpty())
            traces.push_back({ part.signature(), part.visible });
    }
    return traces;
}

// Items that both lists hold in the same order need no painting. All others do, at their old and their new place.
void addDifferences(Damage &damage, const std::vector<Trace> &before, const std::vector<Trace> &now)
{
    auto unmatched = before.begin();
    for (const Trace &trace : now) {
        const auto same = std::ranges::find(unmatched, before.end(), trace.signature, &Trace::signature);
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
}

// The pictures that have moved by one distance.
struct Move {
    QPoint by;
    QRect bounds; // Where they are now.
    qint64 pixels = 0;
};

// The move that most pixels have made, if it is large enough to pay. A wrong guess costs time, never a wrong picture.
Move largestMove(const Items &before, const Items &now)
{
    constexpr int LeastShare = 5; // Moving a pixel costs about a fifth of painting it.

    std::vector<Move> moves;
    for (const Item &item : now) {
        if (!item.look)
            continue;
        // Pictures repeat from row to row, so the nearest one is taken for its former self.
        std::optional<QPoint> by;
        for (const Item &old : before) {
            const QPoint way = item.place - old.place;
            if (old.look == item.look && (!by || way.manhattanLength() < by->manhattanLength()))
                by = way;
        }
        if (!by || by->isNull())
            continue;
        auto move = std::ranges::find(moves, *by, &Move::by);
        if (move == moves.end())
            move = moves.insert(move, { *by });
        move->bounds |= item.visible;
        move->pixels += area(item.visible);
    }
    const auto largest = std::ranges::max_element(moves, {}, &Move::pixels);
    return largest != moves.end() && largest->pixels * LeastShare > area(largest->bounds) ? *largest : Move();
}

Frame::Change changeBetween(const Items &before, const Items &now, QRect window)
{
    const Move move = largestMove(before, now);
    const QRect moved = move.bounds & window.translated(move.by);

    Damage damage;
    addDifferences(damage, traces(before, moved, move.by), traces(now, moved));
    for (const QRect &rest : QRegion(window) - moved)
        addDifferences(damage, traces(before, rest), traces(now, rest));
    return { moved, move.by, damage.region() };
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

void Canvas::letGo()
{
    for (Item &item : items_)
        item.picture = {};
}

Frame::Change Canvas::show(QSize size, Items items)
{
    dropIdleFills(items);
    const QRect window({}, size);
    const Frame::Change change
        = isShown_ && size == size_ ? changeBetween(items_, items, window) : Frame::Change { .stale = window };
    size_ = size;
    items_ = std::move(items);
    isShown_ = true;
    return change;
}

void Canvas::forget()
{
    isShown_ = false;
}

void Canvas::paint(QPainter &painter, const QRegion &region) const
{
    for (const QRect &area : region)
        paintItems(painter, items_, area);
}

}
