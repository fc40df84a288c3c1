/*
 * Lays out an album as table rows of four tiles and keeps the ticks as a set of indexes into the
 * album's photos. A tap on a tile goes through toggle() to tick(), which applies the picker's
 * limit; selectionDidChange() then brings the buttons and the visible tiles into line with the
 * set. Preview and done both turn the set into files with selectedAssets(). The preview loads them
 * into a viewer, while done hands them to the picker, which closes.
 */
#include "features/discover/photos/morvil_assets_controller.h"

#include "features/discover/photos/iwant_page_scroll_view_controller.h"
#include "features/discover/photos/photo_sources.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/toast.h"
#include "kit/view_parts.h"

namespace {

constexpr int PhotosInRow = 4;
constexpr double GridGap = 4;
constexpr double GridSide = 75;

class GridItem : public ui::Control {
public:
    explicit GridItem(int column)
        : Control({ GridGap + column * (GridSide + GridGap), GridGap, GridSide, GridSide })
    {
        add(thumbnail_);
        add(tick_);
    }

    int index() const { return index_; }

    void show(int index, const QString &file, bool isTicked)
    {
        index_ = index;
        // A null file marks a place behind the album's last photo. The tile is hidden and not
        // removed, as the row may be reused where all four places are filled.
        setHidden(file.isNull());
        thumbnail_->setPhoto(file);
        tick_->setImage(isTicked ? "photo_ticked" : "photo_unticked");
    }

private:
    int index_ = 0;
    const Ref<ThumbnailView> thumbnail_ = make<ThumbnailView>(bounds());
    const Ref<ui::ImageView> tick_ = make<ui::ImageView>(QRectF(GridSide - 25, 3, 22, 22));
};

// Keeps its tiles at hand, so that a row can be filled again without building new ones.
struct GridRow : ui::TableCell {
    QList<Ref<GridItem>> items;
};

}

MorvilAssetsController::MorvilAssetsController(AlbumPicker &picker)
    : picker_(&picker)
    , rules_(picker.rules())
{
    navigationItem().setRight({ picker.cancelButton() });
}

void MorvilAssetsController::viewDidLoad()
{
    constexpr double BarHeight = 45;
    view().setBackground(Palette::white);
    view().add(table_).setFrame(view().bounds().adjusted(0, 0, 0, -BarHeight));
    table_->setResizing(ui::FlexibleSize);
    table_->setSeparatorColor(Palette::clear);
    table_->setAllowsSelection(false);
    table_->setDataSource(this);
    // The bar starts where the table ends, so the table must have its frame by now.
    setupToolbarItems(view().add(make<ui::View>(QRectF(0, table_->height(), view().width(), BarHeight))));
}

void MorvilAssetsController::setupToolbarItems(ui::View &bar)
{
    bar.setResizing(ui::FlexibleTop);
    bar.setBackground(Palette::page);
    addBox(bar, { 0, 0, bar.width(), 1 }, Palette::grey(225));

    bar.add(previewButton_).setBackgroundImage("btn_iwant_choose_photo_preview");
    previewButton_->setTitleColor(PostingViolet);
    previewButton_->setTitleColor(Palette::soft, ui::Disabled);
    previewButton_->setEnabled(false);
    previewButton_->on(ui::Tapped, { this, &MorvilAssetsController::onPreviewButtonClicked });

    bar.add(doneButton_).setBackgroundImage("btn_iwant_choose_photo_determine");
    doneButton_->setTitleColor(Palette::grey(255, 110), ui::Disabled);
    doneButton_->on(ui::Tapped, { this, &MorvilAssetsController::onFinishedButtonClicked });
}

void MorvilAssetsController::setAlbum(const device::Album &album)
{
    setTitle(album.name);
    // The ticks are indexes into this list, so it must not change under them. The picker gives a
    // grid its album once and makes a new grid for the next album.
    assets_ = album.photos;
    table_->reload();
    if (assets_.isEmpty())
        VLEmptyView::showFromView(*table_, {}, "没有照片");
}

int MorvilAssetsController::numberOfRows(ui::TableView &, int)
{
    // Rounds up, so a last row that is not full still counts: 9 photos give (9 + 3) / 4 = 3 rows,
    // and none give 0.
    return (assets_.size() + PhotosInRow - 1) / PhotosInRow;
}

double MorvilAssetsController::heightForRow(ui::TableView &, ui::IndexPath)
{
    return GridGap + GridSide;
}

Ref<ui::TableCell> MorvilAssetsController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<GridRow>("Cell", [this](GridRow &row) {
        for (int column = 0; column < PhotosInRow; ++column) {
            GridItem &item = row.content().add(make<GridItem>(column));
            // The handler asks the tile for its index at the time of the tap. An index captured
            // here would be wrong as soon as the row is reused elsewhere.
            item.on(ui::Tapped, { this, [this, &item] { toggle(item.index()); } });
            row.items.append(&item);
        }
    });
    for (int column = 0; column < PhotosInRow; ++column) {
        const int index = path.row * PhotosInRow + column;
        // With 9 photos the third row asks for 8 to 11. value() gives null strings from 9 on, and
        // show() hides those tiles.
        cell->items[column]->show(index, assets_.value(index), ticked_.contains(index));
    }
    return cell;
}

void MorvilAssetsController::toggle(int index)
{
    // erase() returns 1 if the photo was ticked, and tick() is then not called. A refused tick
    // changes nothing, so nothing is redrawn.
    if (ticked_.erase(index) || tick(index))
        selectionDidChange();
}

bool MorvilAssetsController::tick(int index)
{
    // Clearing first makes room, so the check below lets the new tick take the place of the old
    // one.
    if (rules_.most == 1 && rules_.replacesSingleTick)
        ticked_.clear();
    // An index that is already ticked passes even at the limit, so selectAll() can run over
    // earlier ticks without being stopped by them.
    if (rules_.most == 0 || std::ssize(ticked_) < rules_.most || ticked_.contains(index)) {
        ticked_.insert(index);
        return true;
    }
    if (rules_.toastNumber != 0)
        VLToast::showToast(QString("最多只能选择%1张图片").arg(rules_.toastNumber));
    return false;
}

void MorvilAssetsController::selectAll()
{
    // Stops at the first refusal, so the toast comes once at most. With a limit of 3 and photo 5
    // ticked, photos 0 and 1 are added and 2 is refused.
    for (int index = 0; index < assets_.size(); ++index) {
        if (!tick(index))
            break;
    }
    selectionDidChange();
}

void MorvilAssetsController::deselectAll()
{
    ticked_.clear();
    selectionDidChange();
}

void MorvilAssetsController::selectionDidChange()
{
    previewButton_->setEnabled(!ticked_.empty());
    doneButton_->setEnabled(!ticked_.empty());
    doneButton_->setTitle(ticked_.empty() ? QString("确定") : QString("确定(%1)").arg(ticked_.size()));
    // Rows out of sight need no update: cellForRow() reads the ticks when they come back.
    for (const auto &cell : table_->visibleCells()) {
        for (const auto &item : as<GridRow>(cell)->items)
            item->show(item->index(), assets_.value(item->index()), ticked_.contains(item->index()));
    }
}

QStringList MorvilAssetsController::selectedAssets() const
{
    QStringList files;
    // The set is sorted, so the order of ticking doesn't matter: 7, 2, 5 come out as 2, 5, 7.
    for (const int index : ticked_)
        files += assets_[index];
    return files;
}

void MorvilAssetsController::onPreviewButtonClicked()
{
    const auto viewer = make<IWantPageScrollViewController>();
    // Holds a plain pointer, because the action is bound to the viewer below; a strong one would
    // keep a closed viewer until the photos are read.
    const auto show = [viewer = viewer.get()](const PostPhotos &photos) { viewer->setImages(picturesOf(photos)); };
    // The viewer comes up first, still black, and the pictures follow when they are loaded. If it
    // can't be presented, nothing is read.
    if (present(viewer))
        loadPhotos(selectedAssets(), { viewer.get(), show });
}

void MorvilAssetsController::onFinishedButtonClicked()
{
    if (picker_)
        picker_.get()->finish(selectedAssets());
}
