/*
 * Draws a table row of two product tiles and reports which product was tapped. A row number is
 * turned into two neighbouring indexes of the full list, and each tile keeps the product it was
 * last bound to. The tap handler asks the tile for that product, so handlers need not be renewed
 * when the row is bound again.
 */
#include "features/product/details/single_grid_cell.h"

#include "core/images/image_view.h"
#include "core/support/data.h"
#include "features/product/product_marks.h"
#include "kit/palette.h"
#include "kit/products/price_text.h"
#include "ui/controls/control.h"
#include "ui/views/label.h"

// Defined here and only declared in the header, which keeps its controls out of the class's
// interface.
class SingleGridCell::Tile : public ui::Control {
public:
    static constexpr double Width = 145;

    explicit Tile(int column)
        : Control({ Gap + column * (Width + Gap), Gap, Width, Height - Gap })
    {
        setRadius(2);
        setClips(true);
        setBackground(Palette::white);
        add(imageView_).setFit(ui::ImageView::Whole);
        add(rankLabel_);
        add(nameLabel_).setLines(2);
        nameLabel_->setAlignment(Qt::AlignTop);
        add(priceLabel_);
    }

    // Valid only after bind has stored a product.
    const CommonProduct &product() const { return *product_; }

    void bind(const Shared<CommonProduct> &product, int rank, Ranks ranks)
    {
        product_ = product;
        setHidden(!product);
        imageView_->setImageURL(product->img_url);
        nameLabel_->setText(product->name);
        priceLabel_->setText(VLFunction::checkStringValid(product->price) ? spacedPriceText(product->price) : "");
        // Set on each bind, since a reused tile may have had its badge in the other state.
        rankLabel_->setHidden(ranks == Ranks::Hidden);
        rankLabel_->setRank(rank);
    }

private:
    // The pressed look belongs to the tile, so one product lights up and not the whole row.
    void stateDidChange() override { setBackground(isHighlighted() ? Palette::pressed : Palette::white); }

    Shared<CommonProduct> product_;
    const Ref<VLImageView> imageView_ = make<VLImageView>(QRectF(0, 0, Width, Width));
    const Ref<RankBadge> rankLabel_ = make<RankBadge>();
    const Ref<ui::Label> nameLabel_ = make<ui::Label>(QRectF(6, 151, Width - 12, 30), "", 12, Palette::ink);
    const Ref<ui::Label> priceLabel_ = make<ui::Label>(QRectF(6, 183, Width - 12, 17), "", 14, Palette::red);
};

SingleGridCell::SingleGridCell()
    : tiles_ { make<Tile>(0), make<Tile>(1) }
{
    setBackground(Palette::gridGround);
    // The row's own selection colour would mark both products at once.
    setSelectionColor(Palette::clear);
    for (const Ref<Tile> &tile : tiles_)
        content().add(tile);
}

// Defined here, where Tile is complete, because destroying tiles_ needs the full type.
SingleGridCell::~SingleGridCell() = default;

void SingleGridCell::bindProducts(const Records<CommonProduct> &all, int row, Ranks ranks)
{
    // Row 3 takes the products at 6 and 7, whose ranks are 7 and 8.
    for (int index = 2 * row; const Ref<Tile> &tile : tiles_) {
        tile->bind(all.value(index), index + 1, ranks);
        ++index;
    }
}

void SingleGridCell::onTap(Action<const CommonProduct &> tapped)
{
    // The handler holds a plain pointer, as a Ref kept in the tile's own handler would make the
    // tile own itself. The product is looked up at the tap, not when the handler is set.
    for (const Ref<Tile> &tile : tiles_)
        tile->on(ui::Tapped, { this, [tapped, tile = tile.get()] { tapped(tile->product()); } });
}
