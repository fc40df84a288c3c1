/*
 * Shows a composed page and opens a search limited to the categories that the page itself carries.
 * The search button appears once the content has arrived, because openSearch reads the categories
 * from the page's data.
 */
#include "features/sales/pavilion/guan_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "core/support/views.h"
#include "features/sales/pavilion/guan_search_view_controller.h"
#include "kit/view_parts.h"

// They are a component of the page that has no template.
static Records<GuanCategory> searchCategoriesIn(const Value &pageData)
{
    // The first component named "search" counts. Without one the search screen gets an empty list.
    for (const Value &component : pageData["ret"].elements()) {
        if (component.at("content.conf.model_name").text() == "search")
            return recordsFrom<GuanCategory>(component.at("content.value"));
    }
    return {};
}

GuanViewController::GuanViewController(const QString &cmsPageID)
    : page_(make<VLCMSView>(QRectF(), cmsPageID, LogPage::Pavilion))
{
}

void GuanViewController::viewDidLoad()
{
    setTitle("主题馆");
    view().setBackground(Palette::page);
    page_->setLinkURL("guan://page_id=" + page_->cmsPageID());
    page_->setDelegate(this);
    fillWith(view(), page_);
    searchButton_->setImage("search_in_pavilion");
    searchButton_->on(ui::Tapped, { this, &GuanViewController::openSearch });
}

void GuanViewController::refreshContentViewFinished(VLCMSView &)
{
    // A page without a name keeps the title from viewDidLoad.
    if (const QString name = page_->cmsData().at("ret.0.page_name").text(); !name.isEmpty())
        setTitle(name);
    navigationItem().setRight({ searchButton_ });
}

void GuanViewController::openSearch()
{
    UserOperateLog::addUserOperate(LogPage::Pavilion, LogEvent::SearchInPavilion);
    // The blurred picture is made from this view before the push, while the page is still on show.
    push(make<GuanSearchViewController>(
             searchCategoriesIn(page_->cmsData()), VLFunction::createBlurView(view()), page_->cmsPageID()),
        ui::Animated::No);
}
