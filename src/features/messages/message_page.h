/*
 * Keeps one list of messages and is the data source of its own table. Owners call refresh() when
 * the page is turned to and forgetCustomer() when its messages should no longer be shown; both
 * work through loader_, which calls request().
 */
#pragma once

#include "services/messages/msg_center_service.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

// One list of the message centre. An empty or failed reply leaves its messages as they are.
class MessagePage : public ui::View, public ui::TableDataSource {
public:
    using Kind = VLMsgCenterService::Kind;

    MessagePage(QRectF frame, Kind kind, Action<> loginGivenUp = {});

    void refresh(); // For a customer who turns to it.
    // Empties the page, and loads again if it had been asked for before and somebody is logged in.
    void forgetCustomer();
    bool isEmpty() const { return messages_.isEmpty(); }

private:
    void request();
    void show(const VLMsgList &reply);

    // Each message is a section of its own with a single row, so that each gets a header with its
    // date.
    int numberOfSections(ui::TableView &) override { return messages_.size(); }
    int numberOfRows(ui::TableView &, int) override { return 1; }
    double heightForHeader(ui::TableView &, int) override;
    Ref<ui::View> viewForHeader(ui::TableView &, int section) override;
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    const Kind kind_;
    const Ref<ui::View> emptyView_ = make<ui::View>();
    const Ref<ui::TableView> table_ = make<ui::TableView>();
    Records<VLMsg> messages_;

    VLMsgCenterService service_;
    Loader loader_ { this, &MessagePage::request };
};
