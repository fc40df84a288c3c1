/*
 * Feeds a list with the pages of one CMS page. start() binds the loader to the table and shows the
 * first page without a request; later pages are asked for in requestPage and go through
 * dataDidLoad to show(), which hands on the list with its footer.
 */
#pragma once

#include "features/home/product_table.h"
#include "services/content/cms_service.h"
#include "shell/loading/loader.h"

// The list of a CMS page whose first page has come already. `Component` is the record that holds the list.
template <class Component>
class FurtherPages : public Object {
public:
    using Append = Action<const Component &, const Ref<ui::View> & /*footer*/>;

    FurtherPages(const QString &pageId, const Params &filterParams, Append append)
        : pageId_(pageId)
        , filterParams_(filterParams)
        , append_(std::move(append))
    {
    }

    void start(ui::ScrollView &table, const Records<Component> &firstPage)
    {
        loader_.setUp(table);
        loader_.loadMoreAtEndOf(table);
        loader_.showFirstPage([&] {
            for (const auto &list : firstPage)
                show(*list);
        });
    }

private:
    void requestPage(int page)
    {
        cmsService_.listCmsInfo(pageId_, page, filterParams_, loader_.expect(this, &FurtherPages::dataDidLoad));
    }

    void dataDidLoad(const VLCmsInfo &reply)
    {
        // Only the first matching component of a later page is taken, whereas start() shows all
        // those it is given. A reply without one is rejected.
        if (const Shared<Component> list = reply.componentsOf<Component>().value(0))
            show(*list);
        else
            loader_.reject(reply);
    }

    void show(const Component &list)
    {
        // The count must be set first, as listFooter asks the loader whether more pages follow.
        loader_.setPageCount(integerOf(list.page_count));
        append_(list, listFooter(loader_));
    }

    const QString pageId_;
    const Params filterParams_;
    const Append append_;
    VLCmsService cmsService_;
    Loader loader_ { this, &FurtherPages::requestPage };
};
