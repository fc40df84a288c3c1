/*
 * Builds views that the club's screens have in common, and passes taps on products and links to
 * the router. The functions keep no state: what they build is added to the view passed in, or
 * returned to the caller.
 */
#include "features/club/club_parts.h"

#include "kit/controls/rounded_button.h"
#include "kit/panels/slide_layer.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "ui/touch/keys.h"
#include "ui/views/image_view.h"

namespace Club {

void fillWithTable(ui::View &host, const Ref<ui::TableView> &table, Weak<ui::TableDataSource> source)
{
    host.setBackground(Palette::page);
    table->setBackground(Palette::page);
    table->setSeparatorColor(Palette::clear);
    table->setDataSource(std::move(source));
    fillWith(host, table);
}

void addArrow(ui::View &host, QPointF centre)
{
    host.add(make<ui::ImageView>(QRectF(), "arrow")).setPosition(centre);
}

void addPanelHeader(ui::View &panel, const QString &title, double closeLeft)
{
    constexpr double Height = 44;
    addLabel(panel, { 30, 0, 210, Height }, title, 16, Palette::black, Qt::AlignHCenter);
    addBox(panel, { 0, Height - 0.5, PanelWidth, 0.5 }, Palette::line);

    // The button starts at the left edge and is wide enough for a centred picture of 16 to begin
    // at `closeLeft`: with 10, the width is 36 and the middle 18.
    ui::Button &close = panel.add(make<ui::Button>(QRectF(0, 0, 2 * closeLeft + 16, Height)));
    close.setImage("tan");
    close.on(ui::Tapped, { &close, [] { VLSlideLayer::sharedLayer().closeSlideLayer(); } });
    ui::Keys::setRole(close, ui::Keys::Role::Cancel);
}

Ref<ui::Button> orangeButton(QRectF frame, const QString &title)
{
    return roundedButton(frame, title, { .ground = Palette::orange, .pressed = { 204, 120, 0 }, .fontSize = 16 });
}

QString wholeYuan(const QString &amount)
{
    // Cuts at the point without rounding, so "20.90" also gives "20". Text without a point comes
    // back whole.
    return amount.section('.', 0, 0);
}

void openProduct(const QString &productId)
{
    VLUIUtils::actionForLinkURL("product://pid=" + productId, {}, LogPage::None);
}

void openLink(const QString &link)
{
    VLUIUtils::actionForLinkURL(link, {}, LogPage::Home);
}

}
