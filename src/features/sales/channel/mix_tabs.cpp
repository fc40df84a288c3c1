/*
 * Provides the bars that choose what a channel lists: a row of tab buttons and a segmented control
 * for the sort order. A tap only reports a key or a code through the given action; mark() is what
 * records it as the choice on show. The sort bar depends on that call, because it compares the
 * next tap with the recorded code to decide between the two orders of a segment.
 */
#include "features/sales/channel/mix_tabs.h"

#include "kit/view_parts.h"
#include "ui/views/image_view.h"

#include <QScopedValueRollback>

namespace {

// Orders of the same segment must be neighbours in the table, as didChange() finds the first and
// reaches the second by moving on one entry.
struct SortOrder {
    const char *code;
    int segment;
    const char *title;
};

// A tap on a segment takes its first order, unless that one shows.
constexpr SortOrder SortOrders[] = { { MIXSortBar::DefaultOrder, 0, "默认" }, { "2", 1, "折扣↑" }, { "3", 1, "折扣↓" },
    { "4", 2, "价格↑" }, { "5", 2, "价格↓" } };

const QStringList FirstSortTitles { "默认", "折扣↓", "价格↑" };

}

MIXButtonTab::MIXButtonTab(QRectF frame, Action<const QString &> tabAction)
    : View(frame)
    , scrollView_(make<ui::ScrollView>(bounds()))
    , tabAction_(std::move(tabAction))
{
    add(scrollView_).setIndicators(false);
}

void MIXButtonTab::addTab(const Ref<ui::Button> &button, const QString &key)
{
    scrollView_->add(button).on(ui::Tapped, { this, [this, key] { tabAction_(key); } });
    // Only the first tab finds the list empty, so that one starts out selected.
    button->setSelected(buttons_.isEmpty());
    buttons_.append(button);
    keys_.append(key);
}

void MIXButtonTab::mark(const QString &key)
{
    // An unknown key gives -1, which becomes 0, so the first tab is marked instead of none.
    const qsizetype marked = std::max<qsizetype>(keys_.indexOf(key), 0);
    for (qsizetype index = 0; index < buttons_.size(); ++index)
        buttons_[index]->setSelected(index == marked);
}

MIXHomeTab::MIXHomeTab(QRectF frame, const QList<Value> &entries, Action<const QString &> tabAction)
    : MIXButtonTab(frame, std::move(tabAction))
{
    constexpr double Step = 64.5;
    constexpr qsizetype MostWithoutScrolling = 5;
    for (qsizetype index = 0; index < entries.size(); ++index) {
        const Value &entry = entries[index];
        const auto button = make<ui::Button>(QRectF(Step * index, 0, 62, 40));
        button->setClips(true);
        button->setBackground({ 237, 83, 80 });
        for (const ui::State state : { ui::Highlighted, ui::Selected, ui::SelectedHighlighted })
            button->setBackgroundImage(ui::Image::solid(Palette::black), state);
        addLabel(*button, { 0, 7, 62, 13 }, entry["title"].text(), ui::bold(13), Palette::white, Qt::AlignCenter);
        addLabel(*button, { 0, 20, 62, 20 }, entry["subtitle"].text(), 12, Palette::white, Qt::AlignCenter);
        addTab(button, entry["tab_index"].text());
    }
    // Five tabs, 5 * 64.5 = 322.5 wide, stay put; six make 387 and can be scrolled.
    scrollView_->setScrollable(entries.size() > MostWithoutScrolling);
    scrollView_->setContentSize({ Step * entries.size(), height() });
    if (!entries.isEmpty())
        add(make<ui::ImageView>(QRectF(0, 0, width(), 5), "tab_shadow"));
}

MIXSortBar::MIXSortBar(QRectF frame, Action<const QString &> sortAction)
    : VLSegmentedControl(FirstSortTitles, frame)
    , sortAction_(std::move(sortAction))
    , titles_(FirstSortTitles)
{
    setSendActionWhenSelected(true);
    on(ui::Changed, { this, &MIXSortBar::didChange });
}

void MIXSortBar::didChange()
{
    // mark() selects a segment itself; without this check that would be reported as if the
    // customer had tapped.
    if (isMarking_)
        return;
    const int segment = selectedSegmentIndex();
    const SortOrder *order = std::ranges::find(SortOrders, segment, &SortOrder::segment);
    // With "2" on show, a tap on segment 1 takes "3"; with "3" on show it takes "2" again. Segment
    // 0 has a single order, and moving on from it would run into segment 1.
    if (segment > 0 && shownCode_ == order->code)
        ++order;
    // Goes back to the recorded titles first, so that only the tapped segment announces a new
    // order. titles_ and shownCode_ themselves stay as they are until mark().
    resetItems(titles_);
    setTitle(order->title, segment);
    sortAction_(order->code);
}

void MIXSortBar::mark(const QString &code)
{
    const auto order = std::ranges::find_if(SortOrders, [&](const SortOrder &each) { return code == each.code; });
    // An unknown code leaves titles, selection and shownCode_ untouched.
    if (order == std::end(SortOrders))
        return;
    shownCode_ = code;
    // The title stays with its segment: after "5" and then "2", the third segment still reads
    // “价格↓”.
    titles_[order->segment] = order->title;
    resetItems(titles_);
    const QScopedValueRollback marking(isMarking_, true);
    setSelectedSegmentIndex(order->segment, ui::Animated::Yes);
}
