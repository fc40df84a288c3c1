/*
 * Hands out a drawn picture again while its slot and look both match, and draws it anew otherwise.
 * A list sorted by last use and a map into it change together, with a byte count that drives
 * eviction from the old end. On a miss, get() takes the slot's old picture out, reuses its memory
 * or that of an idle one, and files the result in front.
 */
#include "ui/views/parts/kept_pictures.h"

#include "ui/views/frame.h"

#include <QPainter>

#include <list>
#include <unordered_map>

namespace ui::KeptPictures {

namespace {

constexpr qsizetype MostBytes = 48 << 20;
constexpr quint64 FramesUntilIdle = 10;

struct Entry {
    quint64 slot;
    quint64 look;
    QImage picture;
    quint64 lastFrame = Frame::count();
};

struct Store {
    std::list<Entry> entries; // The one used last comes first.
    std::unordered_map<quint64, std::list<Entry>::iterator> bySlot;
    qsizetype bytes = 0;

    QImage take(quint64 slot)
    {
        const auto found = bySlot.extract(slot);
        if (!found)
            return {};
        QImage picture = std::move(found.mapped()->picture);
        entries.erase(found.mapped());
        bytes -= picture.sizeInBytes();
        return picture;
    }

    // Fresh memory costs more than the painting, so a row that scrolls in gets that of a row that has scrolled out.
    QImage takeIdle(QSize size)
    {
        const quint64 now = Frame::count();
        // The order of the list lets the walk from the back stop at the first entry that isn't
        // idle. One last used in frame 100 is idle from frame 111 on.
        for (auto old = entries.rbegin(); old != entries.rend() && old->lastFrame + FramesUntilIdle < now; ++old) {
            // While a caller still holds a copy, the picture isn't detached and must not be
            // painted over.
            if (old->picture.size() == size && old->picture.isDetached())
                return take(old->slot);
        }
        return QImage(size, QImage::Format_ARGB32_Premultiplied);
    }
};

Store &store()
{
    static auto *const store = new Store;
    return *store;
}

}

QImage get(quint64 slot, quint64 look, QSize size, const std::function<void(QPainter &)> &draw)
{
    Store &kept = store();
    // The size isn't compared, so the look has to cover it.
    if (const auto found = kept.bySlot.find(slot); found != kept.bySlot.end() && found->second->look == look) {
        kept.entries.splice(kept.entries.begin(), kept.entries, found->second);
        found->second->lastFrame = Frame::count();
        return found->second->picture;
    }

    QImage picture = kept.take(slot);
    if (picture.size() != size || !picture.isDetached())
        picture = kept.takeIdle(size);
    if (picture.isNull())
        return {};
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    draw(painter);
    painter.end();

    kept.take(slot); // Drawing may have taken a snapshot that filled it.
    kept.bySlot[slot] = kept.entries.insert(kept.entries.begin(), { slot, look, picture });
    kept.bytes += picture.sizeInBytes();
    // A picture above the limit by itself is dropped too, yet the caller's copy stays valid: 4000
    // by 4000 pixels take 64,000,000 bytes of the 50,331,648 allowed.
    while (kept.bytes > MostBytes)
        kept.take(kept.entries.back().slot);
    return picture;
}

void drop(quint64 slot)
{
    store().take(slot);
}

void clear()
{
    store() = {};
}

}
