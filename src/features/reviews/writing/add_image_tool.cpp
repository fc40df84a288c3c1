/*
 * Shows the picked photos as a row of square tiles and passes taps on to the delegate. Each change
 * of the list ends in reloadData(), which builds the row anew, so tiles and list stay in step.
 */
#include "features/reviews/writing/add_image_tool.h"

#include "kit/controls/click_image_view.h"

VLAddImageTool::VLAddImageTool(QRectF frame, Weak<VLAddImageToolDelegate> delegate)
    : View(frame)
    , delegate_(std::move(delegate))
{
    reloadData();
}

void VLAddImageTool::addImage(const ui::Image &photo)
{
    if (isFull())
        return;
    // With A to D added the row reads D C B A; the fifth goes to index 4, which gives D C B A E.
    photos_.insert(photos_.size() == MostPhotos - 1 ? photos_.size() : 0, photo);
    reloadData();
}

void VLAddImageTool::removeImage(const ui::Image &photo)
{
    photos_.removeOne(photo);
    reloadData();
}

void VLAddImageTool::reloadData()
{
    // The row must be empty first, since addTile() derives x from the number of tiles: the third
    // lands at 2 * 60 = 120.
    removeSubviews();
    for (const ui::Image &photo : photos_)
        addTile(photo, { this, [this, photo] { delegate_->selectedImage(photo); } });
    if (!isFull())
        addTile("+", { this, [this] { delegate_->addOneImageViewFromSystem(); } });
}

void VLAddImageTool::addTile(const ui::Image &picture, Action<> tapped)
{
    constexpr double Side = 50;
    constexpr double Step = 60;
    auto &tile = add(make<VLClickImageView>(QRectF(Step * subviews().size(), 0, Side, Side)));
    tile.setFit(ui::ImageView::Fill);
    tile.setImage(picture);
    tile.addTarget({ this, [tapped] { tapped(); } });
}
