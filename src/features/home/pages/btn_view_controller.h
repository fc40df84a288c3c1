#pragma once

#include "services/search/search_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"

class ProductTable;

// A CMS page that is a ready-made search: it lists what the query finds.
class BtnViewController : public ui::ViewController, public ForAnybody {
public:
    BtnViewController(const QString &query, const QString &pageId);
    ~BtnViewController() override;

private:
    void viewDidLoad() override;

    void requestPage(int page);
    void pageDidLoad(const VLSearch &reply);
    void open(const CommonProduct &product);

    const QString query_;
    const QString pageId_;
    VLSearchService service_;
    Loader loader_ { this, &BtnViewController::requestPage };
    const Ref<ProductTable> products_;
};
