/*
 * Declares a search screen that is its own text delegate, table data source and filter delegate.
 * Typing updates the voice button, the return key starts the search, a picked row changes the
 * category, and the filter screen stores its choice. These paths meet in index_ and
 * productFilter_, from which each search is put together.
 */
#pragma once

#include "features/lists/filter/product_list_filter.h"
#include "services/search/product_filter.h"
#include "shell/current_customer.h"
#include "ui/controls/button.h"
#include "ui/entry/text_field.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"
#include "ui/views/image_view.h"

struct GuanCategory {
    TEXT_FIELDS(show_word, link_url) // The second is no link, but the category's id.
};

// Searches in one of a pavilion's categories, over a blurred picture of its page.
// Category and filter carry over from one search to the next.
class GuanSearchViewController : public ui::ViewController,
                                 public ForAnybody,
                                 public ui::TextDelegate,
                                 public ui::TableDataSource,
                                 public VLProductListFilterDelegate {
public:
    GuanSearchViewController(
        const Records<GuanCategory> &comSearchArray, const Ref<ui::ImageView> &blurImgView, const QString &cmsPageID);

private:
    void viewDidLoad() override;
    void viewWillAppear() override;
    void viewWillDisappear() override { field_->endEditing(); }
    void configNaviView();
    void configCategoryView();

    // Needed after each change of index_, as the field's place and width follow from the name.
    void showCategoryName(double mostWidth, double gap);
    void updateVoiceButton();
    // Call it before productFilter_ is used, since a picked row changes index_ alone.
    void readyDataForProductFilter();
    void goSearch();
    void screeningAction();

    void didChangeText(ui::TextField &) override { updateVoiceButton(); }
    void didPressReturn(ui::TextField &) override { goSearch(); }
    void didCleanFilter(const VLProductFilter &saved) override { productFilter_ = saved; } // For the next search.

    int numberOfRows(ui::TableView &, int) override { return comSearchArray_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    const Records<GuanCategory> comSearchArray_;
    const QString cmsPageID_;
    // A row of comSearchArray_, starting with the first category.
    int index_ = 0;
    // Lives as long as the screen. Category and sort are set anew before use; the other choices
    // stay.
    VLProductFilter productFilter_;

    const Ref<ui::ImageView> blurImgView_;
    const Ref<ui::Button> categoryBtn_ = make<ui::Button>(QRectF(42, 6, 45, 30), "", 14);
    // Its x of 0 is provisional; showCategoryName moves it next to the name.
    const Ref<ui::ImageView> triangleImg_ = make<ui::ImageView>(QRectF(0, 22, 6.5, 3.5), "triangle");
    // Has no frame until showCategoryName gives it one.
    const Ref<ui::TextField> field_ = make<ui::TextField>();
    const Ref<ui::Button> voiceBtn_ = make<ui::Button>(QRectF(230, 2, 40, 40));
    // Holds the category list and starts out hidden.
    const Ref<ui::ImageView> categoryImgView_ = make<ui::ImageView>(QRectF(40, 63, 100, 150), "guan_category_bg");
};
