/*
 * Loads the tree of top categories, then the extras of the chosen row, and keeps both. Control
 * runs from viewWillAppear() through treeLoader_ to treeDidLoad() and choose(0); later taps enter
 * at choose(), which shows kept extras or has extrasLoader_ fetch them. The look of the cells, the
 * request and the place where a reply is stored all depend on chosen_, so a request that is still
 * running must be cancelled when the choice changes.
 */
#include "features/search/main_category.h"

#include "features/search/search_bar.h"
#include "kit/overlays/empty_view.h"
#include "kit/palette.h"
#include "shell/screens.h"
#include "ui/views/label.h"

namespace {

// The table gets what the page leaves of the width: 320 - 236 = 84.
constexpr QSizeF RowSize { 320 - CategoryPage::Width, 46 };
constexpr QColor Ground = colorWithHex(0xf4f5f7);

class TopCategoryCell : public ui::TableCell {
public:
    TopCategoryCell()
    {
        setSelectionColor(Palette::clear);
        content().add(name_).setAlignment(Qt::AlignCenter);
        content().add(mark_).setBackground(Palette::red);
    }

    // Cells are reused, so both looks set every property. One left out would keep the look of the
    // row that had the cell before.
    void show(const QString &name, bool isChosen)
    {
        setBackground(isChosen ? Palette::white : Ground);
        name_->setText(name);
        name_->setFont(isChosen ? ui::bold(13) : ui::Font(13));
        name_->setTextColor(isChosen ? Palette::red : Palette::dark);
        mark_->setHidden(!isChosen);
    }

private:
    const Ref<ui::Label> name_ = make<ui::Label>(QRectF(4, 0, RowSize.width() - 8, RowSize.height()));
    const Ref<ui::View> mark_ = make<ui::View>(QRectF(0, 0, 3, RowSize.height()));
};

}

void VLMainCategoryVC::viewDidLoad()
{
    const auto bar = make<SearchBar>(searchLoadData(*this, SearchHistory::Leave));
    bar->field().setDelegate(this);
    navigationItem().setTitleView(bar);

    view().add(topCategories_).setFrame({ 0, 0, RowSize.width(), view().height() });
    topCategories_->setResizing(ui::FlexibleHeight);
    topCategories_->setBackground(Ground);
    topCategories_->setIndicators(false);
    topCategories_->setSeparatorColor(Palette::rowLine);
    topCategories_->setSeparatorInset(0);
    topCategories_->setDataSource(this);
    view().add(page_).setFrame({ RowSize.width(), 0, CategoryPage::Width, view().height() });
    page_->setResizing(ui::FlexibleHeight);

    treeLoader_.setUp({ .waiting = Waiting::opaqueSpinner() });
    // The subcategories are in the tree, so they show also without the extras.
    extrasLoader_.setUp(*page_,
        { .failure = FailureCover::none(),
            .toast = LoaderOptions::Toast::Never,
            .didFail = { this, [this] { page_->show(*tree_[chosen_], {}); } } });
}

void VLMainCategoryVC::viewWillAppear()
{
    // The tree is empty when it has not come or came blank. Each return to the tab then tries
    // again, unless a request is already on its way.
    if (tree_.isEmpty() && !treeLoader_.isLoading())
        treeLoader_.load();
}

void VLMainCategoryVC::requestTree()
{
    // Takes away the cover that an empty reply has put up, before the next try.
    VLEmptyView::closeFromView(view());
    service_.listCategory1st(treeLoader_.expect(this, &VLMainCategoryVC::treeDidLoad));
}

void VLMainCategoryVC::treeDidLoad(const VLCategory1st &reply)
{
    tree_ = reply.show1st;
    if (tree_.isEmpty())
        VLEmptyView::showFromView(
            view(), "sousuolishi", "暂时没有分类", { "刷新一下", { this, [this] { treeLoader_.load(); } } });
    else
        choose(0);
}

void VLMainCategoryVC::choose(int row)
{
    // Comes first, because reload() draws the rows by it and requestExtras() takes the key from
    // it.
    chosen_ = row;
    topCategories_->reload();
    extrasLoader_.cancel(); // The banner of the former one must not land on this page.
    // Kept extras go the way of a fresh reply. value() returns a copy, so extrasDidLoad() can
    // write to extras_ while it holds the reply.
    if (extras_.contains(row))
        return extrasDidLoad(extras_.value(row));
    page_->clear();
    extrasLoader_.load();
}

void VLMainCategoryVC::requestExtras()
{
    service_.listCategory3st(tree_[chosen_]->key, extrasLoader_.expect(this, &VLMainCategoryVC::extrasDidLoad));
}

void VLMainCategoryVC::extrasDidLoad(const VLCat3stList &reply)
{
    extras_[chosen_] = reply;
    page_->show(*tree_[chosen_], reply);
}

double VLMainCategoryVC::heightForRow(ui::TableView &, ui::IndexPath)
{
    return RowSize.height();
}

Ref<ui::TableCell> VLMainCategoryVC::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<TopCategoryCell>("category");
    cell->show(tree_[path.row]->row, path.row == chosen_);
    return cell;
}

void VLMainCategoryVC::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    // A tap on the chosen row is ignored while its extras load, since choose() would cancel that
    // request and start over. Once nothing is loading the tap is let through, which gives a retry
    // after a failure.
    if (path.row != chosen_ || !extrasLoader_.isLoading())
        choose(path.row);
    topCategories_->scrollRowToMiddle(path, ui::Animated::Yes);
}

// The field only leads to the search screen; returning false refuses the editing here.
bool VLMainCategoryVC::shouldBeginEditing(ui::TextField &)
{
    push(screens().searchFromHome());
    return false;
}
