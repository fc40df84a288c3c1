#include "kit/pagers/pager_picture.h"

#include "base/action.h"
#include "base/files.h"
#include "core/support/links.h"

#include <QDir>
#include <QFileInfo>

// Without links and "..". A file that is still waiting to be written has no links to follow.
static QString realPath(const QString &path)
{
    const QString real = QFileInfo(path).canonicalFilePath();
    return real.isEmpty() ? QDir::cleanPath(path) : real;
}

// Addresses come from the server, which must not choose among the customer's other files.
static ui::Image readOwnPicture(const QString &path)
{
    const QString file = realPath(path);
    for (const QString &folder : { Files::documents(), Files::caches(), Files::temporary() }) {
        if (file.startsWith(realPath(folder) + '/'))
            return ui::Image::decode(Files::read(file));
    }
    return {};
}

QList<PagerPicture> PagerPicture::listOf(const QStringList &urls)
{
    QList<PagerPicture> pictures;
    for (const QString &url : urls)
        pictures.append({ url });
    return pictures;
}

QList<PagerPicture> PagerPicture::listOf(const QList<ui::Image> &images)
{
    QList<PagerPicture> pictures;
    for (const ui::Image &image : images) {
        if (image)
            pictures.append({ {}, image });
    }
    return pictures;
}

void PagerPicture::showIn(VLURLImageView &view) const
{
    if (image)
        view.updateLayer(image);
    else if (VLFunction::isWebAddress(url.trimmed()))
        view.startLoading(url);
    else
        inBackground([path = url] { return readOwnPicture(path); }, { &view, &VLURLImageView::updateLayer });
}
