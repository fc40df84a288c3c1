#pragma once

#include "core/images/url_image_view.h"

// What a page of pictures shows: a download, a file in the client's own folders, or a picture that is at hand.
struct PagerPicture {
    static QList<PagerPicture> listOf(const QStringList &urls);
    static QList<PagerPicture> listOf(const QList<ui::Image> &images); // Without those that are none.

    void showIn(VLURLImageView &view) const; // Its delegate hears only of a download.

    QString url;
    ui::Image image = {}; // In place of the address.
};
