#pragma once

#include "services/account/wishlist_service.h"
#include "shell/loading/loader.h"
#include "shell/loading/sending.h"
#include "ui/controls/button.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

#include <map>
#include <ranges>

// The customer's favourites, page by page; each can be opened or deleted.
//
// It counts the pages itself: a deletion moves all later products up on the server, so the next page isn't simply the
// one after the last.
class MyWishViewController : public ui::ViewController, public ui::TableDataSource, public ui::ScrollDelegate {
public:
    MyWishViewController();

private:
    enum Section { Products, LoadMore, Sections };

    void viewDidLoad() override;
    void viewWillAppear() override;
    void setEditing(bool editing);
    void showIfEmpty();
    void showLoading();

    void getData();
    void getMoreProducts();
    void takePage(int page, const VLWishlist &reply);
    bool isDeleting() const { return std::ranges::any_of(deletions_ | std::views::values, &Sending::isBusy); }
    void didDelete(const QString &productId);
    int rowOf(const QString &productId) const; // -1 if it isn't listed.

    int numberOfSections(ui::TableView &) override { return Sections; }
    int numberOfRows(ui::TableView &, int section) override
    {
        return section == Products ? products_.size() : loader_.hasMore();
    }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;
    bool canDeleteRow(ui::TableView &, ui::IndexPath path) override { return path.section == Products; }
    void commitDeletion(ui::TableView &, ui::IndexPath path) override;
    void willBeginDecelerating(ui::ScrollView &) override;

    VLWishlistService listService_;
    Loader loader_ { this, &MyWishViewController::getData };
    std::map<QString, Sending> deletions_; // By product: those of several rows may be under way at once.
    Records<CommonProduct> products_;
    int passedCount_ = 0; // How much of the server's list has been seen. That also holds e-books, which don't show.

    const Ref<ui::TableView> table_ = make<ui::TableView>();
    Ref<ui::Button> editButton_;
    Ref<ui::View> emptyView_;
};
