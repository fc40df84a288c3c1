#pragma once

#include "features/old_lists/list/product_list_view_controller.h"
#include "services/search/search_service.h"

// The older list of what a keyword finds. In place of hot words it offers the categories that go with the keyword.
class SearchResultViewController : public ProductListViewController {
public:
    explicit SearchResultViewController(const QString &words);

private:
    void askForProducts(const Merchandise &merchandise, Loader &loader) override;
    void askForFilter(VLFilterService &service, const Merchandise &merchandise, Action<const VLFilter &> done) override;
    OldListHeader::Words headerWords() override;
    void clearChoices(ParamObj &query) const override { query.choices.aryAttIDObj.clear(); }

    void searchDidLoad(const VLSearch &page);

    const QString words_;
    Records<CommonParrentCat> relatedCategories_;
    VLSearchService searchService_;
};
