/*
 * Builds a panel with a title bar, a close button and a table of verification ways in titled
 * sections. The table asks this view for counts, headers and cells, which are looked up in groups_
 * by section and row. A tapped row becomes selected_ and is passed to the caller's action; then
 * the table is reloaded to move the mark, and a delayed cancel() closes the slide layer.
 */
#include "features/security/views/verify_type_select_view.h"

#include "kit/panels/slide_layer.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/touch/keys.h"
#include "ui/views/image_view.h"

namespace {

constexpr double WayListWidth = 270;
constexpr double WayHeaderHeight = 30;
constexpr double WayRowHeight = 45;

// A row with two looks: the payment password has an arrow and no mark, other ways have a radio
// mark and no arrow. Cells are reused, so show() must set whatever differs between the two, in
// both directions.
class WayCell : public ui::TableCell {
public:
    WayCell()
    {
        setSelectionColor(Palette::clear);
        content().add(mark_).setFit(ui::ImageView::Center);
        content().add(label_);
        content().add(arrow_);
        // Stands in for the table's own separators, which the panel makes clear.
        addBox(*this, { 0, WayRowHeight - 0.5, WayListWidth, 0.5 }, Palette::line);
    }

    void show(const VerifyWay &way, bool isChosen)
    {
        const bool isPassword = way.kind == VerifyWay::Kind::PaymentPassword;
        mark_->setImage(isChosen ? "radio_select" : "select_normal");
        mark_->setHidden(isPassword);
        arrow_->setHidden(!isPassword);
        // The mark spans 3 to 35, so a marked row's text starts at 35; without a mark it moves
        // left to 10.
        label_->setX(isPassword ? 10 : mark_->frame().right());
        label_->setText(way.title());
        label_->setTextColor(isChosen || isPassword ? Palette::ink : Palette::mid);
    }

private:
    const Ref<ui::ImageView> mark_ = make<ui::ImageView>(QRectF(3, 0, 32, WayRowHeight));
    const Ref<ui::Label> label_ = make<ui::Label>(QRectF(0, 0, 200, WayRowHeight), "", 12);
    const Ref<ui::ImageView> arrow_ = make<ui::ImageView>(QRectF(243, 16, 7, 13), "cart_arrow");
};

}

VLVerifyTypeSelectView::VLVerifyTypeSelectView(
    QList<VerifyWays::Group> groups, VerifyWay selected, Action<const VerifyWay &> chosen)
    : View({ 0, 0, WayListWidth, UIFactory::screenHeight() })
    , groups_(std::move(groups))
    , selected_(std::move(selected))
    , chosen_(std::move(chosen))
{
    setBackground(Palette::white);
    addLabel(*this, { 0, 0, width(), 44 }, "选择验证方式", 15, Palette::ink, Qt::AlignCenter);
    addBox(*this, { 0, 43.5, width(), 0.5 }, Palette::line);
    auto &closeButton = add(make<ui::Button>(QRectF(0, 0, 50, 44)));
    closeButton.setImage("cart_close_icon");
    closeButton.setContentAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    ui::Keys::setRole(closeButton, ui::Keys::Role::Cancel);
    closeButton.on(ui::Tapped, { this, &VLVerifyTypeSelectView::cancel });

    auto &table = add(make<ui::TableView>(bounds().adjusted(0, 44, 0, 0)));
    table.setSeparatorColor(Palette::clear);
    table.setDataSource(this);
}

double VLVerifyTypeSelectView::heightForHeader(ui::TableView &, int)
{
    return WayHeaderHeight;
}

double VLVerifyTypeSelectView::heightForRow(ui::TableView &, ui::IndexPath)
{
    return WayRowHeight;
}

Ref<ui::View> VLVerifyTypeSelectView::viewForHeader(ui::TableView &, int section)
{
    const auto header = make<ui::View>();
    header->setBackground(Palette::page);
    addLabel(*header, { 10, 0, WayListWidth - 20, WayHeaderHeight }, groups_[section].title, 12, Palette::dark);
    addBox(*header, { 0, WayHeaderHeight - 0.5, WayListWidth, 0.5 }, Palette::line);
    return header;
}

Ref<ui::TableCell> VLVerifyTypeSelectView::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const VerifyWay &way = groups_[path.section].ways[path.row];
    const auto cell = table.reuse<WayCell>("cell");
    // The mark depends on equality with selected_, not on the path, so equal ways in two groups
    // would both be marked.
    cell->show(way, way == selected_);
    return cell;
}

void VLVerifyTypeSelectView::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    // Has to precede the reload, because cellForRow() compares with selected_ to place the mark.
    selected_ = groups_[path.section].ways[path.row];
    chosen_(selected_);
    table.reload();
    after(0.25, { this, &VLVerifyTypeSelectView::cancel }); // So that the new mark is seen.
}

void VLVerifyTypeSelectView::cancel()
{
    // Closes the shared layer, whatever it holds, so this view counts on being what the layer
    // shows.
    VLSlideLayer::sharedLayer().closeSlideLayer();
}
