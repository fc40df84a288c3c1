/*
 * Declares a screen that runs one search and shows its result in either of two table layouts. The
 * result and the current layout are kept apart, so switching redraws the same works without a new
 * search.
 */
#pragma once

#include "services/search/search_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/controls/button.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

// The books that a search finds for one author, as a list or two to a row.
class AuthorMoreWorksViewController : public ui::ViewController, public ForAnybody, public ui::TableDataSource {
public:
    AuthorMoreWorksViewController(const QString &author, const QString &productId);

private:
    // A list row stands for one work, a grid row for up to two, so a row number means different
    // works in the two forms.
    enum class Form { List, Grid };

    void viewDidLoad() override;
    void requestWorks();
    void dataDidLoad(const VLSearch &reply);
    void switchForm();
    // The one method that should assign form_, since it also restyles and reloads the table to
    // match.
    void showForm(Form form);
    void openWork(const CommonProduct &work);

    int numberOfRows(ui::TableView &, int) override;
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    const QString authorName_;
    const QString productId_;
    VLSearchService searchService_;
    Loader loader_ { this, &AuthorMoreWorksViewController::requestWorks };
    // Empty until a reply arrives; replaced as a whole by dataDidLoad.
    Records<CommonProduct> products_;
    // Read by the table callbacks, so a change must be followed by a reload.
    Form form_ = Form::List;

    const Ref<ui::TableView> table_ = make<ui::TableView>();
    const Ref<ui::Button> formButton_ = make<ui::Button>(QRectF(0, 0, 36, 44));
};
