/*
 * Searches for an author's name and shows the works found in one table that has two forms. The
 * loader calls requestWorks, and the reply lands in products_, from which both forms are drawn.
 * The table callbacks look at form_ to choose row count, height and cell type, so form_ and the
 * table must change together, which is the job of showForm. A tap in either form ends in openWork.
 */
#include "features/product/details/author_more_works_view_controller.h"

#include "features/product/details/rated_product_cell.h"
#include "features/product/details/single_grid_cell.h"
#include "features/product/product_marks.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "kit/products/price_text.h"
#include "kit/tables/plain_table.h"
#include "services/search/merchandise.h"
#include "shell/links/router.h"

static constexpr auto AllBooks = "01.00.00.00";
static constexpr auto NothingFound = "未找到该作者相关作品";

// Turns a search result into the texts of a list row. An empty price or count stays empty instead
// of being formatted; a count of 12 becomes "(12)".
static RatedProductCell::Shown rowOf(const CommonProduct &work)
{
    return { .imageUrl = work.img_url,
        .name = work.name,
        .price = work.price.isEmpty() ? "" : spacedPriceText(work.price),
        .fullStars = shownFullStars(*work.stars),
        .hasHalfStar = flagOf(work.stars->has_half_star),
        .reviewCount = work.total_review_count.isEmpty() ? "" : QString("(%1)").arg(work.total_review_count) };
}

AuthorMoreWorksViewController::AuthorMoreWorksViewController(const QString &author, const QString &productId)
    : authorName_(author)
    , productId_(productId)
{
}

void AuthorMoreWorksViewController::viewDidLoad()
{
    fillWithTable(*this, table_, this);
    // Comes before the check for a name, so the table has its colours and insets even when nothing
    // will be loaded.
    showForm(Form::List);
    // Without a name there is nothing to search for: the screen gets a toast, but no title, no
    // form button and no request.
    if (authorName_.isEmpty())
        return VLToast::showToast(NothingFound);

    setTitle(authorName_);
    formButton_->on(ui::Tapped, { this, &AuthorMoreWorksViewController::switchForm });
    navigationItem().setRight({ formButton_ });
    loader_.setUp({ .toast = LoaderOptions::Toast::Always });
    loader_.load();
}

void AuthorMoreWorksViewController::requestWorks()
{
    // Asks for the first page of ten and no further pages, so the table holds what that one reply
    // brings.
    searchService_.allNewSearchByKeyword(authorName_, { .cid = AllBooks, .page = "1", .pagesize = "10" },
        loader_.expect(this, &AuthorMoreWorksViewController::dataDidLoad));
}

void AuthorMoreWorksViewController::dataDidLoad(const VLSearch &reply)
{
    // The rows are counted from products_, so it must be replaced before the reload. The message
    // for an empty result then covers an empty table.
    products_ = reply.products;
    table_->reload();
    if (products_.isEmpty())
        VLEmptyView::showFromView(view(), {}, NothingFound);
}

void AuthorMoreWorksViewController::switchForm()
{
    // The form being left. It decides the direction of the flip, so going back turns the opposite
    // way.
    const bool isList = form_ == Form::List;
    ui::transition(*table_, isList ? ui::Transition::FlipFromLeft : ui::Transition::FlipFromRight, 1,
        [&] { showForm(isList ? Form::Grid : Form::List); });
}

void AuthorMoreWorksViewController::showForm(Form form)
{
    // Set before the reload below, because the reload asks for row counts, heights and cells,
    // which depend on it. With 7 works the list has 7 rows and the grid has 4.
    form_ = form;
    const bool isList = form == Form::List;
    formButton_->setImage(isList ? "xiaotu" : "datu"); // Shows the other form.
    table_->setBackground(isList ? Palette::white : Palette::gridGround);
    table_->setSeparatorColor(isList ? Palette::line : Palette::clear);
    // A grid cell has a gap above and beside its tiles but none below, so the grid adds the last
    // one here. List rows need none.
    table_->setContentInset({ 0, 0, 0, isList ? 0 : SingleGridCell::Gap });
    table_->reload();
    // Back to the top: rows differ in height and in number of works, so the old offset would point
    // at other works.
    table_->setContentOffset({});
}

void AuthorMoreWorksViewController::openWork(const CommonProduct &work)
{
    // The product from which the customer came goes along with the link, next to the one being
    // opened.
    VLUIUtils::actionForLinkURL("product://pid=" + work.vl_id, productId_, LogPage::AuthorWorks);
}

int AuthorMoreWorksViewController::numberOfRows(ui::TableView &, int)
{
    return form_ == Form::List ? products_.size() : SingleGridCell::rowsFor(products_);
}

double AuthorMoreWorksViewController::heightForRow(ui::TableView &, ui::IndexPath)
{
    return form_ == Form::List ? RatedProductCell::Height : SingleGridCell::Height;
}

Ref<ui::TableCell> AuthorMoreWorksViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    // The forms use different cell classes, so each has its own reuse name; a shared one would mix
    // the two types.
    if (form_ == Form::List) {
        const auto cell = table.reuse<RatedProductCell>("MoreWorksListCell");
        cell->bind(rowOf(*elementAt(products_, path.row)));
        return cell;
    }
    const auto cell = table.reuse<SingleGridCell>("MoreWorksCollectionCell", [this](SingleGridCell &fresh) {
        // The action reads the product from the tile at the moment of the tap, so it stays right
        // when the cell is bound to another row.
        fresh.onTap({ this, &AuthorMoreWorksViewController::openWork });
    });
    cell->bindProducts(products_, path.row);
    return cell;
}

void AuthorMoreWorksViewController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    // In the grid a row holds two works, so path.row is not an index into products_ and the tiles
    // handle the taps themselves.
    if (form_ == Form::List)
        openWork(*elementAt(products_, path.row));
    table.deselectRow(path);
}
