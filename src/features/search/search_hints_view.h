#pragma once

#include "graphics/text.h"
#include "services/search/product_filter.h"
#include "services/search/search_service.h"
#include "ui/tables/table_view.h"

// What to search for, and where.
struct SearchQuery {
    QString keyword;
    QString categoryId = {};

    // The filter travels beside the link: the router would lower the case of the words, and cut them at "&".
    QString link() const;
    Shared<VLProductFilter> filter() const;
};

// Suggestions for what is being typed. The categories that have it stay on top while the words scroll.
class SearchHintsView : public ui::TableView, public ui::TableDataSource {
public:
    explicit SearchHintsView(Action<const SearchQuery &> search);

    void suggestFor(const QString &typed); // Hidden while that is empty.

private:
    static constexpr double RowHeight = 40;

    void show(const QString &typed, const VLSuggest &hints);
    void addShortcut(const graphics::StyledText &title, const SearchQuery &query);

    int numberOfRows(ui::TableView &, int) override { return hints_.word.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override { return RowHeight; }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    double heightForHeader(ui::TableView &, int) override { return shortcuts_->height(); }
    Ref<ui::View> viewForHeader(ui::TableView &, int) override { return shortcuts_; }
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    const Action<const SearchQuery &> search_;
    VLSearchService service_;
    QString typed_;
    VLSuggest hints_; // Until those for that text come, they are an earlier one's.
    Ref<ui::View> shortcuts_ = make<ui::View>();
};
