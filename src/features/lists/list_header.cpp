/*
 * Builds the views above a list's sort bar: a strip of keyword buttons placed by their index, a
 * shop row filled from a record, and the header that stacks the two. The content is laid out once,
 * in the constructors, so other keywords or another shop need a new header. A tap on a word goes
 * out through the caller's action, while the shop row opens its link itself.
 */
#include "features/lists/list_header.h"

#include "core/images/image_view.h"
#include "kit/controls/color_button.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "ui/controls/button.h"
#include "ui/views/image_view.h"

static Ref<ui::Button> keywordButton(const QString &keyword, int position)
{
    constexpr int Columns = 3;
    const auto button = buttonWithColor(Palette::white, Palette::pressed);
    // The divisions are in whole numbers, so the words fill rows of three: position 4 falls in
    // column 1 of row 1, at x 115 and y 65.
    button->setFrame(QRectF(15 + position % Columns * 100, 30 + position / Columns * 35, 90, 30));
    button->setBorder(0.5, Palette::grey(230));
    button->setTitle(keyword);
    button->setFont(12);
    button->setTitleInset({ 5, 0, 5, 0 });
    button->setTitleColor(Palette::dark);
    button->setTitleColor(Palette::red, ui::Highlighted);
    return button;
}

VLProductListRelateKeywordsView::VLProductListRelateKeywordsView(
    double width, const QString &title, const QStringList &keywords, Action<const QString &> keywordClick)
{
    constexpr int MostKeywords = 6;
    constexpr double BottomMargin = 9;

    add(make<ui::Label>(QRectF(15, 0, 290, 30), title, 12, Palette::dark));
    double bottom = 0;
    int position = 0;
    for (const QString &keyword : keywords.mid(0, MostKeywords)) {
        ui::Button &button = add(keywordButton(keyword, position++));
        button.on(ui::Tapped, { this, [keywordClick, keyword] { keywordClick(keyword); } });
        // The last button lies lowest, so its edge sets the height: one to three words give 69
        // with the margin, four to six give 104.
        bottom = button.frame().bottom();
    }
    setSize({ width, bottom + BottomMargin });
    // The upper line lies just outside the strip, the lower one just inside its bottom edge.
    for (const double y : { -0.5, height() - 0.5 })
        addBox(*this, { 0, y, width, 0.5 }, Palette::line);
}

VLProductListShopView::VLProductListShopView(QRectF frame, const Value &shopInfo)
    : Control(frame)
    , shopId_(shopInfo["shop_id"].text())
{
    setBackground(Palette::white);
    auto &logo = add(make<VLImageView>(QRectF(15, 7, 36, 36)));
    logo.setFit(ui::ImageView::Whole);
    logo.setImageURL(shopInfo["shop_logo"].text());
    add(make<ui::Label>(QRectF(60, 7, 185, 20), shopInfo["shop_name"].text(), 14, Palette::ink));
    add(make<ui::Label>(QRectF(60, 27, 185, 16), shopInfo["shop_desc"].text(), 11, Palette::mid));
    addLabel(*this, { width() - 68, 0, 40, Height }, "进店", 12, Palette::dark, Qt::AlignRight);
    add(make<ui::ImageView>(QRectF(), "cart_arrow")).setPosition({ width() - 18, Height / 2 });
}

void VLProductListShopView::didTap(QPointF)
{
    VLUIUtils::actionForLinkURL("shop://id=" + shopId_);
}

void VLProductListShopView::stateDidChange()
{
    setBackground(isHighlighted() ? Palette::pressed : Palette::white);
}

ProductListHeader::ProductListHeader(double width, const Content &content, Action<const QString &> keywordClick)
{
    constexpr double GapBelowShop = 5;

    setBackground(Palette::pale);
    if (!content.keywords.isEmpty()) {
        const auto strip
            = make<VLProductListRelateKeywordsView>(width, content.keywordsTitle, content.keywords, keywordClick);
        keywordsHeight_ = add(strip).height();
    }
    // Without keywords this is 0 and the shop starts at the top. Below six words it starts at 104,
    // and the header ends at 159.
    double bottom = keywordsHeight_;
    if (content.shopInfo.count() > 0) {
        const QRectF frame(0, bottom, width, VLProductListShopView::Height);
        add(make<VLProductListShopView>(frame, content.shopInfo));
        bottom = frame.bottom() + GapBelowShop;
    }
    setSize({ width, bottom });
}
