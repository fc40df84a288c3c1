/*
 * Three kinds of filter rows, each a title with its chosen value to the right and an image beside
 * that. The two table cells are built empty and filled by setTitle(), while the button gets its
 * title at once and its detail later. The last cell also listens for a notice with a title and
 * subtitle, so that its value can change without a call to the cell itself.
 */
#include "features/lists/filter/filter_rows.h"

#include "base/notices.h"
#include "features/lists/filter/filter_views.h"
#include "kit/view_parts.h"

#include <numbers>

static constexpr double AttributeLeft = 30;

FilterCell::FilterCell()
{
    content().add(mainTitle_);
    content().add(subTitle_);
    content().add(indicator_);
}

void FilterCell::setTitle(const QString &title, const QString &subtitle)
{
    mainTitle_->setText(title);
    subTitle_->setText(subtitle);
}

VLFilterAttributeBtn::VLFilterAttributeBtn(QRectF frame, const QString &title)
    : Control(frame)
    , detailLbl_(&addLabel(*this, { width() - 135, 0, 100, height() }, {}, 14, Palette::soft, Qt::AlignRight))
    , bottomline_(&addBox(*this, {}, { 93, 106, 120 }))
{
    addLabel(*this, { AttributeLeft, 0, 100, height() }, title, 14, Palette::white);
    add(make<ui::ImageView>(QRectF(width() - 22, (height() - 13) / 2, 7, 13), "cart_arrow"));
    setBottomlineClosed(false);
    // Sets the first background. Named with its class, because a virtual call in a constructor
    // doesn't reach a subclass.
    VLFilterAttributeBtn::stateDidChange();
}

void VLFilterAttributeBtn::setBottomlineClosed(bool closed)
{
    // In a button 320 wide the line runs from 30 for 290 points, or from 0 for all 320.
    const double left = closed ? 0 : AttributeLeft;
    bottomline_->setFrame({ left, height() - 0.5, width() - left, 0.5 });
}

void VLFilterAttributeBtn::stateDidChange()
{
    setBackground(isHighlighted() ? Palette::grey(50, 128) : Palette::grey(255, 26));
}

VLProFilterGeneralCell::VLProFilterGeneralCell()
    : lblTitle_(&addLabel(content(), { 10, 0, 160, Height }, {}, 14))
    , lblSubTitle_(&addLabel(content(), { 105, 0, 130, Height }, {}, 14, Palette::orange, Qt::AlignRight))
    , indicator_(&content().add(make<ui::ImageView>(QRectF(240, (Height - 20) / 2, 20, 20))))
{
    setBackground(Palette::clear);
    lblSubTitle_->setSmallestFont(8);
    addBox(content(), { 0, Height - LineWidth, FilterPanelWidth, LineWidth }, { 216, 219, 222 });
    observe(setTextNotice, { this, &VLProFilterGeneralCell::textDidCome });
}

void VLProFilterGeneralCell::setTitle(const QString &title, const QString &subtitle)
{
    lblTitle_->setText(title);
    lblSubTitle_->setText(subtitle);
}

void VLProFilterGeneralCell::setIndicatorImage(const ui::Image &image)
{
    indicator_->setImage(image);
    // Undone by the next call with an image, so a reused row recovers its subtitle.
    lblSubTitle_->setHidden(!image);
}

void VLProFilterGeneralCell::rotateIndicatorToUp(bool up)
{
    indicator_->setTransform({ .turn = up ? std::numbers::pi : 0 });
}

void VLProFilterGeneralCell::setTitleHighlighted(bool highlighted)
{
    lblTitle_->setTextColor(highlighted ? Palette::orange : Palette::ink);
}

void VLProFilterGeneralCell::textDidCome(const Value &texts)
{
    // The title serves as the address: of the cells that hear the notice, those with an equal
    // title take the subtitle.
    if (texts["title"].text() == lblTitle_->text())
        lblSubTitle_->setText(texts["subtitle"].text());
}
