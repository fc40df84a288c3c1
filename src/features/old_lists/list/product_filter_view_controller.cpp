/*
 * Shows the filter panel and turns a confirmed choice into a new product list. The choices go into
 * a copy of the list's opening, whose title and category stay.
 */
#include "features/old_lists/list/product_filter_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "shell/tab_bar_controller.h"

ProductFilterViewController::ProductFilterViewController(
    const ProductListViewController::Opening &list, const VLFilter &filter)
    : list_(list)
    , filter_(filter)
{
    setTitle("筛选");
}

void ProductFilterViewController::viewDidLoad()
{
    navigationItem().setLeft({ ui::barButton("取消", { this, [this] { dismiss(); } }) });
    const auto panel = make<GategoryViewController>(this);
    panelStack_ = panel->embedIn(view(), view().bounds());
    panel->setFilter(filter_);
}

void ProductFilterViewController::reloadProductWithSelect(const FilterChoices &choices)
{
    UserOperateLog::addUserOperate(LogPage::OldFilter, LogEvent::ConfirmOldFilter);
    auto narrowed = list_;
    narrowed.query.choices = choices;
    // The tab is taken now and the delayed push is bound to it, because this screen is dismissed
    // before the 0.3 seconds are over.
    ui::NavigationController *const tab = VLUIUtils::selectedTab();
    after(0.3, { tab, [tab, narrowed] { tab->push(make<ProductListViewController>(narrowed)); } });
    dismiss();
}
