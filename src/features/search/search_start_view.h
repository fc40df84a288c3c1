#pragma once

#include "services/content/cms_service.h"
#include "ui/tables/table_view.h"

// What a search screen offers before anything is typed: the hot words, and the customer's own earlier ones.
class SearchStartView : public ui::TableView, public ui::TableDataSource {
public:
    SearchStartView(Action<const QString &> search, Action<const QString &> openLink);

    void refresh(); // Reads the history again, and asks for the hot words until they have come.

private:
    void hotWordsDidLoad(const VLCmsInfo &reply);
    void rebuild();
    double addHotWords(ui::View &header, double top); // Answers where they end.
    Ref<ui::View> makeFooter();
    void didTapHotWord(const CMSHotKey &word);
    void clearHistory();

    int numberOfRows(ui::TableView &, int) override { return history_.size(); }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    const Action<const QString &> search_;
    const Action<const QString &> openLink_;
    VLCmsService service_;
    Records<CMSHotKey> hotWords_;
    bool hotWordsFailed_ = false;
    QStringList history_; // The latest first.
};
