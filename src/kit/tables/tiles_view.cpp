/*
 * Places tiles from left to right in rows inside a scroll view, and keeps content only in those
 * near the visible part. reloadTiles() asks the source for each view once to learn its size, and
 * addTile() fixes its place. While scrolling, distant tiles drop their content and returning ones
 * ask the source again by index. Pulling down or reaching the footer triggers the delegate, and
 * isLoading_ holds back further triggers until doneLoading().
 */
#include "kit/tables/tiles_view.h"

#include "kit/palette.h"
#include "kit/tables/tiles_footer.h"
#include "ui/controls/control.h"

// Keeps a tile's place, also while it has no content.
class VLTilesView::Tile : public ui::Control {
public:
    Tile(QRectF frame, int index, bool darkens)
        : Control(frame)
        , index(index)
        , darkens_(darkens)
    {
    }

    Ref<View> content() const { return content_; }
    void setContent(const Ref<View> &content)
    {
        if (const auto old = std::exchange(content_, content))
            old->removeFromSuperview();
        // The content takes the tile's size, so a view of another size on a later request does not
        // disturb the layout.
        if (content)
            add(content).setFrame(bounds());
    }

    const int index;

private:
    void stateDidChange() override
    {
        if (const auto old = std::exchange(cover_, nullptr))
            old->removeFromSuperview();
        if (darkens_ && isHighlighted())
            add(cover_ = make<View>(bounds())).setBackground(Palette::grey(85, 128));
    }

    // Fixed when the tile is made, so setShadowEnabled() shows from the next reloadTiles().
    const bool darkens_;
    Ref<View> content_;
    Ref<View> cover_;
};

VLTilesView::VLTilesView(QRectF frame)
    : View(frame)
    , moreView_(make<TilesFooter>(width()))
{
    add(contentView_).setResizing(ui::FlexibleSize);
    contentView_->setAlwaysBounces(Qt::Vertical);
    contentView_->setDeceleratesFast(true);
    contentView_->setContentSize(size());
    contentView_->setDelegate(this);
    contentView_->add(headerLogoView_);
    contentView_->add(footerLogoView_);
    dragRefreshControll_->on(ui::Changed, { this, &VLTilesView::dragRefreshAction });
}

// Defined here, where Tile and TilesFooter are complete types.
VLTilesView::~VLTilesView() = default;

void VLTilesView::setRefreshEnabled(bool enabled)
{
    keepInside(*contentView_, dragRefreshControll_, enabled);
    keepInside(*contentView_, headerLogoView_, !enabled);
}

void VLTilesView::setLoadMoreEnabled(bool enabled)
{
    keepInside(*contentView_, moreView_, enabled);
    keepInside(*contentView_, footerLogoView_, !enabled);
    // Comes last, because the height counts the footer only while it has a superview.
    fixContentSize();
}

void VLTilesView::setMoreFooterStyle(bool isLoading)
{
    moreView_->setStyle(isLoading ? TilesFooter::Loading : TilesFooter::End);
}

void VLTilesView::reloadTiles()
{
    const Ref<VLTilesView> keep = this;
    for (const auto &tile : std::exchange(tiles_, {}))
        tile->removeFromSuperview();
    // Reset before the layout, which reads both while it adds tiles.
    tallestTile_ = tilesBottom_ = 0;

    const int count = source_->numberOfTilesInTilesView(*this);
    for (int index = 0; index < count; ++index) {
        const auto content = source_->viewForIndex(*this, index);
        // A skipped view still uses up its index, so a tile's index can differ from its place in
        // tiles_. With a width of 320 and an x_offset of 10, views wider than 300 are left out.
        if (content && !content->size().isNull() && content->width() <= width() - 2 * params_.x_offset)
            addTile(index, content);
    }
    fixContentSize();
    doneLoading();
}

QRectF VLTilesView::rectForTile(QSizeF size) const
{
    if (tiles_.isEmpty())
        return { QPointF(params_.x_offset, params_.y_offset), size };
    // With a width of 320 and 10 for both x_offset and x_blank, tiles 140 wide lie at 10 and 160.
    // A third would end at 450, beyond 310, so it opens a row below the lowest tile so far.
    const QRectF beside(tiles_.last()->frame().topRight() + QPointF(params_.x_blank, 0), size);
    if (beside.right() <= width() - params_.x_offset)
        return beside;
    return { QPointF(params_.x_offset, tilesBottom_ + params_.y_blank), size };
}

void VLTilesView::addTile(int index, const Ref<View> &content)
{
    const auto tile = make<Tile>(rectForTile(content->size()), index, shadowEnabled_);
    // Must precede the visibility check, whose margin is the tallest tile.
    tallestTile_ = std::max(tallestTile_, tile->height());
    tilesBottom_ = std::max(tilesBottom_, tile->frame().bottom());
    if (checkTileRectIsVisible(tile->frame()))
        tile->setContent(content);
    // Holds a plain pointer, as a Ref kept in the tile's own handler would keep the tile alive for
    // good.
    const auto select = [this, tile = tile.get()] {
        if (const auto content = tile->content())
            delegate_->tilesViewDidSelect(*content, tile->index);
    };
    tile->on(ui::Tapped, { this, select });
    contentView_->add(tiles_.emplaceBack(tile));
}

bool VLTilesView::checkTileRectIsVisible(QRectF rect) const
{
    // Pulled below the top, the offset is negative. Taking it as 0 keeps the lower tiles filled
    // meanwhile.
    const double top = std::max(contentView_->contentOffset().y(), 0.0);
    // The margin lets any tile that touches the visible part pass, even one that is only partly
    // inside.
    return rect.top() >= top - tallestTile_ && rect.bottom() <= top + height() + tallestTile_;
}

void VLTilesView::fixReuseableTiles()
{
    // Loops over a copy, since the source may change tiles_ while it is asked. If it returns null,
    // the tile stays empty and is asked for again at the next scroll.
    for (const auto &tile : QList(tiles_)) {
        if (!checkTileRectIsVisible(tile->frame()))
            tile->setContent(nullptr);
        else if (!tile->content())
            tile->setContent(source_->viewForIndex(*this, tile->index));
    }
}

void VLTilesView::fixContentSize()
{
    // A short board puts the footer just below the visible part: at height 480 with tiles down to
    // 300, it sits at 480 and the content is 520 high.
    const double bottom = tilesBottom_ > height() ? tilesBottom_ + params_.tail_blank : height();
    moreView_->setY(bottom);
    contentView_->setContentSize({ width(), bottom + (moreView_->superview() ? TilesFooter::Height : 0) });
}

void VLTilesView::trigger(ListTrigger trigger)
{
    // Set before the call, so a delegate that calls doneLoading() at once really ends the waiting.
    if (!std::exchange(isLoading_, true))
        delegate_->tilesViewDidTrigger(trigger);
}

void VLTilesView::doneLoading()
{
    const Ref<VLTilesView> keep = this;
    dragRefreshControll_->endRefreshing();
    isLoading_ = false;
}

void VLTilesView::dragRefreshAction()
{
    // The board is already waiting and no new trigger will follow, so the control is stopped here.
    if (isLoading_)
        dragRefreshControll_->endRefreshing();
    else
        trigger(ListTrigger::Refresh);
}

void VLTilesView::didScroll(ui::ScrollView &board)
{
    fixReuseableTiles();
    delegate_->tilesViewDidScroll(*this);
    // True on each scroll event while the footer shows; trigger() lets only the first through
    // until loading is done.
    if (moreView_->superview() && board.visibleContent().bottom() > moreView_->y())
        trigger(ListTrigger::LoadMore);
}

void VLTilesView::didEndDragging(ui::ScrollView &, bool willDecelerate)
{
    delegate_->tilesViewDidEndDragging(*this, willDecelerate);
}

void VLTilesView::didEndDecelerating(ui::ScrollView &)
{
    delegate_->tilesViewDidEndDecelerating(*this);
}
