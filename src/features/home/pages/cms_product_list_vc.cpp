/*
 * Shows a CMS product list under an optional header. The first page arrives with the constructor;
 * viewDidLoad puts the table in place, gives it the header and then starts furtherPages_, which
 * passes lists to products_ through its append action. Taps on products and shops meet in open(),
 * which adds this page's id for the router. The banner is a CMS view of its own, cut to size once
 * its content has been built.
 */
#include "features/home/pages/cms_product_list_vc.h"

#include "cms/components/scroll_view.h"
#include "core/images/url_image_view.h"
#include "features/home/pages/page_data.h"
#include "features/home/product_table.h"
#include "kit/controls/color_button.h"
#include "kit/palette.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"

static constexpr QRectF BannerFrame(0, 0, 320, 100);
static constexpr double BarButtonWidth = 30;
static constexpr double DiscSide = 58;
static constexpr double DiscGap = 15;

static bool hasBanner(const Value &pageData)
{
    // One and the same component must have both the kind and the model name.
    return std::ranges::any_of(pageData["ret"].elements(), [](const Value &component) {
        return kindOf(component) == CmsKind::ListHead && component.at("content.conf.model_name").text() == "index";
    });
}

// A logo in a disc, with the name below it.
static ui::Button &addShop(ui::View &row, double x, const Component63Item &shop)
{
    auto &disc = row.add(make<ui::View>(QRectF(x, 5, DiscSide, DiscSide)));
    disc.setBackground(Palette::white);
    disc.setRadius(DiscSide / 2);
    disc.setBorder(0.5, Palette::line);
    disc.setClips(true);
    // The picture is 40 wide in a disc of 58, so 9 on each side centres it.
    disc.add(VLURLImageView::imageWithFrame({ 9, 9, 40, 40 }, shop.img_url, "shop_logo"));

    // The name is 68 wide, 5 more than the disc on either side. Discs stand 73 apart, which leaves
    // 5 between neighbouring names.
    const QRectF nameFrame(x - 5, disc.frame().bottom(), DiscSide + 10, 22);
    addLabel(row, nameFrame, shop.show_word, 12, Palette::ink, Qt::AlignCenter);

    // Added last, the button lies over the logo and is clipped to the disc. The name is outside it
    // and takes no taps.
    auto &button = disc.add(buttonWithColor({}, Palette::grey(0, 128)));
    button.setFrame(disc.bounds());
    return button;
}

// The append action reads products_ only when a list arrives. That matters because products_ is
// initialised after furtherPages_, so loading must not start before viewDidLoad.
VLCMSProductListVC::VLCMSProductListVC(const VLCmsInfo &firstPage, const QString &pageId, const Params &filterParams)
    : cmsInfo_(firstPage)
    , pageId_(pageId)
    , furtherPages_(make<FurtherPages<ProductListCompo>>(pageId, filterParams,
          FurtherPages<ProductListCompo>::Append(this,
              [this](const ProductListCompo &list, const Ref<ui::View> &footer) {
                  products_->append(list.values, footer);
              })))
    , products_(make<ProductTable>(ProductTable::ViewType::Grid,
          Action<const CommonProduct &>(
              this, [this](const CommonProduct &product) { open("product://pid=" + product.vl_id); })))
{
}

// The header only declares ProductTable. Here the type is complete when the member that holds it
// is destroyed.
VLCMSProductListVC::~VLCMSProductListVC() = default;

void VLCMSProductListVC::viewDidLoad()
{
    fillWith(view(), products_);
    products_->tableView().setHeaderView(makeHeader());
    furtherPages_->start(products_->tableView(), cmsInfo_.componentsOf<ProductListCompo>());
    navigationItem().setRight({ makeBarButtons() });
}

Ref<ui::View> VLCMSProductListVC::makeHeader()
{
    // The last menu alone counts: if it has shops they displace the banner, and if it has none,
    // earlier menus aren't tried.
    const auto menus = cmsInfo_.componentsOf<Component63Info>();
    if (!menus.isEmpty() && !menus.last()->component63ItemsArray.isEmpty())
        return configShopView(menus.last()->component63ItemsArray);
    if (!hasBanner(cmsInfo_.dictOriginalData))
        return {};

    const auto banner = make<VLCMSView>(BannerFrame, pageId_, LogPage::Topic);
    banner->setLinkURL("topic://" + pageId_);
    banner->setCmsData(cmsInfo_.dictOriginalData);
    banner->setDelegate(this);
    return banner;
}

// The banner is laid out as a whole page, with a scroller as high as the screen.
void VLCMSProductListVC::contentViewDidBuild(VLCMSView &header)
{
    if (const auto scroller = header.contentView().scroller()) {
        scroller->setFrame(BannerFrame);
        // The table does the scrolling; the banner must not move inside its own frame.
        scroller->scrollView().setScrollable(false);
    }
}

Ref<ui::View> VLCMSProductListVC::configShopView(const Records<Component63Item> &shops)
{
    const auto band = make<ui::View>(QRectF(0, 0, view().width(), 97));
    band->setBackground(Palette::grey(230));
    auto &row = band->add(make<ui::ScrollView>(QRectF(0, 5, band->width(), 87)));
    row.setBackground(Palette::white);
    row.setAlwaysBounces(Qt::Horizontal);
    row.setIndicators(false);

    double x = DiscGap;
    for (const auto &shop : shops) {
        // The action keeps its own hold on the shop's record, since it runs long after the loop.
        addShop(row, x, *shop).on(ui::Tapped, { this, [this, shop] { open(shop->link_url); } });
        x += DiscSide + DiscGap;
    }
    // By now x includes the gap after the last disc. Three shops start at 15, 88 and 161, and the
    // row becomes 234 wide.
    row.setContentSize({ x, row.height() });
    return band;
}

Ref<ui::View> VLCMSProductListVC::makeBarButtons()
{
    const auto buttons = make<ui::View>();
    const auto share = makeShareButton(cmsInfo_.dictOriginalData, BarButtonWidth);
    if (share)
        buttons->add(share);

    // Without a share button this one moves to the left edge, and the whole is 30 wide instead of
    // 60.
    auto &viewTypeButton = buttons->add(make<ui::Button>(QRectF(share ? BarButtonWidth : 0, 0, BarButtonWidth, 40)));
    viewTypeButton.setImage("xiaotu");
    viewTypeButton.setImage("datu", ui::Selected);
    const auto viewTypeButtonPressed = [this](ui::Control &button) {
        products_->flipViewType();
        // The state is read back from the table after the flip, so the icon follows the layout
        // that is really shown.
        button.setSelected(products_->viewType() == ProductTable::ViewType::List);
    };
    viewTypeButton.on(ui::Tapped, { this, viewTypeButtonPressed });
    buttons->setSize({ viewTypeButton.frame().right(), viewTypeButton.height() });
    return buttons;
}

void VLCMSProductListVC::open(const QString &link)
{
    VLUIUtils::actionForLinkURL(link, pageId_, LogPage::Topic);
}
