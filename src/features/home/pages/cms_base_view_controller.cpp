#include "features/home/pages/cms_base_view_controller.h"

#include "cms/cms_view.h"
#include "cms/free_view_controller.h"
#include "cms/templates/engine.h"
#include "cms/theme/theme_view.h"
#include "core/support/views.h"
#include "features/home/pages/btn_view_controller.h"
#include "features/home/pages/cms_html_view_controller.h"
#include "features/home/pages/cms_product_list_vc.h"
#include "features/home/pages/coupon_list.h"
#include "features/home/pages/page_data.h"
#include "kit/palette.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "shell/tab_bar_controller.h"
#include "ui/screens/navigation_controller.h"
#include "ui/touch/keys.h"

static constexpr double HandOverSeconds = 0.5;

CMSBaseViewController::CMSBaseViewController(const CmsPageLink &link)
    : link_(link)
{
    setHidesTabBarWhenViewWillAppear(*this, link.hidesToolbar);
}

void CMSBaseViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    const auto nameItself = [this] {
        if (title().isEmpty())
            setTitle("活动");
    };
    loader_.setUp({ .failure = FailureCover::panel(), .didFail = { this, nameItself } });
    if (link_.pageId == CmsPage::Discounts)
        customerWatch_.start(*this, loader_, { this, &CMSBaseViewController::clear });
    loader_.load();
}

void CMSBaseViewController::viewWillAppear()
{
    setBarHidden(hidesBar(), ui::Animated::Yes);
    if (customerWatch_.takeChange())
        loader_.load();
    if (!handOverLink_.isNull())
        handOverTo(handOverLink_); // The customer was elsewhere when it fell due.
}

bool CMSBaseViewController::hidesBar() const
{
    const auto templetePage = as<FreeViewController>(child_);
    return templetePage && !templetePage->bShowSystemNavation();
}

Params CMSBaseViewController::filterParams() const
{
    return link_.imgNo.isEmpty() ? Params() : Params { { "img_no", link_.imgNo } };
}

void CMSBaseViewController::update()
{
    const auto done = loader_.expect(this, &CMSBaseViewController::dataDidLoad);
    if (!link_.isFiltered)
        cmsService_.listCmsInfo(link_.pageId, 1, done);
    else
        cmsService_.listCmsInfo(link_.pageId, 1, filterParams(), done);
}

void CMSBaseViewController::clear()
{
    view().removeSubviews();
    child_ = {};
    navigationItem().setRight({});
}

void CMSBaseViewController::dataDidLoad(const VLCmsInfo &reply)
{
    clear();
    rolesPageId_.clear();
    for (const auto &buttons : reply.componentsOf<BtnCompo>()) {
        if (buttons->kind() == CmsKind::Buttons && rolesPageId_.isEmpty())
            rolesPageId_ = buttons->values.value(0)->page_id;
    }
    if (!showPage(reply))
        loader_.reject(reply);
}

bool CMSBaseViewController::showPage(const VLCmsInfo &page)
{
    const Value &data = page.dictOriginalData;
    const QString ownTemplete = page.templetInfo.at("0.content").text();
    if (firstKindIn(data) == CmsKind::WebPage) {
        const auto name = link_.hidesToolbar ? "templete_html_full" : "templete_html";
        return showByTemplete(withClientQuery(data), ownTemplete, TempleteEngine::bundleFile(name));
    }
    if (page.templetInfo)
        return showByTemplete(data, ownTemplete, {});
    if (!page.compoAry.isEmpty())
        return showByFirstComponent(page);

    const Value listHead = firstComponent(data, CmsKind::ListHead);
    if (listHead) {
        setTitle(listHead["page_name"].text());
        embed(make<VLCMSProductListVC>(page, link_.pageId, filterParams()));
    }
    return bool(listHead);
}

bool CMSBaseViewController::showByTemplete(
    const Value &pageData, const QString &ownTemplete, const Value &forcedTemplete)
{
    if (ownTemplete.isEmpty() ? bool(forcedTemplete) : ownTemplete.contains("component_type")) {
        embed(make<FreeViewController>(link_.pageId, pageData, forcedTemplete));
        offerWebBackButton();
        return true;
    }
    setTitle(pageData.at("ret.0.page_name").text());
    const auto theme
        = make<ThemeView>(Value::fromJson(ownTemplete.toUtf8()), pageData, ThemePage { link_.pageId, title() });
    fillWith(view(), theme);
    return !theme->isBlank();
}

bool CMSBaseViewController::showByFirstComponent(const VLCmsInfo &page)
{
    const Shared<Compo> first = page.compoAry.first();
    setTitle(first->page_name);
    switch (const CmsKind kind = first->kind()) {
    case CmsKind::Products:
        embed(make<VLCMSProductListVC>(page, link_.pageId, filterParams()));
        return true;
    case CmsKind::SearchButton: {
        btnStr_ = elementAt(first.as<Component50info>()->values, 0)->query_str;
        if (!btnStr_.isEmpty())
            embed(make<BtnViewController>(btnStr_, link_.pageId));
        return !btnStr_.isEmpty();
    }
    case CmsKind::TimedSale:
    case CmsKind::TimedSale118:
        handOverTo("kill://page_id=" + link_.pageId);
        return true;
    case CmsKind::Buttons:
    case CmsKind::Seckill:
        handOverTo("seckill://page_id=" + link_.pageId);
        return true;
    case CmsKind::Html:
    case CmsKind::Article: {
        const auto html = make<CMSHtmlViewController>(link_.pageId);
        if (kind == CmsKind::Html) {
            html->updateHtmlContent(page);
        } else {
            html->updateHtmlContentWithComponent65(page);
            setTitle("评论详情");
        }
        embed(html);
        return true;
    }
    case CmsKind::GiftCoupons:
        return showCoupons(page);
    default:
        showTopic(page.dictOriginalData);
        return true;
    }
}

bool CMSBaseViewController::showCoupons(const VLCmsInfo &page)
{
    const auto lists = page.componentsOf<FulisheProductList>();
    Records<FulisheProductListInfo> coupons;
    for (const auto &list : lists)
        coupons += list->values;

    if (coupons.size() == 1) {
        embed(screens().couponProducts(coupons.first()->apply_id));
    } else if (coupons.size() > 1) {
        setTitle("礼券列表");
        fillWith(view(), make<CouponList>(lists, link_.pageId));
    }
    return !coupons.isEmpty();
}

void CMSBaseViewController::showTopic(const Value &pageData)
{
    setTitle(pageData.at("ret.0.page_name").text());
    const auto topic = make<VLCMSView>(view().bounds(), link_.pageId, LogPage::Topic);
    topic->setLinkURL("topic://" + link_.pageId);
    topic->setCmsData(pageData);
    fillWith(view(), topic);
}

void CMSBaseViewController::embed(const Ref<ViewController> &child)
{
    child_ = child;
    fillWith(view(), &child->view());
    navigationItem().setRight(child->navigationItem().right());
}

void CMSBaseViewController::offerWebBackButton()
{
    // It reaches into the bar's margin, so that its arrow lies where that of other screens does.
    const auto place = make<ui::View>(QRectF(0, 0, 30, 44));
    auto &back = place->add(make<ui::Button>(QRectF(-29, 0, 60, 44)));
    back.setImage("nav_back");
    ui::Keys::setRole(back, ui::Keys::Role::Cancel);
    back.on(ui::Tapped, { this, &CMSBaseViewController::h5BackAction });
    navigationItem().setLeft({ place });
}

void CMSBaseViewController::h5BackAction()
{
    const auto web = VLFunction::findAllSpecifyViewByClass<ui::WebPage>(view()).value(0);
    if (web && web->canGoBack())
        web->goBack();
    else
        leave();
}

void CMSBaseViewController::handOverTo(const QString &link)
{
    setTitle("");
    handOverLink_ = link;
    handOverTimer_.once(HandOverSeconds, { this, &CMSBaseViewController::delayPop });
}

void CMSBaseViewController::delayPop()
{
    if (VLUIUtils::topScreen() != this)
        return;
    leave(ui::Animated::No);
    VLUIUtils::actionForLinkURL(handOverLink_, link_.sourceID, link_.logPage, { .isFromCmsBase = true });
}

void CMSBaseViewController::updateWithModel(const VLCmsInfo &reply)
{
    clear();
    loader_.dropContent();
    if (reply.hasError)
        loader_.offerRetry();
    else
        loader_.showFirstPage([&] { dataDidLoad(reply); });
}

void CMSBaseViewController::bannerTapForPage(const QString &pageId)
{
    push(make<CMSBaseViewController>(CmsPageLink { pageId }));
}

void CMSBaseViewController::pushNextView(const QString &productId)
{
    VLUIUtils::actionForLinkURL("product://pid=" + productId, link_.sourceID, link_.logPage);
}

void CMSBaseViewController::showRoles()
{
    if (rolesPageId_.isEmpty())
        return;
    const auto roles = make<CMSHtmlViewController>(rolesPageId_);
    roles->update();
    push(roles);
}

void CMSBaseViewController::reloadList()
{
    if (btnStr_.isEmpty())
        return;
    showsReloadedList_ = true;
    view().removeSubviews();
    embed(make<BtnViewController>(btnStr_, link_.pageId));
}

void CMSBaseViewController::giveWayToScrolling(bool hides)
{
    if (showsReloadedList_ || barMove_.isActive() || isBarHidden() == hides)
        return;
    barMove_.once(0.2, { this, [] {} });
    setBarHidden(hides, ui::Animated::Yes);
}

void CMSBaseViewController::killModeSwitch(ui::Button &barButton)
{
    showsLargePictures_ = !showsLargePictures_;
    barButton.setImage(showsLargePictures_ ? "kill_bigpress" : "kill_smalpress");
}
