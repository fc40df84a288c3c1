/*
 * Shows a shop's delivery fare rules for a region that the customer picks by province, city and
 * town. The picker asks loadRegions() for each level's list and gets it back through
 * regionsDidLoad(). doneAction() stores the final id in regionId_ and starts the loader;
 * requestFare() sends that id with the shop's and the template's. showRules() lays out the text
 * and also clears it.
 */
#include "features/product/delivery/fare_view_controller.h"

#include "core/support/data.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/toast.h"
#include "kit/panels/slide_layer.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"

static constexpr auto Title = "运费查询";
static constexpr double Margin = 15;
static constexpr double HeadHeight = 117;

// Read from the product's raw data by path. An id that isn't valid becomes an empty text, so
// requestFare() never sends a placeholder word as an id.
static QString templateOf(const ProductV2 &product)
{
    const QString id = product.dictOriginalData.at("product_info_new.template_id").text();
    return VLFunction::checkStringValid(id) ? id : QString();
}

FareViewController::FareViewController(const ProductV2 &product)
    : shop_(product.shopInfo)
    , templeteID_(templateOf(product))
    , picker_(make<RegionPicker>(Action<>(this, &FareViewController::doneAction),
          RegionPicker::Source(this, &FareViewController::loadRegions),
          RegionPicker::Bar { 35, ui::bold(15), Palette::mid, Palette::mid }))
{
    setHidesTabBarWhenViewWillAppear(*this);
}

void FareViewController::viewDidLoad()
{
    setTitle(Title);
    view().setBackground(Palette::page);
    addHead();
    view().add(textView_).setFrame(view().bounds() - QMarginsF(0, HeadHeight, 0, 0));
    textView_->setResizing(ui::FlexibleHeight);
    textView_->add(rulesLabel_).setLines(0);

    // Starts at once, so that the first list can be on its way before the customer opens the
    // picker.
    picker_->load();
    const auto apologize = [] { VLAlertView::callAlertWhenFree(Title, "查询失败，请稍后重试。", { "确定" }); };
    // The loader's own cover and toast are turned off because the alert reports the failure, which
    // would otherwise be told twice.
    loader_.setUp(*textView_,
        { .failure = FailureCover::none(), .toast = LoaderOptions::Toast::Never, .didFail = { this, apologize } });
    loader_.load();
}

void FareViewController::addHead()
{
    ui::View &head = view().add(make<ui::View>(QRectF(0, 0, view().width(), HeadHeight)));
    head.setBackground(Palette::white);
    head.add(make<ui::Label>(QRectF(Margin, 20, head.width() - 2 * Margin, 34), shop_->area, 14, Palette::ink));
    // Takes its top and height from the button, so that the two stay on one line if the button's
    // frame changes.
    head.add(
        make<ui::Label>(QRectF(Margin, areaButton_->y(), 60, areaButton_->height()), "配送至：", 14, Palette::ink));
    UIFactory::addLine(head, HeadHeight);

    // Works on a copy, and swaps the label in front of the place for spaces: "所在地：上海" becomes "
    // 上海". This is only the first title; doneAction() replaces it.
    const QString place = QString(shop_->area).replace("所在地：", "   ");
    head.add(areaButton_).setTitle(VLFunction::checkStringValid(place) ? place : QString("请选择"));
    areaButton_->setBackground(Palette::red);
    areaButton_->setRadius(3);
    areaButton_->on(ui::Tapped, { this, &FareViewController::areaButtonPressed });
}

void FareViewController::areaButtonPressed()
{
    if (picker_->chosenId().isEmpty() && !regionService_.isBusy()) // A list has failed to come.
        picker_->load();
    VLSlideLayer::sharedLayer().callSlideLayerWithView(picker_, SlideEdge::Bottom);
}

void FareViewController::loadRegions(RegionPicker::Level level, const QString &parentId)
{
    // The reply doesn't say which level it is for, so the callback carries the level along.
    const Action<const VLModel &> done(this, [this, level](const VLModel &reply) { regionsDidLoad(level, reply); });
    regionService_.cancelService(); // What is under way belongs to an earlier choice.
    if (level == RegionPicker::Province)
        regionService_.getProvince(done);
    else if (level == RegionPicker::City)
        regionService_.getCity(parentId, done);
    else
        regionService_.getTown(parentId, done);
}

void FareViewController::regionsDidLoad(RegionPicker::Level level, const VLModel &reply)
{
    // The picker gets no list in this case. areaButtonPressed() can ask again as long as no region
    // is chosen.
    if (reply.hasError)
        return UIFactory::showErrorMsg(reply.getErrorMsg());

    QList<VLAddressItem> regions;
    for (const Value &entry : reply.arrayOriginalData.elements()) {
        // Only towns are marked, with a star in front of the name. It becomes part of addressName,
        // so it appears wherever that name is shown.
        const bool takesCash = level == RegionPicker::Town && entry["is_cod"].integer() == 1;
        VLAddressItem &region = regions.emplaceBack();
        region.addressId = entry["id"].text();
        region.addressName = (takesCash ? "*" : "") + entry["name"].text();
    }
    picker_->setRegions(level, regions);
}

void FareViewController::doneAction()
{
    constexpr double Padding = 10;
    const QString regionId = picker_->chosenId();
    // Without a chosen id the picker stays open and nothing is loaded.
    if (regionId.isEmpty())
        return;
    // Has to be set before the load, since the request reads the region from here.
    regionId_ = regionId;
    loader_.load();

    areaButton_->setTitle(picker_->chosenNames().join('-'));
    // Measured after the title is set. The button grows with it, but ends at least a Margin before
    // the view's right edge: in a view 320 wide, a button at 80 gets at most 225.
    const double needed = textSize(areaButton_->title(), areaButton_->font()).width() + 2 * Padding;
    areaButton_->setWidth(std::min(needed, view().width() - Margin - areaButton_->x()));
    VLSlideLayer::sharedLayer().closeSlideLayer();
}

void FareViewController::requestFare()
{
    // Clears the rules of the region before, so that they aren't taken for the new one's while the
    // reply is under way or if it fails.
    showRules({});
    listShopFareService_.listShopFare(
        shop_->shop_id, regionId_, templeteID_, loader_.expect(this, &FareViewController::dataDidLoad));
}

void FareViewController::showRules(const QStringList &rules)
{
    rulesLabel_->setText(rules.join("\n\n"));
    // The width has to be set before sizeToFit(), which then finds the height of the wrapped text.
    // A label 200 high makes the content 230 high.
    rulesLabel_->setFrame({ Margin, Margin, textView_->width() - 2 * Margin, 0 });
    rulesLabel_->sizeToFit();
    textView_->setContentSize({ textView_->width(), rulesLabel_->height() + 2 * Margin });
    // Back to the top, because the new rules may be shorter than the point to which the old ones
    // were scrolled.
    textView_->setContentOffset({});
}
