/*
 * Keeps the layers of the screen in one list of subviews, sorted by the level attached to each.
 * put() stores the level before it inserts, because the insertion calls didGainSubview(), which
 * reads it to report what lies above the window to Covers. A turn is nothing but a new size,
 * followed by a notice.
 */
#include "ui/views/parts/stage.h"

#include "base/notices.h"
#include "base/program.h"
#include "device/profile.h"
#include "ui/views/animation.h"
#include "ui/views/frame.h"
#include "ui/views/parts/covers.h"

namespace ui {

Stage::Stage()
    : View({ QPointF(), device::profile().screen })
{
    isInWindow_ = true;
    setBackground(Qt::black);
    Frame::request();
    Program::atFinish(Program::Stage::Screens, [this] {
        for (const auto &view : subviews()) {
            if (view->attached<Level>() == Level::Window)
                view->removeSubviews();
        }
        removeSubviews();
    });
}

void Stage::put(const Ref<View> &view, Level level)
{
    view->attached<Level>() = level;
    // The view itself isn't counted, since insert() detaches it before it uses the index. With
    // Window, Keyboard and Alert present, another Keyboard gets index 2, just below the Alert.
    const auto isBelow = [&](const Ref<View> &other) { return other != view && other->attached<Level>() <= level; };
    insert(view, std::ranges::count_if(subviews(), isBelow));
}

QSizeF Stage::sizeWhen(Qt::ScreenOrientation orientation)
{
    const QSizeF upright = device::profile().screen;
    return orientation == Qt::LandscapeOrientation ? upright.transposed() : upright;
}

Qt::ScreenOrientation Stage::orientation() const
{
    return width() > height() ? Qt::LandscapeOrientation : Qt::PortraitOrientation;
}

void Stage::turn(Qt::ScreenOrientation orientation)
{
    if (orientation == this->orientation())
        return;
    withoutAnimation([&] { setSize(sizeWhen(orientation)); });
    notify(didTurn);
}

void Stage::didGainSubview(View &view)
{
    if (view.attached<Level>() > Level::Window)
        Covers::noteArrival(view);
}

void Stage::didLoseSubview()
{
    Covers::shared().didLoseOne();
}

Stage &stage()
{
    return singleInstance<Stage>();
}

}
