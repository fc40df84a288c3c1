#pragma once

#include "base/action.h"
#include "ui/views/view.h"

struct VLAddImageToolDelegate {
    virtual ~VLAddImageToolDelegate() = default;
    virtual void addOneImageViewFromSystem() {}
    virtual void selectedImage(const ui::Image &) {}
};

// The photos of a review in a row, followed by a tile that adds one while there is room.
class VLAddImageTool : public ui::View {
public:
    static constexpr int MostPhotos = 5;

    VLAddImageTool(QRectF frame, Weak<VLAddImageToolDelegate> delegate);

    bool isFull() const { return photos_.size() >= MostPhotos; }
    void addImage(const ui::Image &photo); // In front; the last one that fits takes the place of the adding tile.
    void removeImage(const ui::Image &photo);

private:
    void reloadData();
    void addTile(const ui::Image &picture, Action<> tapped);

    QList<ui::Image> photos_; // From left to right.
    const Weak<VLAddImageToolDelegate> delegate_;
};
