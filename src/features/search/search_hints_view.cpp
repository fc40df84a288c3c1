/*
 * Offers searches for a text while it is being typed. suggestFor() is the way in: it redraws at
 * once with what is known, then asks the service, whose reply comes back through show(). The typed
 * text and its hints change together in show(), because the cells colour the words by that text. A
 * tap on a shortcut or a word ends in search_ with a query.
 */
#include "features/search/search_hints_view.h"

#include "base/text.h"
#include "kit/view_parts.h"
#include "ui/controls/control.h"
#include "ui/views/image_view.h"

namespace {

constexpr double HintsWidth = 320;
constexpr double HintLeft = 42;

class SearchHintCell : public ui::TableCell {
public:
    SearchHintCell()
    {
        content().add(word_);
        content().add(count_).setAlignment(Qt::AlignRight);
    }

    void loadWord(const CommonWord &word, const QString &typed)
    {
        ui::StyledText text(word.key, word_->font(), Palette::ink);
        // Colours the first match only, whatever its case: "mi" in "Semi mini" reddens the two
        // letters from index 2. A word without a match stays in one colour.
        if (const qsizetype from = word.key.indexOf(typed, 0, Qt::CaseInsensitive); from >= 0)
            text.setColor(Palette::red, from, typed.size());
        word_->setText(text);
        // The empty text also wipes the count that a reused cell showed before.
        count_->setText(word.count.isEmpty() ? QString() : QString("约 %1 件").arg(word.count));
    }

private:
    const Ref<ui::Label> word_ = make<ui::Label>(QRectF(HintLeft, 10, 183, 20), "", 14, Palette::ink);
    const Ref<ui::Label> count_ = make<ui::Label>(QRectF(225, 10, 80, 20), "", 12, Palette::mid);
};

// Without a category the title is just the search for the typed text, with no words about where.
ui::StyledText shortcutTitle(const QString &typed, const QString &category = {})
{
    const ui::Font font = 13;
    ui::StyledText title;
    if (!category.isEmpty()) {
        title.append("在", font, Palette::ink);
        title.append("「" + category + "」", font, Palette::red);
        title.append("中", font, Palette::ink);
    }
    title.append("搜索“" + typed + "”", font, Palette::ink);
    return title;
}

}

QString SearchQuery::link() const
{
    const QString category = categoryId.isEmpty() ? QString() : "&cid=" + escapeValue(categoryId);
    return "search://key=" + escapeValue(keyword) + category;
}

Shared<VLProductFilter> SearchQuery::filter() const
{
    const auto filter = Shared<VLProductFilter>::create();
    filter.edit().keyWord = keyword;
    filter.edit().categoryId = categoryId;
    return filter;
}

SearchHintsView::SearchHintsView(Action<const SearchQuery &> search)
    : search_(std::move(search))
{
    setBackground(Palette::white);
    setSeparatorColor(Palette::rowLine);
    setSeparatorInset(HintLeft);
    setFooterView(make<ui::View>());
    setDataSource(this);
    // Stays hidden until suggestFor() gets a text that is not empty.
    setHidden(true);
}

void SearchHintsView::suggestFor(const QString &typed)
{
    // The same text is already being asked for. Once that request is over, the same text may be
    // asked again, for instance after a failure.
    if (service_.isBusy() && typed == typed_)
        return;
    service_.cancelService(); // The hints for an older text must not come last.
    // The former hints stay up, coloured for the new text, until the reply comes, so the list does
    // not blink at each letter. After a hidden spell or for an empty text they would be out of
    // place, and a blank set is used. This must run before setHidden(), as it asks whether the
    // view was hidden.
    show(typed, isHidden() || typed.isEmpty() ? VLSuggest() : hints_);
    setHidden(typed.isEmpty());
    if (!typed.isEmpty())
        service_.suggest(typed, { this, [this, typed](const VLSuggest &hints) { show(typed, hints); } });
}

// Without hints, also after a failure, the typed text itself is on offer.
void SearchHintsView::show(const QString &typed, const VLSuggest &hints)
{
    constexpr qsizetype MostCategories = 2; // More would leave the words no room above the keyboard.
    typed_ = typed;
    hints_ = hints;
    // Starts anew at height 0, and addShortcut() makes it grow by one row at a time.
    shortcuts_ = make<ui::View>(QRectF(0, 0, HintsWidth, 0));
    for (const Value &category : hints.category.mid(0, MostCategories))
        addShortcut(shortcutTitle(typed, category["Name"].text()), { typed, category["ID"].text() });
    // One hint of either kind is enough to leave this row out.
    if (hints.category.isEmpty() && hints.word.isEmpty())
        addShortcut(shortcutTitle(typed), { typed });
    reload();
    setContentOffset({});
}

void SearchHintsView::addShortcut(const ui::StyledText &title, const SearchQuery &query)
{
    // The height so far is the top of the new row: the first starts at 0, the second at RowHeight.
    // The last line of this method must raise the height, or the next row would cover this one.
    auto &row = shortcuts_->add(make<ui::Control>(QRectF(0, shortcuts_->height(), HintsWidth, RowHeight)));
    row.setBackground(colorWithHex(0xfff7f6));
    row.add(make<ui::ImageView>(QRectF(13, 10, 20, 20), "search_in_category"));
    row.add(make<ui::Label>(QRectF(HintLeft, 0, 250, RowHeight), "", 13)).setText(title);
    row.add(make<ui::ImageView>(QRectF(298, 13.5, 7, 13), "cart_arrow"));
    addBox(row, { 0, RowHeight - 0.5, HintsWidth, 0.5 }, Palette::rowLine);
    // The query is copied into the action, since the argument does not outlive this call.
    row.on(ui::Tapped, { this, [this, query] { search_(query); } });
    shortcuts_->setHeight(row.frame().bottom());
}

Ref<ui::TableCell> SearchHintsView::cellForRow(ui::TableView &, ui::IndexPath path)
{
    const auto cell = reuse<SearchHintCell>("word");
    cell->loadWord(*hints_.word[path.row], typed_);
    return cell;
}

void SearchHintsView::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    deselectRow(path);
    // Searches for the suggested word without a category, whereas a shortcut searches for the text
    // as typed.
    search_({ elementAt(hints_.word, path.row)->key });
}
