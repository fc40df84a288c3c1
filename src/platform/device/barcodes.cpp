#include "device/barcodes.h"

#include <QPainter>
#include <zbar.h>

namespace device {

// On white, because a drawn code often has a clear ground; and with the margin that a code needs to be told from it.
static QImage greyPictureOf(const QImage &pixels)
{
    constexpr int Margin = 32;
    QImage paper(pixels.size() + QSize(2 * Margin, 2 * Margin), QImage::Format_RGB32);
    paper.fill(Qt::white);
    QPainter(&paper).drawImage(QRect(QPoint(Margin, Margin), pixels.size()), pixels);
    return paper.convertToFormat(QImage::Format_Grayscale8);
}

static QString barcodeIn(const QImage &pixels)
{
    QImage grey = greyPictureOf(pixels);
    const qsizetype width = grey.width();
    QByteArray rows; // Without Qt's padding.
    for (int y = 0; y < grey.height(); ++y)
        rows.append(reinterpret_cast<const char *>(grey.constScanLine(y)), width);

    zbar::ImageScanner scanner;
    scanner.set_config(zbar::ZBAR_NONE, zbar::ZBAR_CFG_ENABLE, 0);
    for (const auto kind : { zbar::ZBAR_EAN13, zbar::ZBAR_EAN8, zbar::ZBAR_UPCA, zbar::ZBAR_UPCE })
        scanner.set_config(kind, zbar::ZBAR_CFG_ENABLE, 1);
    zbar::Image frame(width, grey.height(), "Y800", rows.constData(), rows.size());
    return scanner.scan(frame) > 0 ? QString::fromStdString(frame.symbol_begin()->get_data()) : QString();
}

void readBarcode(const graphics::Image &picture, Action<const QString &> done)
{
    inBackground([picture] { return picture ? barcodeIn(picture.pixels()) : QString(); }, done);
}

}
