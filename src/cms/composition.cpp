/*
 * Draws a template's components into a host view, then corrects their positions, because grids may
 * turn out taller than planned. Once all are drawn, views that name another are stacked under it,
 * and each grown view pushes its siblings down, with the stacking repeated after a change.
 * Scrollers measure their content last, when nothing moves any more. Pushes are reckoned from the
 * planned frames, which are kept for that.
 */
#include "cms/composition.h"

#include "cms/components/scroll_view.h"
#include "cms/components/small_views.h"
#include "cms/components/sub_view.h"
#include "cms/components/tile_views.h"
#include "cms/templates/forms.h"

CMSComposition::CMSComposition(
    ui::View &host, const QList<Value> &layoutInfo, const Value &data, const CMSContext &context)
    : host_(host)
{
    for (const Value &compoDic : layoutInfo)
        draw({ compoDic, data }, context);
    for (Piece &piece : pieces_) { // Now, because a view may be stacked under a later one.
        if (!piece.tagAbove.isEmpty())
            piece.above = host_.find(int(integerOf(piece.tagAbove)));
    }

    // The "rect" of a stacked view doesn't say what lies below it, so room is made from where it has come to lie.
    stackAll();
    QList<Piece *> grown;
    for (Piece &piece : pieces_) {
        piece.planned = piece.view->frame().adjusted(0, 0, 0, -piece.growth);
        if (piece.growth > 0)
            grown.append(&piece);
    }
    // Upper grids first, so that a lower one's push includes how far it was moved itself. The
    // pointers stay valid, as pieces_ gets no more entries.
    std::ranges::stable_sort(grown, {}, [](const Piece *piece) { return piece->planned.top(); });
    for (Piece *piece : grown) {
        // Set before the call, so that the view doesn't push itself and no later makeRoomFor()
        // moves it.
        piece->hasRoom = true;
        if (makeRoomFor(*piece))
            stackAll();
    }

    for (const Piece &piece : pieces_) {
        if (const auto scroller = as<CMSScrollView>(piece.view))
            scroller->fixContentSize();
    }
}

bool CMSComposition::isBlank() const
{
    return std::ranges::all_of(
        pieces_, [](const Piece &piece) { return piece.view->size().isEmpty() || as<CMSScrollView>(piece.view); });
}

void CMSComposition::reverseDepth()
{
    for (auto piece = pieces_.crbegin(); piece != pieces_.crend(); ++piece)
        piece->view->bringToFront();
}

void CMSComposition::draw(const CMSComponent &component, const CMSContext &context)
{
    const QString parentTag = component.text("add_totag");
    // A parent must be drawn before its children; if its tag isn't found, the component is
    // dropped.
    ui::View *const parent = parentTag.isEmpty() ? &host_ : host_.find(int(integerOf(parentTag)));
    const Ref<ui::View> view = parent ? ComponentCreator::cmsElementCreatedWithCompoDic(component, context) : nullptr;
    if (!view)
        return;

    if (auto *const scroller = dynamic_cast<CMSScrollView *>(parent))
        scroller->addComponent(view);
    else
        parent->add(view);

    const bool mayGrow = as<CMSTilesView>(view) || as<CMSSubView>(view);
    const double planned = TempleteEngine::combineRectForString(component.text("rect")).height();
    pieces_.append({ view, mayGrow ? view->height() - planned : 0, component.text("depen_totag") });
}

// True if anything has moved or grown. What a neighbour has already pushed as far stays.
bool CMSComposition::makeRoomFor(const Piece &grown)
{
    bool hasChanged = false;
    const QRectF &planned = grown.planned;
    const double push = grown.view->frame().bottom() - planned.bottom();
    for (const Piece &piece : pieces_) {
        ui::View &other = *piece.view;
        if (other.superview() != grown.view->superview() || piece.hasRoom)
            continue;
        const QRectF frame = other.frame();
        const bool isBelow = piece.planned.top() >= planned.bottom() && frame.left() < planned.right()
            && frame.right() > planned.left();
        // Counted from the planned top, with the larger result kept, so pushes don't add up: under
        // two grids side by side that grew by 50 and 30, a view moves by 50. Stacked views are
        // left to stackAll().
        if (isBelow && !piece.above)
            other.setY(std::max(frame.top(), piece.planned.top() + push));
        else if (as<CMSPlainView>(piece.view) && piece.planned.contains(planned)) // Its ground.
            other.setHeight(std::max(frame.bottom(), piece.planned.bottom() + push) - frame.top());
        hasChanged = hasChanged || other.frame() != frame;
    }
    return hasChanged;
}

double CMSComposition::neededHeight() const
{
    constexpr double WidestGap = 10; // Between two blocks of a page. What was planned beyond that is room.
    double needed = 0;
    for (const Piece &piece : pieces_) {
        const double bottom = piece.view->frame().bottom();
        // In a host of 300, a view planned to end at 280 and now ending at 350 needs 360, as the
        // gap of 20 is cut to 10. Ask before the host is resized, because the gap uses its height.
        const double gap = std::min(host_.height() - piece.planned.bottom(), WidestGap);
        if (piece.view->superview() == &host_ && bottom > piece.planned.bottom())
            needed = std::max(needed, bottom + gap);
    }
    return needed;
}

// Views that name each other would never come to rest.
void CMSComposition::stackAll()
{
    // A chain settles in fewer passes than there are pieces, whatever their order, so the limit
    // only cuts off cycles.
    for (qsizetype rounds = pieces_.size(); rounds > 0 && stack();)
        --rounds;
}

// True if anything has moved.
bool CMSComposition::stack()
{
    bool hasMoved = false;
    for (const Piece &piece : pieces_) {
        if (!piece.above || piece.view == piece.above || piece.view->y() == piece.above->frame().bottom())
            continue;
        piece.view->setY(piece.above->frame().bottom());
        hasMoved = true;
    }
    return hasMoved;
}
