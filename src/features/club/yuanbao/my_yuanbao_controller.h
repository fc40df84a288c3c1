/*
 * Declares a table screen whose shape follows from one stored record. hasTrades and hasNotice read
 * accountData_ each time they are asked, so sections, rows and heights agree with each other as
 * long as the table is reloaded after the record changes.
 */
#pragma once

#include "services/messages/message_service.h"
#include "services/wallet/yuanbao_service.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

// The yuanbao account: the total, the recent trades, and when the yuanbao of each year expire.
class MyYuanbaoController : public ui::ViewController, public ui::TableDataSource {
public:
    MyYuanbaoController() { setTitle("我的元宝"); }

private:
    // The values are the section indexes of the table. Trades must stay first: without trades
    // numberOfSections gives 1, and then only section 0 is shown.
    enum Section { Trades, Years };

    void viewDidLoad() override;
    void viewWillAppear() override;

    int numberOfSections(ui::TableView &) override { return hasTrades() ? 2 : 1; }
    int numberOfRows(ui::TableView &, int section) override;
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    double heightForHeader(ui::TableView &, int section) override { return section == Trades ? 45 : 70; }
    Ref<ui::View> viewForHeader(ui::TableView &, int section) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override { table.deselectRow(path); }

    void getMyAccountInfo();
    void myDataDidLoad(const VLYBAccountInfo &account);
    void markNoticeAsRead();
    Ref<ui::View> makeHeader() const;
    Ref<ui::View> makeFooter();
    Ref<ui::View> makeTradesHeader();

    bool hasTrades() const { return !accountData_.trade_info.isEmpty(); }
    // A count of 0 or below is no notice.
    bool hasNotice() const { return integerOf(accountData_.yb_not_arrive_count) >= 1; }

    VLYBAccountInfo accountData_;
    VLYuanbaoService accountService_;
    VLMessageService messageService_;
    Loader loader_ { this, &MyYuanbaoController::getMyAccountInfo };
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};
