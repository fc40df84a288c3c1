/*
 * Declares a paged ranking screen and the thin screens built on it. The base owns the service, the
 * loader, the table and the products; a subclass adds a title and a requestPage that sends one
 * service call. It must hand that call the Action from expectRanks or expectChart, whichever fits
 * the reply, as these lead the answer back into the base's list.
 */
#pragma once

#include "services/product/bang_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

// Products with their places, page by page. Each kind of list only says what it asks for.
class RankListController : public ui::ViewController, public ForAnybody, public ui::TableDataSource {
protected:
    // Goes out with listBestsell, listNewhot and getList5s. listBangNew2ndWithType takes no size,
    // so a change here doesn't reach that list.
    static constexpr int PageSize = 20;

    explicit RankListController(const QString &title);

    virtual void requestPage(int page) = 0;
    Action<const ProductRanks &> expectRanks();
    Action<const Bang2nd &> expectChart();

    VLBangService service_;

private:
    void viewDidLoad() override;
    void ranksDidLoad(const ProductRanks &reply);
    void chartDidLoad(const Bang2nd &reply);
    void append(const Records<CommonProduct> &products);

    int numberOfRows(ui::TableView &, int) override { return products_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    // Starts anew with the first page and then grows; a product's index plus one is its place.
    Records<CommonProduct> products_;
    // Bound to a pure virtual method, so the call lands in the subclass. Loading must therefore
    // not start in this class's constructor, where no override is in place yet; viewDidLoad starts
    // it.
    Loader loader_ { this, &RankListController::requestPage };
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};

class ListBestSellController : public RankListController {
public:
    ListBestSellController();

private:
    void requestPage(int page) override { service_.listBestsell(PageSize, page, expectRanks()); }
};

class ListNewHotController : public RankListController {
public:
    ListNewHotController();

private:
    void requestPage(int page) override { service_.listNewhot(PageSize, page, expectRanks()); }
};

class List5ViewController : public RankListController {
public:
    List5ViewController();

private:
    void requestPage(int page) override { service_.getList5s(PageSize, page, expectRanks()); }
};

// The list behind an entry of the index.
class VLBangSecondViewController : public RankListController {
public:
    VLBangSecondViewController(const QString &type, const QString &title);

private:
    void requestPage(int page) override { service_.listBangNew2ndWithType(type_, page, expectChart()); }

    // Sent again with each page, so it has to stay the same for as long as the screen lives.
    const QString type_;
};
