/*
 * Shows the photos of a post as a strip of buttons that is built anew from photos_ at each layout.
 * Adding and deleting change the list and then ask for a layout, so the cells never have to be
 * patched one by one. The cell behind the last photo opens a sheet with camera and album, and both
 * bring their photos back through addImages().
 */
#include "features/discover/posting/image_selector_view.h"

#include "features/discover/photos/iwant_page_scroll_view_controller.h"
#include "kit/dialogs/action_sheet.h"
#include "kit/palette.h"
#include "ui/controls/button.h"
#include "ui/views/window.h"

ImageSelectorView::ImageSelectorView(QRectF frame, ui::ViewController &root)
    : View(frame)
    , root_(&root)
{
    setBackground(Palette::white);
}

void ImageSelectorView::addImages(const PostPhotos &photos)
{
    if (photos_.size() + photos.size() > MostPhotosInPost)
        return;
    photos_ += photos;
    requestLayout();
}

void ImageSelectorView::layout()
{
    removeSubviews();
    // Goes one past the photos for the adding cell: 3 photos give cells 0 to 3. With 6 the second
    // condition ends the loop at 5, and there is no adding cell.
    for (int index = 0; index <= photos_.size() && index < MostPhotosInPost; ++index)
        addCell(index);
}

void ImageSelectorView::addCell(int index)
{
    constexpr int InLine = 4;
    constexpr double Side = PostPhoto::ThumbnailSide;
    auto &cell = add(make<ui::Button>(QRectF(index % InLine * 80 + 4, index / InLine * 80 + 4, Side, Side)));
    if (index == photos_.size()) {
        cell.setImage("icon_iwant_write_photo_add");
        return cell.on(ui::Tapped, { this, &ImageSelectorView::offerSources });
    }
    cell.on(ui::Tapped, { this, [this, index] { showPhoto(index); } });
    cell.add(make<ui::ImageView>(cell.bounds(), photos_[index].thumbnail)).setFit(ui::ImageView::Fill);
    auto &deleteButton = cell.add(make<ui::Button>(QRectF(45, 4, 27, 27)));
    deleteButton.setImage("icon_iwant_choose_photo_closed");
    deleteButton.on(ui::Tapped, { this, [this, index] { deletePhoto(index); } });
}

void ImageSelectorView::showPhoto(int index)
{
    const auto viewer = make<IWantPageScrollViewController>();
    if (root_ && root_.get()->present(viewer))
        viewer->setImages(picturesOf(photos_), index);
}

void ImageSelectorView::deletePhoto(int index)
{
    // The index dates from the layout that made the button, and the list may have become shorter
    // since. The new layout gives the remaining cells their new indexes.
    if (index < photos_.size())
        photos_.removeAt(index);
    requestLayout();
}

void ImageSelectorView::offerSources()
{
    const Action<const PostPhotos &> take { this, &ImageSelectorView::addImages };
    const auto fromAlbum = [this, take] {
        // Counts the free places when the album is chosen, so the picker can't return more than
        // addImages() accepts at that moment.
        if (root_ && photos_.size() < MostPhotosInPost)
            pickFromAlbum(*root_.get(), MostPhotosInPost - int(photos_.size()), take);
    };
    const auto fromCamera = [this, take] { after(0.2, { this, [take] { CameraUnit::action(take); } }); };
    ui::window().endEditing();
    VLActionSheet::callWithTitle({}, { { "拍照", { this, fromCamera } }, { "从相册选择", { this, fromAlbum } } });
}
