#pragma once

#include "ui/controls/button.h"

namespace ui {
class ImageView;
}

// How views get remote pictures. A target has one request for each state: a new one cancels the old one, and so does
// the target's end.
namespace VLWebImageEngine {

// `page` is the screen that shows the picture, or a view in it.
// `complete` gets the picture, later; for a missing address it gets none, at once; after a failure it isn't called.
// `ended` comes first, and also after a failure or a cancel: the place to stop a spinner.
void downloadImageFromUrl(const QString &url, ui::Responder &target, ui::State state, ui::Responder *page,
    Action<const ui::Image &> complete, Action<> ended = {});
void cancelDownload(ui::Responder &target, ui::State state = ui::Normal);

// What a view can show while its request runs: the picture itself if it was used a short while ago, else none.
ui::Image imageInMemory(const QString &url);

QString cleanUrl(const QString &url); // Trimmed, and escaped exactly once. Empty if it has a broken escape.
bool existCachedImageWithUrl(const QString &url); // Asks the disk: not for views, which have imageInMemory().
void clearAllCaches(Action<> completion = {});

}

struct ImageLoading {
    ui::Image placeholder = {}; // Shown until the picture comes.
    bool spins = false; // A spinner in the middle, meanwhile.
    ui::Responder *page = nullptr; // Only needed for a view that lies in no screen.
};

// For plain views. What they showed before goes at once, so a reused row never shows its old picture.
void setImageWithUrl(ui::ImageView &view, const QString &url, const ImageLoading &loading = {});
void setHighlightedImageWithUrl(ui::ImageView &view, const QString &url, const ImageLoading &loading = {});
void setImageWithUrl(ui::Button &button, const QString &url, ui::State state, const ImageLoading &loading = {});
void setBackgroundImageWithUrl( // Its placeholder is light grey unless one is given.
    ui::Button &button, const QString &url, ui::State state, const ImageLoading &loading = {});
