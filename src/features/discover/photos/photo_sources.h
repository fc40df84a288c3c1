#pragma once

#include "ui/screens/view_controller.h"

// A photo on its way into a post.
struct PostPhoto {
    static constexpr double ThumbnailSide = 76;

    ui::Image picture;
    ui::Image thumbnail; // So that no frame has to shrink the picture.
};
using PostPhotos = QList<PostPhoto>;

inline constexpr int MostPhotosInPost = 6;

QList<ui::Image> picturesOf(const PostPhotos &photos);

// In order. An alert names those that can't be read; if that is all of them, `loaded` hears nothing.
void loadPhotos(const QStringList &files, Action<const PostPhotos &> loaded);

// Both answer once their screen has gone, and not at all if the customer cancels.
void pickFromAlbum(ui::ViewController &root, int most, Action<const PostPhotos &> picked);

namespace CameraUnit {

void action(Action<const PostPhotos &> taken); // Without a camera, an alert says so.

}
