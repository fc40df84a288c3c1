#pragma once

#include "base/clock.h"
#include "ui/views/view.h"

// One wish of one page for one picture. Two for the same address are two wishes, served by one download.
struct VLWebImageDownloader : Object {
    VLWebImageDownloader(const QString &url, ui::Responder *page, Action<const ui::Image &> complete)
        : imageUrl(url)
        , requester(page)
        , completeBlock(std::move(complete))
    {
    }

    const QString imageUrl;
    const Weak<ui::Responder> requester; // A screen, a view in one, or null.
    const Action<const ui::Image &> completeBlock; // At most once; with no image if there is none to be had.

    // Kept by the download centre.
    Weak<ui::View> belongsPage; // The requester's root view, as of the moment when the wish joined the queue.
    Timer delay;
    bool wantCancel = false;
    bool wasInterrupted = false;
};
