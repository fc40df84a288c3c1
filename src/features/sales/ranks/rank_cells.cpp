/*
 * Fills the rows of the rank screens: a product row with a coloured place number, and an index row
 * that lays its entries out as a grid of tappable tiles. The index row is rebuilt from its group
 * at each setCellData and works out its own height.
 */
#include "features/sales/ranks/rank_cells.h"

#include "kit/view_parts.h"
#include "ui/controls/control.h"

RankedProductCell::RankedProductCell()
{
    content().add(rank_).setAlignment(Qt::AlignCenter);
    rank_->setSmallestFont(9);
}

void RankedProductCell::show(const CommonProduct &product, int rank)
{
    static const QList<QColor> medals { Palette::red, Palette::orange, Palette::gold };
    updateProduct(product);
    rank_->setText(QString::number(rank));
    // Place 1 takes index 0, red. From place 4 on the index lies past the list, and value() gives
    // the grey.
    rank_->setBackground(medals.value(rank - 1, Palette::grey(180)));
}

BangGroupCell::BangGroupCell()
{
    setSelectionColor(Palette::clear);
}

void BangGroupCell::setCellData(const Group &group)
{
    constexpr int Columns = 4;
    constexpr double HeadingHeight = 40, Edge = 10, Picture = 67.5, Gap = 10, TileHeight = 98;

    content().removeSubviews();
    addBox(content(), { Edge, 13, 3, 14 }, group.color);
    addLabel(content(), { 18, 0, 290, HeadingHeight }, group.titleCall, ui::bold(15));
    // A group without entries keeps this value, so its row is 40 + 10 = 50 high.
    double bottom = HeadingHeight;
    for (int index = 0; index < group.content.size(); ++index) {
        const Shared<BangEntry> entry = group.content[index];
        const QPointF corner(Edge + index % Columns * (Picture + Gap), HeadingHeight + index / Columns * TileHeight);
        auto &tile = content().add(make<ui::Control>(QRectF(corner, QSizeF(Picture, TileHeight))));
        // Entry and action are captured by value, since group is only a reference and the tap
        // comes later.
        tile.on(ui::Tapped, { this, [entry, chosen = group.chosen] { chosen(*entry); } });
        auto &picture = tile.add(make<VLImageView>(QRectF(0, 0, Picture, Picture)));
        picture.setBackground(Palette::pale);
        picture.setImageURL(entry->img_url);
        addLabel(tile, { 0, Picture + 4, Picture, 18 }, entry->name, 12, Palette::dark, Qt::AlignCenter);
        bottom = tile.frame().bottom();
    }
    addBox(content(), { 0, bottom, 320, Gap }, Palette::gridGround);
    setHeight(bottom + Gap);
}
