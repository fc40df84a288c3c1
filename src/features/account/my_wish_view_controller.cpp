/*
 * Shows the favourites in one section and a row for loading more in another. loader_ calls
 * getData(), takePage() merges the reply into products_ and sets passedCount_, and the next page
 * number is worked out from that count. A deletion cancels the loading first; didDelete() then
 * takes out the row and lowers the count, which keeps it in step with the server's list. Both
 * paths end in showIfEmpty(), which settles the empty view and the edit button.
 */
#include "features/account/my_wish_view_controller.h"

#include "features/account/menu_rows.h"
#include "features/account/my_wish_cells.h"
#include "kit/labels/styled_labels.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "shell/tab_bar_controller.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/image_view.h"

static constexpr int PageSize = 10;
static constexpr int NoWishesCode = 1;

static Ref<ui::View> makeEmptyView(QRectF frame)
{
    // Measured from the screen, not from the frame. At a screen height of 568 it is 200, which
    // puts the picture at 140, the text at 225 and the button at 270.
    const double middle = (UIFactory::screenHeight() - 168) / 2;
    const auto view = make<ui::View>(frame);
    view->add(make<ui::ImageView>(QRectF((frame.width() - 90) / 2, middle - 60, 90, 75), "wdsc_icon02"));
    view->add(UIFactory::commonUILabelWithTitle(
        "你还未收藏任何商品", { 0, middle + 25, frame.width(), 20 }, Palette::dark, Qt::AlignCenter, 16));

    auto &button = view->add(make<ui::Button>(QRectF(80, middle + 70, 160, 40), "随便逛逛", 16));
    button.setTitleColor(Palette::dark);
    button.setBackgroundImage("cancelbtn_40");
    // The action is bound to the button itself, as this free function has no controller at hand.
    button.on(ui::Tapped, { &button, [] { VLUIUtils::tabBarSelectIndex(Tab::Home, VLUIUtils::Stack::PopToRoot); } });
    view->setHidden(true);
    return view;
}

MyWishViewController::MyWishViewController()
{
    setTitle("我的收藏");
    setHidesTabBarWhenViewWillAppear(*this);
}

void MyWishViewController::viewDidLoad()
{
    editButton_ = ui::barButton("编辑", { this, [this] { setEditing(!table_->isEditing()); } });
    editButton_->setEnabled(false);
    navigationItem().setRight({ editButton_ });

    view().add(table_).setFrame(view().bounds());
    MenuRows::styleAsList(*table_);
    table_->setDataSource(this);
    table_->setDelegate(this);
    emptyView_ = &view().add(makeEmptyView(view().bounds()));
    loader_.setUp({ .failure = FailureCover::panel({ 0, 50, view().width(), UIFactory::screenHeight() - 128 }),
        .toast = LoaderOptions::Toast::Always,
        .emptyCodes = { NoWishesCode },
        .didChange = { this, &MyWishViewController::showLoading } });
    // Comes last: a reply uses editButton_ and emptyView_, which are null until they are made
    // above.
    loader_.load();
}

void MyWishViewController::viewWillAppear()
{
    // A tapped product stays selected while its page is open, and is deselected here on the way
    // back.
    for (const ui::IndexPath path : table_->selectedPaths())
        table_->deselectRow(path);
}

void MyWishViewController::setEditing(bool editing)
{
    table_->setEditing(editing, ui::Animated::Yes);
    editButton_->setTitle(editing ? "完成" : "编辑");
}

void MyWishViewController::showIfEmpty()
{
    // An empty list alone doesn't prove that there are no favourites: the loader must also have
    // content and no further page.
    const bool isEmpty = products_.isEmpty() && loader_.hasContent() && !loader_.hasMore();
    emptyView_->setHidden(!isEmpty);
    editButton_->setEnabled(!products_.isEmpty());
    if (products_.isEmpty())
        setEditing(false); // Or "加载更多" couldn't be tapped.
}

void MyWishViewController::getData()
{
    // With 20 passed, 20 / 10 + 1 asks for page 3. After one deletion it is 19, which gives page 2
    // again: the product that moved up from page 3 is there now, and takePage() skips the nine
    // already listed.
    const int page = loader_.isFirstPage() ? 1 : passedCount_ / PageSize + 1;
    const auto show = [this, page](const VLWishlist &reply) { takePage(page, reply); };
    listService_.listWishlist(page, PageSize, loader_.expect<VLWishlist>({ this, show }));
}

void MyWishViewController::getMoreProducts()
{
    // While a deletion is under way, nobody knows where the server's pages begin.
    if (!isDeleting())
        loader_.loadMore();
}

void MyWishViewController::showLoading()
{
    // If there is no such cell at the moment, nothing is lost: cellForRow() sets the same state
    // when it makes the row.
    if (auto *const cell = dynamic_cast<MyWishMoreCell *>(table_->cellAt({ LoadMore, 0 })))
        cell->setLoading(loader_.isLoading());
}

void MyWishViewController::takePage(int page, const VLWishlist &reply)
{
    // Cleared when the reply is here and not when it is asked for, so a reload keeps the old rows
    // until then.
    if (loader_.isFirstPage())
        products_.clear();
    for (const auto &product : reply.list) {
        if (rowOf(product->vl_id) < 0)
            products_.append(product);
    }
    // Set from the page and not from products_.size(), since skipped products take up places on
    // the server too. Reading page 2 again after a deletion brings 19 back to 20.
    passedCount_ = page * PageSize;
    loader_.setAllLoaded(page >= integerOf(reply.pageInfo->page_total));
    table_->reload();
    showIfEmpty();
}

void MyWishViewController::commitDeletion(ui::TableView &, ui::IndexPath path)
{
    loader_.cancel(); // Its page might be counted before or after the deletion.
    // The id is kept instead of the row, which may have shifted by the time the reply comes.
    const QString productId = elementAt(products_, path.row)->vl_id;
    const SendingOptions options {
        .waiting = Waiting::none(), .isHarmlessTwice = true, .reload = { this, [this] { loader_.load(); } }
    };
    // try_emplace() leaves an existing entry as it is, so deleting the same product again uses the
    // same Sending. Finished ones stay in the map; isDeleting() asks for the busy ones.
    Sending &deletion = deletions_.try_emplace(productId, this, options).first->second;
    deletion.send({ this, [this, productId] { didDelete(productId); } }, &VLWishlistService::deleteWishlist, productId);
}

void MyWishViewController::didDelete(const QString &productId)
{
    const int row = rowOf(productId);
    // A reload in between may have dropped the product. The count was then set anew and mustn't be
    // lowered again.
    if (row < 0)
        return;
    products_.removeAt(row);
    --passedCount_;
    // The list has to change first, so that numberOfRows() already agrees with the removed row.
    table_->updateRows({ { Products, row } }, {}, ui::RowAnimation::Fade);
    showIfEmpty();
}

int MyWishViewController::rowOf(const QString &productId) const
{
    const auto found
        = std::ranges::find_if(products_, [&](const auto &product) { return product->vl_id == productId; });
    return found == products_.end() ? -1 : found - products_.begin();
}

double MyWishViewController::heightForRow(ui::TableView &, ui::IndexPath)
{
    return MyWishTableCell::Height;
}

Ref<ui::TableCell> MyWishViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    if (path.section == LoadMore) {
        const auto cell = table.reuse<MyWishMoreCell>("more");
        cell->setLoading(loader_.isLoading());
        return cell;
    }
    const auto cell = table.reuse<MyWishTableCell>("MyWishTableCell");
    cell->bindCommonProduct(*elementAt(products_, path.row));
    return cell;
}

void MyWishViewController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    if (path.section == Products)
        return VLUIUtils::actionForLinkURL("product://pid=" + elementAt(products_, path.row)->vl_id, {}, LogPage::None);
    table.deselectRow(path);
    getMoreProducts();
}

void MyWishViewController::willBeginDecelerating(ui::ScrollView &)
{
    // With content 1000 high in a table of 400 the limit is 600: an offset of 610 loads more, 600
    // doesn't.
    if (table_->contentOffset().y() > table_->contentSize().height() - table_->height())
        getMoreProducts();
}
