#pragma once

#include "features/old_lists/panel/filter_form.h"
#include "services/search/filter_service.h"
#include "ui/screens/navigation_controller.h"
#include "ui/tables/table_view.h"

struct GategoryDelegate {
    virtual ~GategoryDelegate() = default;
    virtual void reloadProductWithSelect(const FilterChoices &) {} // OK was tapped.
    virtual void didClearChoices() {}

    bool isC = false; // Whether a condition is chosen, as the panel last told.
};

// The older filter panel: a price range, rows that open a list of values, and switches.
class GategoryViewController : public ui::ViewController, public ui::TableDataSource {
public:
    explicit GategoryViewController(Weak<GategoryDelegate> delegate);

    // Shows it in the host, in a stack of its own for the lists of values. The caller keeps that stack.
    Ref<ui::NavigationController> embedIn(ui::View &host, QRectF frame);

    void setFilter(const VLFilter &filter); // All choices go.
    bool isC() const { return isC_; } // A row shows a chosen value: the delegate's flag stays as it is.

private:
    void viewDidLoad() override;
    int numberOfRows(ui::TableView &, int) override { return form_.valueRows.size() + form_.switchRows.size(); }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    void idle();
    void reportCondition(bool isChosen);
    Ref<ui::View> makeFooter();
    void cacelBtnButtonPressed();

    const Weak<GategoryDelegate> delegate_;
    VLFilter filter_;
    FilterForm form_;
    bool isC_ = false;
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};
