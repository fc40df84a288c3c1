/*
 * Makes the view for one component of a template. cmsElementCreatedWithCompoDic looks up the
 * component's type in types(), works out its frame and passes both component and context as an
 * Order to the creator found there. setSharedKeys then applies the keys that the type's row
 * allows. A new type needs a creator and a row in that table. A null result stands for a component
 * that shows nothing.
 */
#include "cms/component_creator.h"

#include "cms/components/brand_view.h"
#include "cms/components/circle_image_view.h"
#include "cms/components/coupon_view.h"
#include "cms/components/horn_view.h"
#include "cms/components/linked_views.h"
#include "cms/components/scroll_view.h"
#include "cms/components/small_views.h"
#include "cms/components/sub_view.h"
#include "cms/components/tile_views.h"
#include "cms/components/timer_label.h"
#include "cms/components/web_view.h"
#include "cms/templates/forms.h"
#include "device/profile.h"
#include "kit/labels/lined_labels.h"

using namespace TempleteEngine;

namespace {

// All that a creator needs.
struct Order : CMSComponent {
    // Already worked out from the component's "rect". Creators use this and read their other keys
    // through the base.
    QRectF frame;
    CMSContext context;
};

// The keys that several types read in the same way.
enum Reads { Nothing = 0, Background = 1, Touches = 2, Alpha = 4, Border = 8 };

// A row of types(): the creator, and the Reads bits that setSharedKeys may apply to its view. The
// bits are an int because joining enum values with | gives one.
struct Type {
    Ref<ui::View> (*create)(const Order &);
    int reads;
};

// Templates are written for the short screen.
QRectF frameFittingScreen(const Order &order)
{
    // Only the height grows, and only if the template asks for it. A screen of 375 by 812 passes,
    // as 812 is more than 562.5, so a frame 416 high becomes 504. One of 320 by 480 doesn't, since
    // 480 isn't more than 480.
    constexpr double TallScreenGain = 88;
    const QSizeF screen = device::profile().screen;
    const bool grows = order.integer("fitscreen_enable") == 1 && screen.height() > 1.5 * screen.width();
    return order.frame.adjusted(0, 0, 0, grows ? TallScreenGain : 0);
}

void setTitle(ui::Button &button, const Order &order)
{
    button.setTitle(order.text("title"));
    // A missing font keeps the one the button came with; the colour below works the same way.
    button.setFont(order.font("title_font").value_or(button.font()));
    if (const QColor color = order.color("title_color"); color.isValid())
        button.setTitleColor(color);
    button.setContentAlignment(getContentAlignment(order.text("alignment_h"), order.text("alignment_v")));
    button.setTitleInset(getEdgeInsets(order.text("edge_insets")));
}

Ref<ui::View> createButton(const Order &order)
{
    const auto button = make<CMSButton>(order.frame, order.link(), order.context.target);
    button->setTagString(order.text("tag_string"));
    setTitle(*button, order);
    button->show(order.picture());
    // This key and "selct_color" are compared letter by letter with the template's, so their
    // spelling must stay as it is.
    if (const QColor ground = order.color("nomal_color"); ground.isValid())
        button->setBackgroundImage(ui::Image::solid(ground));

    if (const QColor ground = order.color("selct_color"); ground.isValid())
        button->setStatePhotos(ui::Image::solid(ground));
    // One colour serves for pressed, selected and disabled. Without it those states get no title
    // colour of their own here.
    const QColor activeTitle = order.color("title_color_sel");
    for (const ui::State state : { ui::Highlighted, ui::Selected, ui::Disabled }) {
        if (activeTitle.isValid())
            button->setTitleColor(activeTitle, state);
    }
    return button;
}

Ref<ui::View> createImageView(const Order &order)
{
    const auto view = make<CMSImageView>(order.frame, order.link(), order.context.target);
    view->setBRoundRect(order.integer("is_roundrect") == 1);
    // At most half the height, where the ends are fully round: 30 on a view 40 high becomes 20.
    // Clipping makes the picture follow the corners. Without a positive radius neither is touched.
    if (const double radius = order.real("corner_radius"); radius > 0) {
        view->setRadius(std::min(radius, view->height() / 2));
        view->setClips(true);
    }
    view->show(order.picture());
    return view;
}

Ref<ui::View> createActivityButton(const Order &order)
{
    const auto button = make<CMSActivityButton>(order.frame, order.link(), order.context.target);
    button->setImage(order.text("image"));
    // The second argument of integer() is the value for a missing key, so the button darkens
    // unless the template says 0.
    button->setDarkensWhenPressed(order.integer("t_h_light", 1) != 0);
    return button;
}

Ref<ui::View> createTimerLabel(const Order &order)
{
    // Null here is a choice of the template, not a failure: the component is left out and gets no
    // shared keys.
    if (order.integer("is_show", 1) == 0)
        return {};
    // The template's number is used as the enum's value, unchecked. Renumbering Style would change
    // what existing templates show.
    const auto style = CMSTimerLabel::Style(order.integer("style"));
    return make<CMSTimerLabel>(order.frame, style, order.integer("advance_date"), order.context.target);
}

Ref<ui::View> createStyleLabel(const Order &order)
{
    constexpr double PlainSize = 12;
    QList<VLStyleLabel::Run> runs;
    for (const Value &params : order.compoDic["params"].elements()) {
        // Each entry of "params" is read as a small component of its own against the same data, so
        // runs can use the same kinds of keys as whole components. Runs without text are dropped;
        // the others fall back to black and to size 12.
        const CMSComponent run { params, order.data };
        const QColor color = run.color("text_color");
        if (const QString text = run.text("text"); !text.isEmpty())
            runs.append({ text, color.isValid() ? color : Qt::black, run.font("text_font").value_or(PlainSize) });
    }
    return make<CMSStyleLabel>(order.frame, runs, getAlignmentFormAlignString(order.text("alignment")));
}

Ref<ui::View> createWebView(const Order &order)
{
    const auto view = make<CMSWebView>(
        frameFittingScreen(order), order.text("web_url"), order.text("html_str"), order.context.target);
    if (order.integer("toolbar_enable") == 1)
        view->addToolBar();
    return view;
}

Ref<ui::View> createBrandView(const Order &order)
{
    // A missing position counts as 1. As with the timer's style, the number is the enum's value.
    const auto position = CMSBrandView::Position(order.integer("position", 1));
    const auto view = make<CMSBrandView>(order.frame, position, order.link(), order.context.target);
    view->show(order.picture());
    return view;
}

CMSScrollView::RefreshDateParams refreshParamsOf(const Order &order)
{
    // These keys sit in a dictionary of their own, so they are read through a second component
    // that shares the page's data.
    const CMSComponent params { order.compoDic["refresh_params"], order.data };
    CMSScrollView::RefreshDateParams read { .placeholder = params.text("placeholder"),
        .head = params.text("head"),
        .tail = params.text("tail"),
        .color = params.color("color"),
        .font = params.font("font") };
    // An empty format would wipe out the default that RefreshDateParams brings along, so it is
    // only set when there is one.
    if (const QString format = params.text("format"); !format.isEmpty())
        read.format = format;
    return read;
}

Ref<ui::View> createScrollView(const Order &order)
{
    const auto view = make<CMSScrollView>(frameFittingScreen(order), order.context.target);
    view->scrollView().setIndicators(order.integer("indicator_enable", 1) != 0);
    view->scrollView().setClips(order.integer("clips_to_Bounds", 1) != 0);
    // The header has one use: either pull to refresh or a logo. With refreshing enabled,
    // "header_logo" isn't even read.
    if (order.integer("refresh_enable") == 1)
        view->enableRefresh(refreshParamsOf(order));
    else
        view->setHeaderLogo(order.text("header_logo"));
    view->setFooterLogo(order.text("footer_logo"));
    return view;
}

Ref<ui::View> createCollapsed(const Order &order)
{
    // Keeps the place and width but has no height. Unlike null it is a real view, so it still gets
    // its tag and the other shared keys.
    return make<ui::View>(QRectF(order.frame.topLeft(), QSizeF(order.frame.width(), 0)));
}

Ref<ui::View> createSubView(const Order &order)
{
    const Value templete = order.compoDic["compo_templete"];
    // Checked before collapsing, so a component without a template of its own gives null even when
    // it is collapsed.
    if (!templete.isDictionary())
        return {};
    if (order.isCollapsed())
        return createCollapsed(order);
    // Data of its own replaces that of the surrounding page; without any, the inner template reads
    // the outer data. The whole context is passed on, so a coupon deeper inside can still learn
    // its tile's index.
    const Value own = order.dataOf("data_source");
    return make<CMSSubView>(order.frame, int(order.integer("tag")), templete, own ? own : order.data, order.context);
}

Ref<ui::View> createTilesView(const Order &order)
{
    if (order.isCollapsed())
        return createCollapsed(order);
    return make<CMSTilesView>(order.frame, order, order.context.target);
}

Ref<ui::View> createHorizTilesView(const Order &order)
{
    if (order.isCollapsed())
        return createCollapsed(order);
    const auto row = make<CMSHorizTilesView>(order.frame, order, order.context.target);
    // Compared as text, so only "0" switches scrolling off and a missing key leaves it on.
    row->setScrollable(order.text("scrollEnabled") != "0");
    return row;
}

Ref<ui::View> createIconsView(const Order &order)
{
    return make<CMSIconsView>(order.frame, order, order.context.target);
}

Ref<ui::View> createCircleImageView(const Order &order)
{
    const auto view = make<CMSCircleImageView>(order.frame, order.dataOf("data_source"), order.context.target);
    view->setIndexEnabled(order.integer("index_enable") == 1);
    return view;
}

Ref<ui::View> createHornView(const Order &order)
{
    return make<CMSHornView>(order.frame, order.dataOf("data_source"), order.context.target);
}

// Shared by labels and text views. Font and colour change only if the template gives them, so each
// caller decides on the defaults by how it makes its label.
void setTextLook(ui::Label &label, const Order &order)
{
    label.setAlignment(getAlignmentFormAlignString(order.text("alignment")));
    label.setFont(order.font("text_font").value_or(label.font()));
    if (const QColor color = order.color("text_color"); color.isValid())
        label.setTextColor(color);
}

// The common part of createLabel and createStrikeLabel, which differ only in how the line through
// the text is decided.
Ref<StrikeThroughLabel> labelFor(const Order &order)
{
    const auto label = make<StrikeThroughLabel>(order.frame);
    setTextLook(*label, order);
    // Negative counts are raised to 0 before the label sees them.
    label->setLines(std::max(int(order.integer("lines_num")), 0));
    label->setLineBreak(getBreakmodeFormClipString(order.text("clip_type")));
    // Head and tail only go with a text. With a head of "from " and no text the label stays empty
    // instead of showing a lone "from ".
    if (const QString text = order.text("text"); !text.isEmpty())
        label->setText(order.text("add_head") + text + order.text("add_tail"));
    return label;
}

Ref<ui::View> createLabel(const Order &order)
{
    const auto label = labelFor(order);
    label->setStrikeThroughEnabled(order.text("strikeEnabled") == "1");
    return label;
}

Ref<ui::View> createStrikeLabel(const Order &order)
{
    const auto label = labelFor(order);
    label->setStrikeThroughEnabled(true);
    return label;
}

Ref<ui::View> createTextView(const Order &order)
{
    constexpr double PlainSize = 12;
    // Made with size 12 so that setTextLook has that font to fall back on. The label itself has an
    // empty frame; the component's frame goes to the view around it.
    const auto label = make<ui::Label>(QRectF(), order.text("text"), PlainSize);
    setTextLook(*label, order);
    const auto view = make<CMSTextView>(order.frame, label);
    view->setScrollable(order.integer("scroll_enable", 1) != 0);
    return view;
}

Ref<ui::View> createPlainView(const Order &order)
{
    const auto view = make<CMSPlainView>(order.frame);
    if (order.text("is_shadow") == "1")
        view->addShadowFrame();
    return view;
}

Ref<ui::View> createSpecialLineView(const Order &order)
{
    // Any style but 1 gives a bare view, which gets its look from the shared keys, such as the
    // background.
    if (order.integer("style") == 1)
        return make<CMSSpecialLineView>(order.frame);
    return make<ui::View>(order.frame);
}

Ref<ui::View> createCouponView(const Order &order)
{
    // Gets the whole data and the index of its tile, and no keys of the template.
    return make<CMSCouponView>(order.frame, order.data, order.context.tileIndex, order.context.target);
}

Ref<ui::View> createStarView(const Order &order)
{
    // A missing rating is passed as NoRating, which keeps it apart from a rating of 0 stars.
    return make<CMSStarView>(order.frame, order.real("star", CMSStarView::NoRating));
}

const QHash<QString, Type> &types()
{
    // Type names must match exactly, including the capitals in "cms_strikeLabel" and
    // "cms_specialLineView". Two names may share a creator, as the navigation bar does with the
    // subview. The table is built once and returned by reference, so an iterator from one call can
    // be compared with the end from another.
    static const QHash<QString, Type> table {
        { "cms_button", { createButton, Background | Touches | Border } },
        { "cms_imageview", { createImageView, Background | Touches } },
        { "cms_timerlabel", { createTimerLabel, Nothing } },
        { "cms_stylelabel", { createStyleLabel, Nothing } },
        { "cms_webview", { createWebView, Nothing } },
        { "cms_brandview", { createBrandView, Background } },
        { "cms_subview", { createSubView, Background | Touches } },
        { "cms_activitybutton", { createActivityButton, Background } },
        { "cms_circleimageview", { createCircleImageView, Background } },
        { "cms_strikeLabel", { createStrikeLabel, Background } },
        { "cms_specialLineView", { createSpecialLineView, Background | Touches | Alpha } },
        { "cms_navigationbar", { createSubView, Background | Touches } },
        { "cms_scrollview", { createScrollView, Background } },
        { "cms_tilesview", { createTilesView, Background } },
        { "cms_horiztilesview", { createHorizTilesView, Background } },
        { "sdk_label", { createLabel, Background } },
        { "sdk_textview", { createTextView, Background } },
        { "sdk_view", { createPlainView, Background | Touches | Alpha | Border } },
        { "cms_couponview", { createCouponView, Nothing } },
        { "cms_starview", { createStarView, Background } },
        { "cms_iconsview", { createIconsView, Background } },
        { "cms_hornview", { createHornView, Background } },
    };
    return table;
}

// Runs after the creator, so a key allowed here overrides what the creator has set. The tag goes
// to every view; the rest depends on the type's bits, and a key outside them has no effect even if
// the template gives it.
void setSharedKeys(ui::View &view, const CMSComponent &component, int reads)
{
    constexpr double Hairline = 0.5;
    view.setTag(int(component.integer("tag")));
    // An invalid colour means that the key is missing or unreadable, and the view then keeps its
    // own background.
    if (const QColor ground = component.color("bg_color"); reads & Background && ground.isValid())
        view.setBackground(ground);
    if (reads & Touches)
        view.setInteractive(component.integer("useria_enable", 1) != 0);
    // A missing alpha leaves the view opaque, and values out of range are held at the ends: 1.7
    // becomes 1.
    if (reads & Alpha)
        view.setAlpha(std::clamp(component.real("alpha", 1), 0.0, 1.0));
    if (const QColor border = component.color("border_color"); reads & Border && border.isValid())
        view.setBorder(Hairline, border);
}

}

Ref<ui::View> ComponentCreator::cmsElementCreatedWithCompoDic(const CMSComponent &component, const CMSContext &context)
{
    // The iterator is compared with the end before it is used: an unknown type gives null, and so
    // does a component without a "rect". A page can thus hold types that this table lacks.
    const auto type = types().constFind(component.compoDic["component_type"].text());
    const QString rect = component.text("rect");
    if (type == types().cend() || rect.isEmpty())
        return {};
    // The braces fill Order's base with the component first, then the frame and the context, in
    // the order they are declared.
    const Ref<ui::View> view = type->create({ component, combineRectForString(rect), context });
    // A creator may return null, and setSharedKeys needs a view.
    if (view)
        setSharedKeys(*view, component, type->reads);
    return view;
}
