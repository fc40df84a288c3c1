#pragma once

#include "ui/controls/button.h"
#include "ui/entry/text_field.h"
#include "ui/tables/table_cell.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

struct FilterOption;
struct FilterSection;

inline constexpr double FilterPanelWidth = 270;
inline constexpr double FilterHeaderHeight = 50;

// How much of a section shows.
enum class Extent { Partly, Fully, Collapsed };

// The title of a section. A tap on it shows more, or less.
class VLCellHeaderView : public ui::Control {
public:
    explicit VLCellHeaderView(const QString &title);

    void show(Extent extent, const QString &choice); // The choice shows while the section is collapsed.

private:
    void stateDidChange() override;

    const Ref<ui::Label> lblSubTitle_;
    const Ref<ui::ImageView> indicator_;
};

// The two bounds of the price, in place of a header.
class FilterPriceView : public ui::View, public ui::TextDelegate {
public:
    using Changed = Action<const QString &>;

    FilterPriceView(const QString &low, const QString &high, Changed lowChanged, Changed highChanged);

private:
    ui::TextField &addField(double x, const QString &text);

    void didBeginEditing(ui::TextField &field) override;
    bool shouldChangeText(ui::TextField &field, int from, int length, const QString &replacement) override;
    void didChangeText(ui::TextField &field) override;
    void didEndEditing(ui::TextField &field) override;

    const Changed lowChanged_;
    const Changed highChanged_;
    Ref<ui::TextField> tfMinPrice_;
};

// A category, indented by its level.
class VLFilterCell : public ui::TableCell {
public:
    static constexpr double Height = 40;

    VLFilterCell();
    void show(const FilterOption &category, bool isChosen);
    void setLastCell(bool isLast) { lblSepLine_->setHidden(isLast); }

private:
    const Ref<ui::Label> lblTitle_ = make<ui::Label>(QRectF(), "", 14);
    const Ref<ui::View> lblSepLine_ = make<ui::View>(QRectF(0, Height - 1, FilterPanelWidth, 1));
};

// Where the buttons of a section lie: partly shown, those of the first two lines.
struct OptionLayout {
    QList<QRectF> frames;
    double height = 0;

    static OptionLayout of(const FilterSection &section, Extent extent);
};

// The buttons of a section, in one row of the table.
class VLProFilterMoreView : public ui::TableCell {
public:
    VLProFilterMoreView();

    void show(const FilterSection &section, Extent extent, Action<qsizetype> tapped);
    void setChosen(qsizetype index);
};

// A tick box with its title.
class VLFilterSelectBtn : public ui::Control {
public:
    VLFilterSelectBtn(QRectF frame, const QString &title);

private:
    void didTap(QPointF) override { setSelected(!isSelected()); }
    void stateDidChange() override { selectStatusImage_->setHighlighted(isSelected()); }

    const Ref<ui::ImageView> selectStatusImage_ = make<ui::ImageView>(QRectF(), "select_normal");
};
