#pragma once

#include "features/search/search_hints_view.h"
#include "ui/entry/text_field.h"

// A list's title while the customer types into it. The suggestions lie over the list meanwhile.
class ListSuggestions : public ui::View, public ui::TextDelegate {
public:
    struct Actions {
        Action<const SearchQuery &> picked;
        Action<const SearchQuery &> entered; // By the return key.
        Action<> didEnd; // Before either of them, too.
    };

    ListSuggestions(QRectF frame, ui::View &list, const Actions &actions);

    void beginEditing(const QString &text);
    void stopEditing();

private:
    void search(const SearchQuery &query, const Action<const SearchQuery &> &report);

    void didChangeText(ui::TextField &) override { hints_->suggestFor(field_->text().trimmed()); }
    void didPressReturn(ui::TextField &) override { search({ field_->text().trimmed() }, actions_.entered); }
    void didEndEditing(ui::TextField &) override;

    const Actions actions_;
    const Ref<ui::TextField> field_;
    const Ref<SearchHintsView> hints_;
};
