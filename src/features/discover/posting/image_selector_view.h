#pragma once

#include "features/discover/photos/photo_sources.h"

// The photos of a post, each with a button to delete it, and behind them a cell for adding more.
class ImageSelectorView : public ui::View {
public:
    ImageSelectorView(QRectF frame, ui::ViewController &root); // That presents the picker and the viewer.

    const PostPhotos &photos() const { return photos_; }
    void addImages(const PostPhotos &photos); // None of them, if they are too many.

private:
    void layout() override;
    void addCell(int index);
    void showPhoto(int index);
    void deletePhoto(int index);
    void offerSources();

    const Weak<ui::ViewController> root_;
    PostPhotos photos_;
};
