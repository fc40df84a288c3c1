// A product list of 1,000 rows scrolls by 8 points a frame: in our table, and in Qt's item view with a painting
// delegate. Each has a window of its own, and a frame ends when that has been painted.

#include "measure.h"

#include "base/clock.h"
#include "base/program.h"
#include "ui/desktop/phone_widget.h"
#include "ui/tables/table_view.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"
#include "ui/views/window.h"

#include <QApplication>
#include <QListView>
#include <QPainter>
#include <QScrollBar>
#include <QStringListModel>
#include <QStyledItemDelegate>

namespace {

// Scrolls the same thousand rows through two tables and prints how long their frames took. The
// products are made once and handed to both runs, and both place a row's parts by the same
// rectangles. Each run processes events once before it starts to count, then times 600 frames,
// where a sample covers the change of offset and the event processing after it. Our widget is
// local to its function, so it is gone before Qt's view opens.
constexpr int Rows = 1000;
constexpr int RowHeight = 100;
constexpr int Frames = 600;
constexpr int Step = 8;
constexpr int Scale = 2;

// Points within a row of 320 by 100. At a scale of 2 the picture covers 160 by 160 pixels and the
// stars 140 by 28, just the sizes that makeProducts draws.
constexpr QRectF PictureFrame(10, 10, 80, 80);
constexpr QRectF TitleFrame(100, 10, 210, 36);
constexpr QRectF PriceFrame(100, 50, 100, 18);
constexpr QRectF StarsFrame(100, 74, 70, 14);
constexpr QRectF BadgeFrame(200, 51, 34, 16);
const QColor Red(255, 70, 60);

struct Product {
    QImage picture;
    QString title;
    QString price;
    QImage stars;
};

QImage drawnPicture(QSize size, int hue)
{
    QImage picture(size, QImage::Format_RGB32);
    picture.fill(QColor::fromHsv(hue, 30, 250));
    QPainter painter(&picture);
    painter.setBrush(QColor::fromHsv(hue, 170, 220));
    // Steps by the height, so a square gets one dot and the stars' 140 by 28 get five, at 0, 28,
    // 56, 84 and 112.
    for (int left = 0; left < size.width(); left += size.height())
        painter.drawEllipse(left + 2, 2, size.height() - 4, size.height() - 4);
    return picture;
}

QList<Product> makeProducts()
{
    const QString goods[] = { "头戴式无线蓝牙耳机 主动降噪", "纯棉圆领短袖T恤 宽松透气", "智能电饭煲 家用多功能",
        "轻便跑步鞋 网面缓震", "护眼台灯 无频闪三档调光" };
    QList<QImage> stars;
    for (int score = 0; score < 5; ++score)
        stars.append(drawnPicture({ 140, 28 }, 30 + score));

    QList<Product> products;
    for (int row = 0; row < Rows; ++row) {
        // Each row has a picture of its own, while five star images serve all rows. The hue wraps
        // at 360: row 10 gives 370, and so 10.
        products.append({ drawnPicture({ 160, 160 }, row * 37 % 360),
            QString("声临 H%1 %2 官方正品 全国联保 珊瑚红").arg(QString::number(row), goods[row % 5]),
            QString("¥%1.00").arg(59 + row), stars[row % 5] });
    }
    return products;
}

class ProductCell : public ui::TableCell {
public:
    ProductCell()
    {
        content().add(picture_);
        content().add(title_).setLines(2);
        content().add(price_);
        content().add(stars_);
        auto &badge = content().add(make<ui::Label>(BadgeFrame, "自营", 11, Qt::white));
        badge.setAlignment(Qt::AlignCenter);
        badge.setBackground(Red);
        badge.setRadius(2);
    }

    // Sets all that differs between products, since a reused cell may still hold an earlier row's.
    // The badge is the same for all, so the constructor sets it up once.
    void show(const Product &product)
    {
        picture_->setImage(ui::Image(product.picture));
        title_->setText(product.title);
        price_->setText(product.price);
        stars_->setImage(ui::Image(product.stars));
    }

private:
    const Ref<ui::ImageView> picture_ = make<ui::ImageView>(PictureFrame);
    const Ref<ui::Label> title_ = make<ui::Label>(TitleFrame, "", 14);
    const Ref<ui::Label> price_ = make<ui::Label>(PriceFrame, "", 15, Red);
    const Ref<ui::ImageView> stars_ = make<ui::ImageView>(StarsFrame);
};

struct ProductList : Object, ui::TableDataSource {
    int numberOfRows(ui::TableView &, int) override { return products.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override { return RowHeight; }
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override
    {
        const auto cell = table.reuse<ProductCell>("product");
        cell->show(products.at(path.row));
        return cell;
    }

    QList<Product> products;
};

Samples scrollOurTable(const QList<Product> &products)
{
    const auto list = make<ProductList>();
    list->products = products;
    auto &table = ui::window().add(make<ui::TableView>(ui::window().bounds()));
    table.setDataSource(list);
    table.reload();

    ui::desktop::PhoneWidget widget(Scale);
    widget.show();
    Clock::hold();
    // This frame stays out of the samples, as it bears the cost of showing the widget.
    Clock::advance(Clock::FrameSeconds);
    QApplication::processEvents();

    Samples samples;
    // Goes from 8 to 4,800 points of the 100,000 that the rows fill, so the end is never reached.
    for (int frame = 1; frame <= Frames; ++frame) {
        samples.measure([&] {
            table.setContentOffset({ 0, double(frame * Step) });
            Clock::advance(Clock::FrameSeconds);
            QApplication::processEvents();
        });
    }
    return samples;
}

struct ProductDelegate : QStyledItemDelegate {
    QSize sizeHint(const QStyleOptionViewItem &, const QModelIndex &) const override
    {
        return QSize(320, RowHeight) * Scale;
    }

    void paint(QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &index) const override
    {
        const auto text = [&](QRectF frame, const QString &text, int size, QColor color, int flags) {
            QFont font({ "Liberation Sans", "Noto Sans CJK SC" });
            font.setPixelSize(size);
            painter->setFont(font);
            painter->setPen(color);
            painter->drawText(frame, flags, text);
        };
        const Product &product = products.at(index.row());
        // The view paints other rows with the same painter, so the shift, scale, pen and brush
        // must be undone afterwards.
        painter->save();
        // Moves before it scales, because the row's rectangle is in unscaled pixels: the other way
        // round, a row at 200 would land at 400.
        painter->translate(option.rect.topLeft());
        painter->scale(Scale, Scale);
        painter->drawImage(PictureFrame, product.picture);
        text(TitleFrame, product.title, 14, Qt::black, Qt::TextWordWrap);
        text(PriceFrame, product.price, 15, Red, Qt::AlignVCenter);
        painter->drawImage(StarsFrame, product.stars);
        painter->setRenderHint(QPainter::Antialiasing);
        painter->setPen(Qt::NoPen);
        painter->setBrush(Red);
        painter->drawRoundedRect(BadgeFrame, 2, 2);
        text(BadgeFrame, "自营", 11, Qt::white, Qt::AlignCenter);
        // Half a point, from 99.5 to 100, becomes a line of one pixel at this scale.
        painter->fillRect(QRectF(15, RowHeight - 0.5, 305, 0.5), Qt::lightGray);
        painter->restore();
    }

    QList<Product> products;
};

Samples scrollItemView(const QList<Product> &products)
{
    // The strings stay empty and only give the number of rows. The delegate looks products up by
    // row number, so both counts must agree.
    QStringListModel model { QStringList(Rows) };
    ProductDelegate delegate;
    delegate.products = products;
    // Declared last, so that it is destroyed before the model and the delegate, which it uses but
    // doesn't own.
    QListView view;
    view.setModel(&model);
    view.setItemDelegate(&delegate);
    view.setUniformItemSizes(true);
    view.setFrameShape(QFrame::NoFrame);
    // Makes the scroll bar count pixels, so that frame 1 moves by 16 of them, the 8 points of our
    // table, and not by 16 rows.
    view.setVerticalScrollMode(QAbstractItemView::ScrollPerPixel);
    view.setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    view.resize((ui::window().size() * Scale).toSize());
    view.show();
    QApplication::processEvents();

    Samples samples;
    for (int frame = 1; frame <= Frames; ++frame) {
        samples.measure([&] {
            view.verticalScrollBar()->setValue(frame * Step * Scale);
            QApplication::processEvents();
        });
    }
    return samples;
}

}

int main(int argc, char **argv)
{
    Program::prepareHeap();
    const QApplication application(argc, argv);
    const QList<Product> products = makeProducts();
    scrollOurTable(products).print("frame");
    scrollItemView(products).print("frame_qt");
    Program::finish();
}
