#pragma once

#include "features/old_lists/panel/gategory_view_controller.h"

struct ProductListPage;

struct VLCategoryDlegate : GategoryDelegate {
    virtual void selectWcategoryId(const QString & /*categoryId*/) {}
};

// The side panel of the older lists. It rises over its host, which it dims: categories at the left, and the filter
// panel over most of them. A swipe moves that aside.
class WCGridViewController : public ui::ViewController, public ui::TableDataSource {
public:
    template <class Delegate>
    explicit WCGridViewController(Delegate *delegate)
        : delegate_(delegate)
        , filterPanel_(make<GategoryViewController>(delegate))
    {
    }

    void addTo(ui::View &host); // Out of sight. Before all else.
    void raise();
    void hide();

    void setWcategory(const ProductListPage &page); // Those above the list's own, that one, and those below it.
    void setFilter(const VLFilter &filter) { filterPanel_->setFilter(filter); }

private:
    struct Category {
        QString id;
        QString name;
        int depth;
        bool isCurrent = false;
    };

    int numberOfRows(ui::TableView &, int) override { return categories_.size(); }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    void addCategories();
    void moveFilterTo(double x);

    const Weak<VLCategoryDlegate> delegate_;
    QList<Category> categories_;
    const Ref<GategoryViewController> filterPanel_;
    Ref<ui::NavigationController> filterStack_;
    const Ref<ui::View> dimming_ = make<ui::View>();
    const Ref<ui::View> sheet_ = make<ui::View>();
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};
