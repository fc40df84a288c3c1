/*
 * Builds the table that stands there before typing: a header with the hot words as pills, the
 * search history as rows, and a footer. A refresh, the reply with the hot words and a cleared
 * history all end in rebuild(), which makes the header and footer anew from hotWords_,
 * hotWordsFailed_ and history_. The helpers that fill the header take the y to start at and answer
 * the y where the next part begins. Taps on words and rows leave through the two actions given to
 * the constructor.
 */
#include "features/search/search_start_view.h"

#include "core/logs/user_operate_log.h"
#include "kit/view_parts.h"
#include "services/search/search_option.h"
#include "ui/controls/button.h"
#include "ui/views/image_view.h"

namespace {

constexpr double Width = 320;
constexpr double HeadingHeight = 33;
constexpr double WordsLeft = 42;
constexpr QSizeF PillSize { 63, 28 }; // At least.

class HistoryCell : public ui::TableCell {
public:
    HistoryCell()
    {
        content().add(make<ui::ImageView>(QRectF(14, 12, 20, 20), "search_history"));
        content().add(word_);
        content().add(make<ui::ImageView>(QRectF(298, 15.5, 7, 13), "cart_arrow"));
    }
    void setWord(const QString &word) { word_->setText(word); }

private:
    const Ref<ui::Label> word_ = make<ui::Label>(QRectF(WordsLeft, 0, 246, StandardHeight), "", 14, Palette::dark);
};

double addHeading(ui::View &header, double top, const QString &title, QColor color)
{
    // Centres the bar in the heading: (33 - 14) / 2 puts it 9.5 below the top.
    addBox(header, { 10, top + (HeadingHeight - 14) / 2, 3, 14 }, color);
    header.add(make<ui::Label>(QRectF(18, top, 200, HeadingHeight), title, ui::bold(15), Palette::ink));
    return top + HeadingHeight;
}

double addGap(ui::View &header, double top)
{
    constexpr double Height = 8;
    // Reaches one unit past the screen on either side, which keeps the left and right border lines
    // out of sight.
    auto &gap = header.add(make<ui::View>(QRectF(-1, top, Width + 2, Height)));
    gap.setBackground(Palette::page);
    gap.setBorder(0.5, Palette::line);
    return top + Height;
}

Ref<ui::Button> makePill(const QString &word, bool isHottest)
{
    const ui::Font font = 13;
    // The text gets 24 of room, within 63 and 290. A word 30 wide gives 54, raised to 63; one of
    // 100.2 gives 101 + 24 = 125.
    const double width = std::clamp(std::ceil(textSize(word, font).width()) + 24, PillSize.width(), Width - 30);
    const auto pill = make<ui::Button>(QRectF(0, 0, width, PillSize.height()), word, font);
    pill->setRadius(PillSize.height() / 2);
    pill->setBackground(isHottest ? colorWithHex(0xffefed) : Palette::grey(244));
    pill->setTitleColor(isHottest ? Palette::red : Palette::dark);
    pill->setTitleColor(Palette::soft, ui::Highlighted);
    return pill;
}

}

SearchStartView::SearchStartView(Action<const QString &> search, Action<const QString &> openLink)
    : search_(std::move(search))
    , openLink_(std::move(openLink))
{
    setBackground(Palette::white);
    setSeparatorColor(Palette::rowLine);
    setSeparatorInset(WordsLeft);
    setDataSource(this);
}

void SearchStartView::refresh()
{
    // Coming back to the screen asks again only if there are no words yet and no request is
    // running. The retry button lands here too; clearing the flag takes that button away in
    // rebuild() until the reply comes.
    if (hotWords_.isEmpty() && !service_.isBusy()) {
        hotWordsFailed_ = false;
        service_.listCmsInfo(CmsPage::HotWords, { this, &SearchStartView::hotWordsDidLoad });
    }
    history_ = SearchOption::searchOptions();
    // The store lists the latest word last, the rows show it first.
    std::ranges::reverse(history_);
    rebuild();
}

void SearchStartView::hotWordsDidLoad(const VLCmsInfo &reply)
{
    hotWordsFailed_ = reply.hasError;
    for (const auto &component : reply.componentsOf<Component91Info>())
        hotWords_ += component->keyArray;
    // An entry without a word would become a blank pill. If none is left and there was no error,
    // the whole section is left out, and the next refresh() asks again.
    hotWords_.removeIf([](const auto &word) { return word->hot_word.isEmpty(); });
    rebuild();
}

void SearchStartView::rebuild()
{
    const auto header = make<ui::View>(QRectF(0, 0, Width, 0));
    double y = 0;
    // Read it from the inside out: heading, words, gap. With one line of words they end at 33, 74
    // and 82, where the history heading starts. With neither words nor a failure y stays 0.
    if (!hotWords_.isEmpty() || hotWordsFailed_)
        y = addGap(*header, addHotWords(*header, addHeading(*header, y, "热门搜索", Palette::red)));
    header->setHeight(addHeading(*header, y, "搜索历史", Palette::orange));
    setHeaderView(header);
    setFooterView(makeFooter());
    reload();
}

double SearchStartView::addHotWords(ui::View &header, double top)
{
    constexpr double Edge = 15, Gap = 9, LineStep = 38;
    constexpr qsizetype Hottest = 2;
    if (hotWordsFailed_) {
        auto &retry = header.add(make<ui::Button>(QRectF(0, top, Width, 50), "加载失败，点击重试", 13));
        retry.setTitleColor(Palette::mid);
        retry.on(ui::Tapped, { this, &SearchStartView::refresh });
        return retry.frame().bottom();
    }
    QPointF place(Edge, top + 3);
    for (qsizetype rank = 0; const auto &word : hotWords_) {
        auto &pill = header.add(makePill(word->hot_word, rank++ < Hottest));
        // Wraps when a pill would pass 305. Three pills of 100 start at 15 and 124, and the third,
        // which would end at 333, goes to the next line. The widest, 290, ends at exactly 305, so
        // the first pill can't leave an empty line above it.
        if (place.x() + pill.width() > Width - Edge)
            place = { Edge, place.y() + LineStep };
        pill.setFrame({ place, pill.size() });
        // The entry is captured by value, so the tap doesn't depend on the loop's reference into
        // hotWords_.
        pill.on(ui::Tapped, { this, [this, word] { didTapHotWord(*word); } });
        place.rx() += pill.width() + Gap;
    }
    return place.y() + LineStep;
}

Ref<ui::View> SearchStartView::makeFooter()
{
    const auto footer = make<ui::View>(QRectF(0, 0, Width, 58));
    if (history_.isEmpty()) {
        addLabel(*footer, footer->bounds(), "还没有搜索记录", 13, Palette::mid, Qt::AlignCenter);
        return footer;
    }
    auto &clear = footer->add(make<ui::Button>(QRectF(100, 12, 120, 34), "清空搜索历史", 12));
    clear.setImage("search_history_clear");
    clear.setTitleColor(Palette::dark);
    clear.setRadius(3);
    clear.setBorder(0.5, Palette::line);
    clear.on(ui::Tapped, { this, &SearchStartView::clearHistory });
    return footer;
}

void SearchStartView::didTapHotWord(const CMSHotKey &word)
{
    // A link is followed only if its type isn't 0 and it has an address; otherwise the word itself
    // is searched for.
    if (integerOf(word.link_type) != 0 && !word.link_url.isEmpty())
        openLink_(word.link_url);
    else
        search_(word.hot_word);
}

void SearchStartView::clearHistory()
{
    SearchOption::clearSearchOptions();
    UserOperateLog::clearData(); // Its lines hold the words, too.
    // history_ is a copy of what was stored, so it has to be emptied as well before the rows and
    // the footer are made again.
    history_.clear();
    rebuild();
}

Ref<ui::TableCell> SearchStartView::cellForRow(ui::TableView &, ui::IndexPath path)
{
    const auto cell = reuse<HistoryCell>("word");
    cell->setWord(history_[path.row]);
    return cell;
}

void SearchStartView::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    deselectRow(path);
    search_(elementAt(history_, path.row));
}
