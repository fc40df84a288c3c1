/*
 * Lays out one row and turns touches on it into taps for the table. placeParts() sets the frames
 * of content and accessory from the cell's size and from how far the delete parts have moved
 * things. Highlight and selection are separate flags, but both are shown through showSelection().
 * A touch that the table lets highlight the cell is remembered in pressPoint_ until it ends or is
 * cancelled; others go on to View.
 */
#include "ui/tables/table_cell.h"

#include "ui/controls/control.h"
#include "ui/tables/parts/table_deletion.h"
#include "ui/tables/table_view.h"
#include "ui/touch/gesture.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

#include <QLineF>

namespace ui {

namespace {

constexpr double AccessoryMargin = 15;

// Controls show a finger of their own, and the rows of a table inside have their own selection.
void highlightPartsOf(const View &view, bool highlighted)
{
    for (const auto &part : view.subviews()) {
        if (const auto label = as<Label>(part))
            label->setHighlighted(highlighted);
        else if (const auto image = as<ImageView>(part))
            image->setHighlighted(highlighted);
        if (!as<Control>(part) && !as<TableView>(part))
            highlightPartsOf(*part, highlighted);
    }
}

}

// Carries the selection's colour, so that a background given to the content doesn't hide it.
class TableCell::Content : public View {
public:
    void showSelection(QColor color, bool isShown)
    {
        // Made when first needed, and transparent, so that its first appearance can fade in too.
        if (!selection_) {
            selection_ = make<View>(cellBounds_);
            selection_->setAlpha(0);
            addOrnament(selection_, Ornament::UnderSubviews);
        }
        // The colour changes at once; only the alpha takes part in a surrounding animation.
        withoutAnimation([&] { selection_->setBackground(color); });
        selection_->setAlpha(isShown);
    }

    void setCellBounds(QRectF bounds)
    {
        cellBounds_ = bounds;
        if (selection_)
            selection_->setFrame(bounds);
    }

private:
    Ref<View> selection_;
    QRectF cellBounds_;
};

TableCell::TableCell()
    : View({ 0, 0, 320, StandardHeight })
    , content_(make<Content>())
{
    setBackground(Qt::white);
    add(content_);
    placeParts();
}

TableCell::~TableCell() = default;

View &TableCell::content()
{
    return *content_;
}

void TableCell::setAccessory(const Ref<View> &view)
{
    // An old accessory that has since been put into another view is left there.
    if (const auto old = std::exchange(accessory_, view); old && old != view && old->superview() == this)
        old->removeFromSuperview();
    insert(view, subviews().size());
    placeParts();
}

void TableCell::setSelectionColor(QColor color)
{
    selectionColor_ = color;
    showSelection();
}

void TableCell::setSeparatorInset(double left)
{
    separatorInset_ = left;
    if (bottomLine_)
        bottomLine_->setFrame({ left, bottomLine_->y(), width() - left, LineWidth });
}

void TableCell::setHighlighted(bool highlighted)
{
    isHighlighted_ = highlighted;
    showSelection();
}

void TableCell::setSelected(bool selected)
{
    isSelected_ = selected;
    showSelection();
}

void TableCell::showSelection()
{
    const bool looksSelected = (isHighlighted_ || isSelected_) && selectionColor_.alpha() > 0;
    // Also called when the look ends, to take the colour away. A cell that never looked selected
    // gets no extra view.
    if (looksSelected || looksSelected_)
        content_->showSelection(selectionColor_, looksSelected);
    // Going from highlighted to selected changes nothing for the labels and images, so they are
    // told only when the look itself changes.
    if (std::exchange(looksSelected_, looksSelected) != looksSelected)
        highlightPartsOf(*this, looksSelected);
}

void TableCell::didResize(QSizeF)
{
    placeParts();
}

void TableCell::placeParts()
{
    const double slide = deletion_ ? deletion_->slide() : 0;
    const double indent = deletion_ ? deletion_->indent() : 0;
    // With a width of 320 and an accessory of 20, the content ends at 285. With a slide of 80 and
    // neither accessory nor indent, it runs from -80 to 240 and so keeps its width of 320.
    double right = width() - slide;
    if (accessory_) {
        right -= AccessoryMargin + accessory_->width();
        accessory_->setFrame({ QPointF(right, (height() - accessory_->height()) / 2), accessory_->size() });
    }
    content_->setCellBounds(bounds());
    content_->setFrame({ indent - slide, 0, right - (indent - slide), height() });
    if (deletion_)
        deletion_->place();
}

void TableCell::setSeparators(const Separators &separators)
{
    const bool areShown = separators.color.alpha() > 0;
    // The line that closes a group runs the full width; otherwise the cell's own inset goes before
    // the table's.
    const double inset = separators.closesGroup ? 0 : separatorInset_.value_or(separators.inset);
    placeLine(topLine_, areShown && separators.opensGroup, { 0, 0, width(), LineWidth }, separators.color);
    placeLine(bottomLine_, areShown, { inset, height() - LineWidth, width() - inset, LineWidth }, separators.color);
}

void TableCell::placeLine(Ref<View> &line, bool isShown, QRectF frame, QColor color)
{
    // A line is made the first time it is wanted, and from then on only hidden.
    if (!line && isShown)
        addOrnament(line = make<View>(frame), Ornament::OverBounds);
    if (!line)
        return;
    line->setHidden(!isShown);
    line->setFrame(frame);
    line->setBackground(color);
}

void TableCell::touchBegan(const Touch &touch)
{
    // The strong reference keeps the table alive while its data source is asked.
    if (const Ref<TableView> table = table_.get(); table && path_ && table->mayHighlight(*path_)) {
        pressPoint_ = touch.inWindow();
        setHighlighted(true);
    } else {
        View::touchBegan(touch);
    }
}

void TableCell::touchMoved(const Touch &touch)
{
    // Once the finger has gone too far, the highlight doesn't come back, but pressPoint_ stays, so
    // the rest of the touch still belongs to the cell.
    if (!pressPoint_)
        View::touchMoved(touch);
    else if (isHighlighted_ && QLineF(*pressPoint_, touch.inWindow()).length() >= Gesture::Slop)
        setHighlighted(false);
}

void TableCell::touchEnded(const Touch &touch)
{
    if (!std::exchange(pressPoint_, std::nullopt))
        return View::touchEnded(touch);
    // Read before the highlight is cleared, since it decides whether this was a tap.
    const bool wasStillPressed = isHighlighted_;
    setHighlighted(false);
    if (const Ref<TableView> table = table_.get(); table && path_ && wasStillPressed)
        table->didTapRow(*path_);
}

void TableCell::touchCancelled()
{
    if (std::exchange(pressPoint_, std::nullopt))
        setHighlighted(false);
    else
        View::touchCancelled();
}

}
