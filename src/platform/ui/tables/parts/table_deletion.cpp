/*
 * Lets a customer delete a table row, by a swipe to the left or by the minus control of a table in
 * editing mode. Both ways lead to show(), which sets the state, records the confirming row in the
 * table and has the cell place its parts. The button then commits through the table's source.
 * While a row is confirming, the table takes touches outside the button for itself and closes the
 * confirmation.
 */
#include "ui/tables/parts/table_deletion.h"

#include "ui/tables/table_view.h"

namespace ui {

namespace {

constexpr double ControlWidth = 38;
constexpr double DiscSize = 22;
constexpr double ButtonWidth = 74;
constexpr double FlickSpeed = 300;
constexpr double SlideSeconds = 0.25;
const QColor DeleteRed(255, 59, 48);

Ref<Control> makeMinusControl(double height)
{
    const auto control = make<Control>(QRectF(-ControlWidth, 0, ControlWidth, height));
    auto &disc
        = control->add(make<View>(QRectF(ControlWidth - DiscSize - 1, (height - DiscSize) / 2, DiscSize, DiscSize)));
    disc.setResizing(FlexibleTop | FlexibleBottom);
    // Leaves the tap to the control around it, whose whole width of 38 answers.
    disc.setInteractive(false);
    disc.setBackground(DeleteRed);
    disc.setRadius(DiscSize / 2);
    disc.add(make<View>(QRectF(5.5, 10.5, 11, 1.5))).setBackground(Qt::white);
    return control;
}

}

TableCell::Deletion::Deletion(TableCell &cell)
    : cell_(cell)
    , pan_(&addPan(cell, { this, &Deletion::didPan }))
{
    pan_->setDelegate(this);
}

// Most rows are never edited, and go without these.
void TableCell::Deletion::makeParts()
{
    if (control_)
        return;
    cell_.add(control_ = makeMinusControl(cell_.height()));
    control_->on(Tapped, { this, [this] { show(true, true, Animated::Yes); } });
    cell_.add(strip_ = make<View>()).setClips(true);
    strip_->add(button_ = make<Button>(QRectF(), "删除", 17)).setBackground(DeleteRed);
    button_->on(Tapped, { this, &Deletion::commit });
    // Gives new parts their frames at once, even when they are made inside an animation.
    withoutAnimation([this] { place(); });
}

void TableCell::Deletion::leaveCell()
{
    // The gesture goes first, then show() clears the table's note of this row, and only then do
    // the parts leave.
    pan_->removeFromView();
    show(false, false, Animated::No);
    if (control_) {
        control_->removeFromSuperview();
        strip_->removeFromSuperview();
    }
}

TableCell::EditState TableCell::Deletion::state() const
{
    if (showsConfirmation_)
        return showsControl_ ? EditState::ControlAndConfirmation : EditState::Confirmation;
    return showsControl_ ? EditState::Control : EditState::Normal;
}

double TableCell::Deletion::indent() const
{
    return showsControl_ ? ControlWidth : 0;
}

void TableCell::Deletion::show(bool control, bool confirmation, Animated animated)
{
    const Ref<Deletion> keep = this;
    const Ref<TableCell> keepCell = &cell_;
    // Made before the flags change, so that the parts start from the old state and the move below
    // can animate them.
    if (control || confirmation)
        makeParts();
    // Closing clears the table's note only if it names this cell, so another row's confirmation
    // survives.
    if (auto *table = cell_.table_.get(); table && (confirmation || table->confirming_.get() == &cell_))
        table->confirming_ = confirmation ? &cell_ : nullptr;

    const EditState before = state();
    showsControl_ = control;
    showsConfirmation_ = confirmation;
    slide_ = confirmation ? ButtonWidth : 0;
    const auto move = [&] {
        // A swipe that falls back was never a new state, so the cell is only laid out again.
        if (state() != before)
            cell_.willTransitionToState(state());
        cell_.placeParts();
    };
    if (animated == Animated::Yes)
        animate(SlideSeconds, move, { .curve = Curve::EaseOut });
    else
        move();
}

void TableCell::Deletion::place()
{
    if (!control_)
        return;
    const double height = cell_.height();
    control_->setFrame({ indent() - ControlWidth - slide_, 0, ControlWidth, height });
    control_->setAlpha(showsControl_);
    // The strip uncovers the button from the right edge: at a slide of 30 it is 30 wide, and the
    // button at 30 - 74 = -44 shows its last 30 points.
    strip_->setFrame({ cell_.width() - slide_, 0, slide_, height });
    button_->setFrame({ slide_ - ButtonWidth, 0, ButtonWidth, height });
    button_->setAlpha(slide_ > 0);
}

bool TableCell::Deletion::gestureShouldBegin(Gesture &)
{
    // Only a mostly leftward drag counts: (-12, 5) begins, (-4, 9) doesn't. Rows that show the
    // control or the button don't swipe.
    return state() == EditState::Normal && -pan_->translation().x() > std::abs(pan_->translation().y());
}

void TableCell::Deletion::didPan()
{
    if (pan_->isActive()) {
        makeParts();
        slide_ = std::clamp(-pan_->translation().x(), 0.0, ButtonWidth);
        return cell_.placeParts();
    }
    const double speed = pan_->velocity().x();
    // A flick decides by its direction, a slower end by whether more than 37 of 74 is uncovered.
    // So a slide of 20 opens at a speed of -400, and one of 50 closes at +400. A cancelled pan
    // closes in either case.
    const bool opens = std::abs(speed) > FlickSpeed ? speed < 0 : slide_ > ButtonWidth / 2;
    show(showsControl_, opens && pan_->state() == Gesture::Ended, Animated::Yes);
}

void TableCell::Deletion::commit()
{
    // Table and path are taken before closing, which calls out to the cell. A cell without either
    // commits nothing.
    const Ref<TableView> table = cell_.table_.get();
    const auto path = cell_.path_;
    closeConfirmation();
    if (table && path)
        table->source_->commitDeletion(*table, *path);
}

TableCell::EditState TableCell::editState() const
{
    return deletion_ ? deletion_->state() : EditState::Normal;
}

void TableCell::setDeletable(bool deletable)
{
    // The old deletion must take its gesture and parts along before it is replaced. Setting true
    // again therefore also closes an open confirmation.
    if (deletion_)
        deletion_->leaveCell();
    deletion_ = deletable ? make<Deletion>(*this) : nullptr;
    if (deletion_ && table_ && table_.get()->isEditing())
        deletion_->show(true, false, Animated::No);
}

void TableView::setEditing(bool editing, Animated animated)
{
    isEditing_ = editing;
    // Open confirmations close either way. A cell made deletable later reads isEditing() in
    // setDeletable() instead.
    for (const auto &cell : visibleCells()) {
        if (cell->deletion_)
            cell->deletion_->show(editing, false, animated);
    }
}

void TableView::closeConfirmation()
{
    // Relies on leaveCell() to clear confirming_ before a cell gives up its deletion_.
    if (const Ref<TableCell> cell = confirming_.get())
        cell->deletion_->closeConfirmation();
}

// While a row shows "删除", a touch anywhere else only takes that back.
View *TableView::hitTest(QPointF point)
{
    View *hit = ScrollView::hitTest(point);
    // Returning the table brings the touch to touchBegan() below instead of to a cell. A miss
    // stays a miss.
    return hit && confirming_ && !confirming_.get()->deletion_->isButton(hit) ? this : hit;
}

void TableView::touchBegan(const Touch &touch)
{
    closeConfirmation();
    ScrollView::touchBegan(touch);
}

}
