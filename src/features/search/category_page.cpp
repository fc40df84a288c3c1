/*
 * Builds the page anew for each category by turning records into tiles and stacking them
 * downwards, with bottom_ as the running cursor. show() clears the page, adds the banner, the
 * subcategories, the hot words and the brands in that order, and sets the scrollable height last,
 * from where the cursor ended. Banner, headings and tiles all get their tap through addLink().
 */
#include "features/search/category_page.h"

#include "core/images/image_view.h"
#include "kit/view_parts.h"
#include "services/search/category_service.h"
#include "shell/links/router.h"
#include "ui/views/image_view.h"

static constexpr double Edge = 10;
static constexpr double InnerWidth = CategoryPage::Width - 2 * Edge;

static void addPicture(ui::View &view, QSizeF size, const QString &url)
{
    auto &picture = view.add(make<VLImageView>(QRectF(QPointF(), size)));
    picture.setBackground(Palette::pale);
    picture.setFit(ui::ImageView::Fill);
    picture.setRadius(4);
    picture.setClips(true);
    picture.setImageURL(url);
}

static QString linkOf(const QString &linker, const QString &categoryId)
{
    return linker.isEmpty() ? "category://cid=" + categoryId : linker;
}

CategoryPage::CategoryPage()
{
    setBackground(Palette::white);
    setAlwaysBounces(Qt::Vertical);
}

// Views and cursor must go back together: with an old bottom_ the next banner would start below a
// gap. The offset is reset so that a new category is seen from its top.
void CategoryPage::clear()
{
    removeSubviews();
    bottom_ = 0;
    setContentSize({});
    setContentOffset({});
}

void CategoryPage::show(const VLShow1st &category, const VLCat3stList &extras)
{
    // These tiles carry no categoryName, unlike the subcategories, so their taps pass on an empty
    // name.
    const auto tilesOf = [](const Records<Component132Item> &items) {
        QList<Tile> tiles;
        for (const auto &item : items)
            tiles.append({ item->hot_word, item->img_url, item->link_url });
        return tiles;
    };
    QList<Tile> subcategories;
    for (const auto &each : category.sub_category)
        subcategories.append({ each->title, each->icon_path, linkOf(each->linker, each->cid), each->title });
    // Shared by the headings of all groups, so hot words and brands lead to the whole category
    // too.
    const Tile all { "全部", {}, linkOf(category.linker, category.key), category.row };

    clear();
    // Only the first ad gets a place; further ones are left out.
    if (!extras.adArray.isEmpty())
        addBanner(tilesOf(extras.adArray).first());
    // Added even without subcategories. The heading then stands alone, but still links to the
    // whole category.
    addGroup("精选分类", subcategories, all);
    if (!extras.keywordArray.isEmpty())
        addGroup("当季热卖", tilesOf(extras.keywordArray), all);
    if (!extras.brandArray.isEmpty())
        addGroup("热门品牌", tilesOf(extras.brandArray), all);
    setContentSize({ Width, bottom_ + Edge });
}

void CategoryPage::addBanner(const Tile &banner)
{
    auto &link = addLink({ Edge, bottom_ + Edge, InnerWidth, 74 }, banner);
    addPicture(link, link.size(), banner.picture);
    bottom_ = link.frame().bottom();
}

void CategoryPage::addGroup(const QString &title, const QList<Tile> &tiles, const Tile &all)
{
    constexpr int Columns = 3;
    constexpr double HeadingHeight = 30, Side = 68, CaptionHeight = 20;
    // Makes the last column end at the inner edge: (216 - 68) / 2 = 74 puts the tiles at x 10, 84
    // and 158, and 158 + 68 is 236 - 10.
    constexpr double ColumnStep = (InnerWidth - Side) / (Columns - 1);

    const double top = bottom_ + 4;
    add(make<ui::Label>(QRectF(Edge, top, 150, HeadingHeight), title, ui::bold(13), Palette::ink));
    auto &more = addLink({ Width - 60, top, 60, HeadingHeight }, all);
    addLabel(more, { 0, 0, 40, HeadingHeight }, all.title, 11, Palette::mid, Qt::AlignRight);
    more.add(make<ui::ImageView>(QRectF(43, 10, 6, 10), "cart_arrow"));
    bottom_ = more.frame().bottom();

    for (int index = 0; const Tile &tile : tiles) {
        const int column = index++ % Columns;
        // The first tile of a row moves the cursor past the whole row, and the row's tiles are
        // placed back up from there. From 34, tile 0 moves it to 122 and tiles 0 to 2 start at 34;
        // tile 3 moves it to 210 and starts at 122. A row that is not full thus still takes its
        // full height.
        if (column == 0)
            bottom_ += Side + CaptionHeight;
        auto &link
            = addLink({ Edge + column * ColumnStep, bottom_ - Side - CaptionHeight, Side, Side + CaptionHeight }, tile);
        addPicture(link, { Side, Side }, tile.picture);
        addLabel(link, { 0, Side, Side, CaptionHeight - 2 }, tile.title, 11, Palette::dark, Qt::AlignCenter);
    }
}

ui::Control &CategoryPage::addLink(QRectF frame, const Tile &tile)
{
    auto &control = add(make<ui::Control>(frame));
    // The tile is captured by copy, as the caller's tiles are gone by the time of a tap.
    control.on(ui::Tapped, { this, [tile] { VLUIUtils::actionForLinkURL(tile.link, { .name = tile.categoryName }); } });
    return control;
}
