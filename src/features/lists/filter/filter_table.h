#pragma once

#include "features/lists/filter/filter_sections.h"
#include "features/lists/filter/filter_views.h"
#include "ui/tables/table_view.h"

// The sections and switches of the filter panel. It holds the working copy of the filter and writes each choice there.
class FilterTable : public ui::TableView, public ui::TableDataSource, public ui::ScrollDelegate {
public:
    // `didChoose` follows a button or a switch, not a price. Another category is the owner's matter.
    FilterTable(const VLProductFilter &filter, Action<> didChoose, Action<const FilterOption &> didTapCategory);

    const VLProductFilter &filter() const { return filter_; }
    void setFilter(const VLProductFilter &filter);

    // Without switches, the former ones stay.
    void show(const QList<FilterSection> &sections, const QStringList &switchKeys, Extent categoryExtent);
    bool isBlank() const { return blocks_.isEmpty(); }
    QRectF priceFrame() const; // In the superview. Null without a price section.

private:
    struct Block {
        FilterSection section;
        Extent extent;
        Ref<ui::View> header;

        bool isCategory() const { return section.kind == FilterSection::Kind::Category; }
    };

    void rebuild();
    Ref<ui::View> makeHeader(int section);
    Ref<ui::View> makeSwitches();
    void updateHeader(const Block &block);
    void didTapHeader(int section);
    void didTapOption(int section, qsizetype index);
    void didTapSwitch(const FilterSwitch &condition, bool isOn);

    int numberOfSections(ui::TableView &) override { return blocks_.size(); }
    int numberOfRows(ui::TableView &, int section) override;
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    double heightForHeader(ui::TableView &, int) override { return FilterHeaderHeight; }
    Ref<ui::View> viewForHeader(ui::TableView &, int section) override { return blocks_[section].header; }
    bool shouldHighlight(ui::TableView &, ui::IndexPath path) override { return blocks_[path.section].isCategory(); }
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;
    void didScroll(ui::ScrollView &) override { endEditing(); }

    VLProductFilter filter_;
    QList<Block> blocks_;
    QStringList switchKeys_;
    const Action<> didChoose_;
    const Action<const FilterOption &> didTapCategory_;
};
