/*
 * Runs the search screens: the bar is the navigation item's title view, and the start view and the
 * hints fill the same space, one hidden while the other shows. Return, a history row, a hint or a
 * hot word without a link leads to search(), which saves the word and hands over to the virtual
 * showResults(). Derived screens change where the results appear and what cancelling does. Typing
 * and clearText() both go through didChangeText(), which picks the view to show. A spoken search
 * takes its own path, through searchLoadData().
 */
#include "features/search/search_view_controller.h"

#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "features/search/search_bar.h"
#include "features/search/search_hints_view.h"
#include "features/search/search_start_view.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "services/search/search_option.h"
#include "shell/links/router.h"
#include "shell/screens.h"
#include "ui/views/window.h"

searchViewController::searchViewController()
    : bar_(make<SearchBar>(searchLoadData(*this, SearchHistory::Save)))
    , start_(make<SearchStartView>(Action<const QString &>(this, [this](const QString &word) { search({ word }); }),
          Action<const QString &>::unowned([](const QString &link) { VLUIUtils::actionForLinkURL(link); })))
    , hints_(make<SearchHintsView>(Action<const SearchQuery &>(this, &searchViewController::search)))
{
}

// The header only forward-declares the bar and the two views, so the destructor stands here, where
// their types are complete.
searchViewController::~searchViewController() = default;

ui::TextField &searchViewController::field() const
{
    return bar_->field();
}

void searchViewController::viewDidLoad()
{
    navigationItem().setHidesBack(true);
    navigationItem().setTitleView(bar_);
    field().setDelegate(this);
    bar_->cancelButton().on(ui::Tapped, { this, &searchViewController::cancel });
    for (const auto &table : QList<Ref<ui::TableView>> { start_, hints_ }) {
        fillWith(view(), table);
        // A drag in either table then puts the keyboard away, through willBeginDragging().
        table->setDelegate(this);
    }
    observe(ui::keyboardWillMove, { this, &searchViewController::keyboardWillMove });
}

void searchViewController::viewWillAppear()
{
    start_->refresh();
    updateBar();
    UserOperateLog::pageShow(this);
}

void searchViewController::viewWillDisappear()
{
    field().endEditing();
}

void searchViewController::showSearchResultViewController(const QString &keyword)
{
    search({ keyword });
}

void searchViewController::search(const SearchQuery &query)
{
    // Return pressed on nothing but spaces arrives here as an empty word: it neither enters the
    // history nor opens a list.
    if (query.keyword.isEmpty())
        return;
    SearchOption::SaveSearchOption(query.keyword);
    showResults(query);
}

void searchViewController::showResults(const SearchQuery &query)
{
    VLUIUtils::actionForLinkURL(query.link(), { .filter = query.filter() });
}

void searchViewController::cancel()
{
    field().endEditing();
    clearText();
}

bool searchViewController::canCancel() const
{
    return isEditing_ || !field().text().isEmpty();
}

void searchViewController::clearText()
{
    field().setText({});
    // Called by hand, so that the hints and the bar follow a text that was set by code.
    didChangeText(field());
}

void searchViewController::updateBar()
{
    bar_->update(canCancel());
}

void searchViewController::keyboardWillMove(const Value &keyboard)
{
    const double keyboardTop = ui::window().height() - keyboard["height"].real();
    // How far the keyboard reaches over this view. In a window of 568 a keyboard of 216 begins at
    // 352, so a view that ends at 519 is covered by 167. A view that ends higher gives a negative
    // number, which becomes 0 below.
    const double covered = view().isInWindow() ? view().convert(view().bounds()).bottom() - keyboardTop : 0;
    const QMarginsF inset(0, 0, 0, std::max(0.0, covered));
    start_->setContentInset(inset);
    hints_->setContentInset(inset);
}

void searchViewController::didBeginEditing(ui::TextField &)
{
    // Set before updateBar(), which reads it through canCancel().
    isEditing_ = true;
    updateBar();
}

void searchViewController::didChangeText(ui::TextField &)
{
    hints_->suggestFor(field().text().trimmed());
    // Relies on suggestFor() having run, since that hides the hints for an empty text.
    start_->setHidden(!hints_->isHidden());
    updateBar();
}

void searchViewController::didPressReturn(ui::TextField &)
{
    search({ field().text().trimmed() });
}

void searchViewController::didEndEditing(ui::TextField &)
{
    isEditing_ = false;
    updateBar();
}

SearchFloatView::SearchFloatView()
{
    setHidesTabBarWhenViewWillAppear(*this);
}

void SearchFloatView::viewWillAppear()
{
    searchViewController::viewWillAppear();
    if (!ui::window().isCovered()) // The keyboard would lie over a panel that has come meanwhile.
        field().focus();
}

ListSearchFloatView::ListSearchFloatView(const QString &keyword)
{
    field().setText(keyword);
}

// The notice can't name a category: such a search gets a list of its own.
void ListSearchFloatView::showResults(const SearchQuery &query)
{
    if (query.categoryId.isEmpty()) {
        notify(refreshDataNotice, query.keyword);
        leave();
    } else {
        // Leaves without animation, as another list is opened right after.
        leave(ui::Animated::No);
        SearchFloatView::showResults(query);
    }
}
