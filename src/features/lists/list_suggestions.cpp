/*
 * Puts a text field in a list's title and spreads the hints over the list itself. Typing feeds the
 * hints; a picked hint or the return key leads to search(), which saves the keyword and ends the
 * editing before it reports. Each round of typing starts with beginEditing().
 */
#include "features/lists/list_suggestions.h"

#include "kit/view_parts.h"
#include "services/search/search_option.h"
#include "ui/views/image_view.h"

ListSuggestions::ListSuggestions(QRectF frame, ui::View &list, const Actions &actions)
    : View(frame)
    , actions_(actions)
    , field_(make<ui::TextField>(QRectF(26, 7, width() - 33, 30)))
    , hints_(make<SearchHintsView>(
          Action<const SearchQuery &>(this, [this](const SearchQuery &query) { search(query, actions_.picked); })))
{
    add(make<ui::ImageView>(QRectF(0, 7, width(), 30), ui::Image("Searchbox").stretching(40, 15)));
    add(field_).setFont(14);
    field_->setPlaceholder("搜索");
    field_->setReturnKey(ui::TextField::ReturnKey::Search);
    field_->setDelegate(this);
    fillWith(list, hints_);
}

void ListSuggestions::beginEditing(const QString &text)
{
    field_->setText(text);
    hints_->suggestFor({});
    // Views that were added to the list after the hints would otherwise cover them.
    hints_->bringToFront();
    field_->focus();
}

void ListSuggestions::stopEditing()
{
    field_->endEditing();
}

void ListSuggestions::search(const SearchQuery &query, const Action<const SearchQuery &> &report)
{
    // An entry of mere spaces is empty once trimmed, and then the field stays open.
    if (query.keyword.isEmpty())
        return;
    SearchOption::SaveSearchOption(query.keyword);
    stopEditing();
    report(query);
}

void ListSuggestions::didEndEditing(ui::TextField &)
{
    hints_->suggestFor({});
    actions_.didEnd();
}
