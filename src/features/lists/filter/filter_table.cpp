/*
 * Shows the filter sections as a table that is its own data source and delegate. It works on
 * filter_, its own copy: options, switches and price fields write into it, while a tapped category
 * is only reported. show() replaces the sections, setFilter() the choices, and both go through
 * rebuild(), which makes new headers and a new footer before the rows are reloaded. Rows take
 * their state from blocks_, which holds each section with its extent and header, and from filter_.
 */
#include "features/lists/filter/filter_table.h"

#include "kit/palette.h"

using Kind = FilterSection::Kind;
using ui::Animated;

FilterTable::FilterTable(const VLProductFilter &filter, Action<> didChoose, Action<const FilterOption &> didTapCategory)
    : filter_(filter)
    , didChoose_(std::move(didChoose))
    , didTapCategory_(std::move(didTapCategory))
{
    setBackground(Palette::mist);
    setSeparatorColor(Palette::clear);
    setDataSource(this);
    setDelegate(this);
}

// The old options show the new filter at once: those that fit it may be late, or never come.
void FilterTable::setFilter(const VLProductFilter &filter)
{
    filter_ = filter;
    rebuild();
}

void FilterTable::show(const QList<FilterSection> &sections, const QStringList &switchKeys, Extent categoryExtent)
{
    // The extents go too: what the user had opened or closed starts afresh.
    blocks_.clear();
    for (const FilterSection &section : sections)
        blocks_.append({ section, section.kind == Kind::Category ? categoryExtent : Extent::Partly, {} });
    // No keys means no change: the switches from before stay.
    if (!switchKeys.isEmpty())
        switchKeys_ = switchKeys;
    rebuild();
    setContentOffset({});
}

// In the coordinates of the superview, and empty if there is no price section. Otherwise rebuild()
// must have made the header.
QRectF FilterTable::priceFrame() const
{
    for (const Block &block : blocks_) {
        if (block.section.kind == Kind::Price)
            return block.header->convert(block.header->bounds(), superview());
    }
    return {};
}

void FilterTable::rebuild()
{
    // Ends typing first, since the price fields are about to be replaced.
    endEditing();
    for (int section = 0; section < blocks_.size(); ++section) {
        blocks_[section].header = makeHeader(section);
        updateHeader(blocks_[section]);
    }
    setFooterView(makeSwitches());
    reload();
}

Ref<ui::View> FilterTable::makeHeader(int section)
{
    if (blocks_[section].section.kind == Kind::Price) {
        // Typing changes filter_ but doesn't call didChoose_.
        return make<FilterPriceView>(filter_.lowestPrice, filter_.highestPrice,
            FilterPriceView::Changed(this, [this](const QString &text) { filter_.lowestPrice = text; }),
            FilterPriceView::Changed(this, [this](const QString &text) { filter_.highestPrice = text; }));
    }
    const auto header = make<VLCellHeaderView>(blocks_[section].section.title);
    header->on(ui::Tapped, { this, [this, section] { didTapHeader(section); } });
    return header;
}

Ref<ui::View> FilterTable::makeSwitches()
{
    constexpr QSizeF Size { 130, 45 };
    if (switchKeys_.isEmpty())
        return nullptr;
    // Rounded up: 5 switches take 3 lines. With one more for the caption the footer is 45 * 4 =
    // 180 high.
    const qsizetype lines = (switchKeys_.size() + 1) / 2;
    const auto footer = make<ui::View>(QRectF(0, 0, FilterPanelWidth, Size.height() * (lines + 1)));
    footer->add(make<ui::Label>(QRectF(10, 5, FilterPanelWidth - 10, 30), "其他条件", 14, Palette::ink));
    for (qsizetype index = 0; index < switchKeys_.size(); ++index) {
        const auto condition = FilterSwitch::named(switchKeys_[index]);
        const QPointF place(Size.width() * (index % 2), 30 + Size.height() * (index / 2));
        auto &button = footer->add(make<VLFilterSelectBtn>(QRectF(place, Size), condition.title));
        // An unknown key keeps its place as a box without title or action; those after it don't
        // move up.
        if (!condition.field)
            continue;
        button.setSelected(flagOf(filter_.*condition.field));
        button.on(
            ui::Tapped, { this, [this, condition](ui::Control &box) { didTapSwitch(condition, box.isSelected()); } });
    }
    return footer;
}

void FilterTable::updateHeader(const Block &block)
{
    // The price header is of another type and shows no choice text.
    if (const auto header = as<VLCellHeaderView>(block.header))
        header->show(block.extent, block.section.choiceText(filter_));
}

void FilterTable::didTapHeader(int section)
{
    if (section >= blocks_.size()) // A finger may hold a header while the sections change.
        return;
    Block &block = blocks_[section];
    // Must be worked out before the next line changes the extent.
    const bool fades = !block.isCategory() && block.extent != Extent::Partly;
    // Partly leads to Fully, and from then on taps swap Collapsed and Fully.
    block.extent = block.extent == Extent::Fully ? Extent::Collapsed : Extent::Fully;
    updateHeader(block);
    reloadSection(section, fades ? ui::RowAnimation::Fade : ui::RowAnimation::None);

    if (block.extent == Extent::Collapsed)
        scrollToShow(rectOfSection(section), Animated::Yes);
    else if (block.isCategory() || block.section.kind == Kind::Attribute)
        scrollRowToMiddle({ section, 0 }, Animated::Yes);
    else
        scrollRowToTop({ section, 0 }, Animated::Yes);
}

void FilterTable::didTapOption(int section, qsizetype index)
{
    // A tap may arrive after the sections have changed, so both numbers are tested.
    if (section >= blocks_.size() || index >= blocks_[section].section.options.size())
        return;
    const FilterSection &options = blocks_[section].section;
    options.toggle(index, filter_);
    // Marks the choice in place, without a reload; the cast gives null if there is no such cell.
    if (auto *const row = dynamic_cast<VLProFilterMoreView *>(cellAt({ section, 0 })))
        row->setChosen(options.chosenIndex(filter_));
    // Comes last, because the hearer may call show(), which clears the blocks that options refers
    // to.
    didChoose_();
}

void FilterTable::didTapSwitch(const FilterSwitch &condition, bool isOn)
{
    filter_.*condition.field = isOn ? "1" : "0";
    didChoose_();
}

int FilterTable::numberOfRows(ui::TableView &, int section)
{
    constexpr qsizetype FirstCategories = 4;
    const Block &block = blocks_[section];
    const qsizetype options = block.section.options.size();
    if (block.extent == Extent::Collapsed || options == 0)
        return 0;
    // All options share one row here, whereas categories have a row each, at most 4 when partly
    // open: 7 categories give 4 rows, then 7.
    if (!block.isCategory())
        return 1;
    return block.extent == Extent::Partly ? std::min(options, FirstCategories) : options;
}

double FilterTable::heightForRow(ui::TableView &, ui::IndexPath path)
{
    const Block &block = blocks_[path.section];
    // Needs the same section and extent that cellForRow() gives the cell, or the row wouldn't fit
    // its content.
    return block.isCategory() ? VLFilterCell::Height : OptionLayout::of(block.section, block.extent).height;
}

Ref<ui::TableCell> FilterTable::cellForRow(ui::TableView &, ui::IndexPath path)
{
    const Block &block = blocks_[path.section];
    const qsizetype chosen = block.section.chosenIndex(filter_);
    if (block.isCategory()) {
        const auto cell = reuse<VLFilterCell>("category");
        cell->show(block.section.options[path.row], path.row == chosen);
        // The last row shown, not the last option: with 4 of 7 categories that is row 3.
        cell->setLastCell(path.row == numberOfRows(*this, path.section) - 1);
        return cell;
    }
    const auto cell = reuse<VLProFilterMoreView>("options");
    cell->show(
        block.section, block.extent, { this, [this, path](qsizetype index) { didTapOption(path.section, index); } });
    cell->setChosen(chosen);
    return cell;
}

void FilterTable::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    deselectRow(path);
    const Block &block = blocks_[path.section];
    // A tap on the chosen category changes nothing. The option is passed as a copy, since the
    // hearer may replace the blocks in which it lies.
    if (block.isCategory() && path.row != block.section.chosenIndex(filter_))
        didTapCategory_(FilterOption(block.section.options[path.row]));
}
