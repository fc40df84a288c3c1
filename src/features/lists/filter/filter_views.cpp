/*
 * Draws the pieces of the filter panel and turns touches and typing into callbacks or a control's
 * state; the filter itself is not written here. A section's header and the price row share one
 * frame, so either can stand at the top of a section. For a section of buttons, the layout is
 * first worked out as a list of frames, and the cell then makes one button per frame, in the order
 * of the options. That order ties a tapped or chosen index to its option, so the buttons must be
 * shown before one is marked as chosen.
 */
#include "features/lists/filter/filter_views.h"

#include "features/lists/filter/filter_sections.h"
#include "kit/palette.h"
#include "kit/view_parts.h"

#include <numbers>

static constexpr double FontSize = 14;
static constexpr QRectF HeaderFrame { 0, 0, FilterPanelWidth, FilterHeaderHeight };

static void addTopLine(ui::View &header)
{
    addBox(header, { 0, 0, header.width(), 1 }, Palette::line);
}

VLCellHeaderView::VLCellHeaderView(const QString &title)
    : Control(HeaderFrame)
    , lblSubTitle_(make<ui::Label>(QRectF(), "", FontSize, QColor(152, 158, 162)))
    , indicator_(make<ui::ImageView>(QRectF(245, (height() - 15) / 2, 15, 15), "product_filter_cell_close_normal"))
{
    constexpr double TextsWidth = 230;
    // Title and subtitle share 230. A title 60 wide puts the subtitle at 70 with a width of 170,
    // so it ends at 240, 5 short of the indicator; a title of 230 or more leaves it no width.
    const double titleWidth = std::min(TextsWidth, std::ceil(textSize(title, ui::Font(FontSize)).width()));
    setBackground(Palette::page);
    add(make<ui::Label>(QRectF(10, 0, titleWidth, height()), title, FontSize, Palette::ink));
    lblSubTitle_->setFrame({ 10 + titleWidth, 0, TextsWidth - titleWidth, height() });
    add(lblSubTitle_).setAlignment(Qt::AlignRight);
    add(indicator_);
    addTopLine(*this);
}

void VLCellHeaderView::show(Extent extent, const QString &choice)
{
    // The choice is the last branch, reached only by Collapsed. The half turn below goes with both
    // Partly and Collapsed.
    lblSubTitle_->setText(extent == Extent::Partly ? "全部展开" : extent == Extent::Fully ? "收起" : choice);
    indicator_->setTransform({ .turn = extent == Extent::Fully ? 0 : std::numbers::pi });
}

void VLCellHeaderView::stateDidChange()
{
    setBackground(isHighlighted() ? Palette::pressed : Palette::page);
}

FilterPriceView::FilterPriceView(const QString &low, const QString &high, Changed lowChanged, Changed highChanged)
    : View(HeaderFrame)
    , lowChanged_(std::move(lowChanged))
    , highChanged_(std::move(highChanged))
{
    setBackground(Palette::page);
    add(make<ui::Label>(QRectF(10, 1, 70, height()), "价格区间:", FontSize, Palette::ink));
    // Kept because didChangeText tells the fields apart by address: whatever is not this one
    // counts as the upper bound.
    tfMinPrice_ = &addField(80, low);
    add(make<ui::Label>(QRectF(145, 0, 20, height()), " ~ ", FontSize, Palette::ink));
    addField(170, high);
    add(make<ui::Label>(QRectF(240, 1, 20, height()), "元", FontSize, Palette::ink));
    addTopLine(*this);
}

ui::TextField &FilterPriceView::addField(double x, const QString &text)
{
    auto &field = add(make<ui::TextField>(QRectF(x, (height() - 25) / 2 + 2, 60, 25)));
    field.setFont(FontSize);
    field.setTextColor(Palette::ink);
    field.setAlignment(Qt::AlignCenter);
    field.setKeys(ui::TextField::Keys::Digits);
    field.setBackground(Palette::mist);
    // The text goes in before the delegate is set, so filling a field is not reported as a change.
    // For the lower bound, tfMinPrice_ is still unset at this point and the text would pass for
    // the upper one.
    field.setText(text);
    field.setDelegate(this);
    return field;
}

void FilterPriceView::didBeginEditing(ui::TextField &field)
{
    field.setBackground(Palette::white);
    field.setBorder(1, Palette::red);
}

bool FilterPriceView::shouldChangeText(ui::TextField &field, int, int, const QString &replacement)
{
    constexpr qsizetype MostDigits = 10;
    // An empty replacement is a deletion and must pass even in a full field. With 9 digits a tenth
    // can be typed; with 10 the next is refused.
    return replacement.isEmpty() || field.text().size() < MostDigits;
}

void FilterPriceView::didChangeText(ui::TextField &field)
{
    (&field == tfMinPrice_.get() ? lowChanged_ : highChanged_)(field.text());
}

void FilterPriceView::didEndEditing(ui::TextField &field)
{
    field.setBackground(Palette::mist);
    field.setBorder(1, Palette::clear);
}

VLFilterCell::VLFilterCell()
{
    setBackground(Palette::mist);
    content().add(lblTitle_);
    content().add(lblSepLine_).setBackground(Palette::line);
}

void VLFilterCell::show(const FilterOption &category, bool isChosen)
{
    // Level 0 starts at 10 and level 2 at 40, where the width is 230: the right edge stays that of
    // the panel.
    const double x = 10 + 15 * category.level;
    lblTitle_->setFrame({ x, 0, FilterPanelWidth - x, Height });
    // The three values are filled in together, so a "%1" inside a category's name stays as it is.
    lblTitle_->setText(QString("%1%2（%3）").arg(category.level >= 2 ? "- " : "", category.name, category.count));
    lblTitle_->setTextColor(isChosen ? Palette::red : Palette::ink);
}

// Buttons run from left to right and wrap. Three of width 80 span 7 to 87, 95 to 175 and 183 to
// 263; a fourth would end at 351, beyond the 272 allowed, and starts the next line.
OptionLayout OptionLayout::of(const FilterSection &section, Extent extent)
{
    constexpr QSizeF Button { 80, 30 };
    constexpr QPointF First { 7, 5 };
    constexpr double Gap = 8, LineStep = 35, WidestTitle = 250;
    const bool isProvince = section.kind == FilterSection::Kind::Province;

    OptionLayout layout;
    QPointF place = First;
    for (const FilterOption &option : section.options) {
        // The cap keeps a button to 260, which ends at 267 on a fresh line. So any button fits a
        // line of its own, and the first option never wraps.
        const double title = std::min(WidestTitle, textSize(option.name, ui::Font(FontSize)).width());
        const double width = isProvince ? Button.width() : std::max(Button.width(), std::ceil(title) + 10);
        if (place.x() + width > FilterPanelWidth + 2)
            place = { First.x(), place.y() + LineStep };
        // Lines start at 5, 40 and 75, so the first button to land on 75 ends a partly shown
        // section. The test comes before the append, which keeps that button out of both the
        // frames and the height.
        if (extent == Extent::Partly && place.y() > First.y() + LineStep)
            break;
        layout.frames.append({ place, QSizeF(width, Button.height()) });
        // Follows the last button placed: one line gives 5 + 30 + 5 = 40, two give 75, and
        // provinces 5 more. Without options the height stays 0.
        layout.height = place.y() + Button.height() + (isProvince ? 10 : 5);
        place.rx() += width + Gap;
    }
    return layout;
}

namespace {

class VLProFilterBtn : public ui::Button {
public:
    VLProFilterBtn(QRectF frame, const QString &title)
        : Button(frame, title, FontSize)
    {
        setBackground(Palette::white);
        setTitleColor(Palette::slate);
        setTitleColor(Palette::red, ui::Selected);
        setTitleColor(Palette::red, ui::SelectedHighlighted);
        // Draws the first border; later ones follow from stateDidChange.
        showBorder();
    }

private:
    void stateDidChange() override
    {
        Button::stateDidChange();
        showBorder();
    }
    void showBorder() { isSelected() ? setBorder(1, Palette::red) : setBorder(0.5, { 216, 219, 222 }); }
};

}

VLProFilterMoreView::VLProFilterMoreView()
{
    setBackground(Palette::mist);
    setClips(true);
}

void VLProFilterMoreView::show(const FilterSection &section, Extent extent, Action<qsizetype> tapped)
{
    // The former buttons must go first, or they would stay under the new ones and shift the count
    // in setChosen.
    content().removeSubviews();
    const QList<QRectF> frames = OptionLayout::of(section, extent).frames;
    // Runs over the frames, not the options: a partly shown section has fewer frames, and frame n
    // belongs to option n.
    for (qsizetype index = 0; index < frames.size(); ++index) {
        auto &button = content().add(make<VLProFilterBtn>(frames[index], section.options[index].name));
        button.on(ui::Tapped, { this, [tapped, index] { tapped(index); } });
    }
}

void VLProFilterMoreView::setChosen(qsizetype index)
{
    // Selects one button and deselects the others. An index without a button, such as -1, leaves
    // none selected. The cast relies on the content holding nothing but these buttons.
    for (qsizetype each = 0; const auto &button : content().subviews())
        as<VLProFilterBtn>(button)->setSelected(each++ == index);
}

VLFilterSelectBtn::VLFilterSelectBtn(QRectF frame, const QString &title)
    : Control(frame)
{
    add(selectStatusImage_).setHighlightedImage("select_select");
    selectStatusImage_->setPosition({ 10 + selectStatusImage_->width() / 2, height() / 2 });
    add(make<ui::Label>(
        QRectF(selectStatusImage_->frame().right() + 5, 0, 100, height()), title, FontSize, Palette::ink));
}
