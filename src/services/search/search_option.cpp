/*
 * Keeps the search history as one list under a single key of the user defaults; saving reads that
 * list, changes it and writes it back whole.
 */
#include "services/search/search_option.h"

#include "base/user_defaults.h"
#include "core/request/record.h"

static constexpr auto HistoryKey = "search_history";
static constexpr qsizetype MostWords = 50;

QStringList SearchOption::searchOptions()
{
    return textsFrom(UserDefaults::value(HistoryKey));
}

void SearchOption::SaveSearchOption(const QString &keyword)
{
    if (keyword.isEmpty())
        return;
    QStringList words = searchOptions();
    words.removeAll(keyword);
    words.append(keyword);

    Value list = Value::list();
    // QStringList::last() must not be asked for more than the list holds, hence the minimum. Of 51
    // words, the first is dropped.
    for (const QString &word : words.last(std::min(words.size(), MostWords)))
        list.append(word);
    UserDefaults::set(HistoryKey, list);
}

void SearchOption::clearSearchOptions()
{
    UserDefaults::set(HistoryKey, {});
}
