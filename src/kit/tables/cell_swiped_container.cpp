#include "kit/tables/cell_swiped_container.h"

static constexpr double FlickSpeed = 500;
static constexpr double FlickSeconds = 0.1;
static constexpr double SlideSeconds = 0.2;
static constexpr double UnstretchSeconds = 0.25;

VLCellSwipedContainer::VLCellSwipedContainer(QRectF frame)
    : View(frame)
    , pan_(&ui::addPan(*this, { this, &VLCellSwipedContainer::handlePan }))
{
    add(topContainer_).setResizing(ui::FlexibleSize);
    pan_->setDelegate(this);
}

void VLCellSwipedContainer::setContentView(const Ref<View> &view)
{
    if (const auto old = std::exchange(contentView_, view))
        old->removeFromSuperview();
    if (!view)
        return;
    topContainer_->add(view).setFrame(bounds());
    view->setResizing(ui::FlexibleSize);
}

void VLCellSwipedContainer::setBottomView(const Ref<View> &view)
{
    if (const auto old = std::exchange(bottomView_, view))
        old->removeFromSuperview();
    if (!view)
        return;
    view->setFrame({ width() - view->width(), 0, view->width(), height() });
    view->setResizing(ui::FlexibleLeft | ui::FlexibleHeight);
    insert(view, 0);
}

void VLCellSwipedContainer::setContainerEditing(bool editing, ui::Animated animated)
{
    slide(editing, animated == ui::Animated::Yes ? SlideSeconds : 0);
}

void VLCellSwipedContainer::slide(bool opens, double seconds)
{
    editing_ = opens;
    ui::animate(seconds, [&] { topContainer_->setX(opens ? openX() : 0); });
}

bool VLCellSwipedContainer::gestureShouldBegin(ui::Gesture &)
{
    return swipedEnable_ && bottomView_ && std::abs(pan_->translation().x()) > std::abs(pan_->translation().y());
}

void VLCellSwipedContainer::handlePan(ui::PanGesture &pan)
{
    const double x = pan.in(*this).x();
    const double step = x - std::exchange(lastX_, x);
    if (pan.state() == ui::Gesture::Changed)
        follow(step);
    else if (!pan.isActive())
        settle(pan.velocity().x());
}

void VLCellSwipedContainer::follow(double step)
{
    if (!contentView_ || contentView_->x() == 0)
        topContainer_->setX(std::clamp(topContainer_->x() + step, openX(), 0.0));

    // Beyond open, the content itself gives a little.
    const double mostStretch = std::max(width() + openX(), 0.0) / 2;
    if (contentView_ && topContainer_->x() == openX())
        contentView_->setX(std::clamp(contentView_->x() + step, -mostStretch, 0.0));
}

void VLCellSwipedContainer::settle(double velocity)
{
    if (std::abs(velocity) > FlickSpeed)
        slide(velocity < 0, FlickSeconds);
    else
        slide(topContainer_->x() < openX() / 2, SlideSeconds);
    if (contentView_)
        ui::animate(UnstretchSeconds, [this] { contentView_->setX(0); });
    swiped_(editing_);
}
