/*
 * Puts the club's CMS page into a header of announcements and banners and a table of two sections,
 * offers and coupons. Next to it, SignOn follows the day's sign-on for a panel that slides in from
 * the right. The two load apart, so a failure in one leaves the other alone. Changes in the
 * sign-on reach the panel through updatePanel, which does nothing without a panel.
 */
#include "features/club/welfare_home_controller.h"

#include "base/clock.h"
#include "base/text.h"
#include "base/user_defaults.h"
#include "cms/theme/speaker_view.h"
#include "core/images/image_view.h"
#include "features/club/club_parts.h"
#include "features/club/offers/gift_item_view_controller.h"
#include "features/club/offers/super_item_view_controller.h"
#include "features/club/offers/w_gift_list_controller.h"
#include "features/club/sign_on.h"
#include "features/club/sign_on_panel.h"
#include "features/club/tasks/my_task_view_controller.h"
#include "features/club/yuanbao/my_yuanbao_controller.h"
#include "kit/pagers/cms_scroll_view.h"
#include "kit/palette.h"
#include "kit/panels/slide_layer.h"
#include "shell/login_presenter.h"
#include "shell/screens.h"
#include "ui/screens/navigation_controller.h"
#include "ui/scrolling/refresh_control.h"

namespace {

struct ClubPictureCell : ui::TableCell {
    ClubPictureCell()
    {
        setBackground(Palette::clear);
        setSelectionColor(Palette::clear);
    }

    // With 2.5 points off the top and bottom of each cell, neighbouring pictures stand 5 apart.
    void layout() override { picture.setFrame(bounds().adjusted(15, 2.5, -15, -2.5)); }

    VLImageView &picture = content().add(make<VLImageView>());
};

// Hands the action to the layer along with the request to close, so it belongs to the closing and
// not to the tap. The wrapper has no owner of its own; the action inside brings one.
Action<> afterClosingPanel(Action<> then)
{
    return Action<>::unowned([then] { VLSlideLayer::sharedLayer().closeSlideLayer(then); });
}

}

WelfareHomeController::WelfareHomeController()
    : signOn_(make<SignOn>(SignOn::Listeners {
        .didChange = { this, &WelfareHomeController::updatePanel },
        .didFail = { this, &WelfareHomeController::signOnDidFail },
        .didEarn = { this, &WelfareHomeController::showReward },
    }))
{
    const auto title = make<ui::Button>(QRectF(0, 0, 98, 44));
    title->setImage("fulis");
    title->on(ui::Tapped, { this, [this] { push(screens().cmsPage({ .pageId = CmsPage::ClubRules })); } });
    navigationItem().setTitleView(title);
    navigationItem().setRight({ ui::barButton("签到", { this, &WelfareHomeController::openPanel }) });
}

WelfareHomeController::~WelfareHomeController() = default;

void WelfareHomeController::viewDidLoad()
{
    Club::fillWithTable(view(), table_, this);
    ui::RefreshControl &pull = table_->add(make<ui::RefreshControl>());
    pull.setTint(Palette::teal);
    loader_.attach(pull);
    const auto askForState = [this] { // Also for a guest, who is told to log in.
        // getState() would cancel a read under way and start over, so that one is left to finish.
        if (!signOn_->isStateUnderWay())
            signOn_->getState();
    };
    pull.on(ui::Changed, { this, askForState });
    // The control is released in the same event and does not wait for a reply.
    pull.on(ui::Changed, { &pull, &ui::RefreshControl::endRefreshing });

    loader_.setUp({ .toast = LoaderOptions::Toast::Always });
    loader_.load();
}

void WelfareHomeController::viewWillAppear()
{
    signOn_->getStateIfLoggedIn();
}

void WelfareHomeController::stateChanged(int state)
{
    if (state != RefreshingState)
        return;
    // Unlike the pull, this starts the state's read afresh even if one is pending.
    loader_.refresh();
    signOn_->getState();
}

// The offers

void WelfareHomeController::getYBContent()
{
    cmsService_.listCmsInfo(CmsPage::Club, {}, loader_.expect(this, &WelfareHomeController::cmsContentDidLoad));
}

void WelfareHomeController::cmsContentDidLoad(const VLCmsInfo &page)
{
    // An empty page leaves the earlier offers on show and the saved time as it was. The time is
    // stored as text such as "05-09 14:30".
    if (!page.compoAry.isEmpty()) {
        banners_ = page.valuesOf<FlowCompo>();
        announcements_ = page.valuesOf<StringCompo>();
        superItems_ = page.valuesOf<SuperItem>();
        coupons_ = page.valuesOf<FulisheProductList>();
        UserDefaults::set("FulisheLastDate", dateText(Clock::date(), "MM-dd HH:mm"));
    }
    // The header is built from the lists above, so it has to follow them.
    updateHeaderView();
    table_->reload();
}

void WelfareHomeController::updateHeaderView()
{
    const auto header = make<ui::View>(QRectF(0, 0, Club::Width, 194));
    header->setBackground(Palette::white);

    SpeakerView &speaker = header->add(make<SpeakerView>(QRectF(4, 2, 228, 41))); // It ends before "全部礼券".
    speaker.show(announcements_, SpeakerView::Icon::Shown);
    speaker.setBackground(Palette::white);
    // From x 10 to 310 it reaches across the speaker's area as well; only its text keeps to the
    // right.
    ui::Button &allCoupons = header->add(make<ui::Button>(QRectF(10, 2, 300, 35), "全部礼券", 14));
    allCoupons.setTitleColor(Palette::dark);
    allCoupons.setContentAlignment(Qt::AlignRight);
    allCoupons.setTitleInset({ 0, 0, 17, 0 });
    allCoupons.on(ui::Tapped, { this, [this] { push(make<WGiftListController>("0")); } });
    Club::addArrow(*header, { 301, 19 });

    QStringList pictures;
    for (const auto &banner : std::as_const(banners_))
        pictures.append(banner->img_url);
    // The pictures are in the order of banners_, so the page number fits both. A reply that
    // changes banners_ also builds a new header, which keeps them in step.
    const Action<int> open(this, [this](int page) { Club::openLink(elementAt(banners_, page)->link_url); });
    header->add(make<VLCMSScrollView>(QRectF(15, 45, 290, 143), pictures, open, VLCMSScrollView::Dots::BelowPictures));
    table_->setHeaderView(header);
}

int WelfareHomeController::numberOfRows(ui::TableView &, int section)
{
    return section == SuperItems ? superItems_.size() : coupons_.size();
}

Ref<ui::TableCell> WelfareHomeController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<ClubPictureCell>("picture");
    cell->picture.setImageURL(path.section == SuperItems ? elementAt(superItems_, path.row)->img_url
                                                         : elementAt(coupons_, path.row)->img_url);
    return cell;
}

void WelfareHomeController::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    if (path.section == SuperItems)
        return push(make<SuperItemViewController>(elementAt(superItems_, path.row)->page_id));
    const auto coupon = elementAt(coupons_, path.row);
    // "-1" stands for a coupon without a link, which is opened by its apply_id.
    if (coupon->link_url == "-1")
        push(make<GiftItemViewController>(coupon->apply_id));
    else
        Club::openLink(coupon->link_url);
}

// The panel

void WelfareHomeController::openPanel()
{
    // The state can be absent because an earlier read failed, so opening the panel tries again; a
    // read under way is left alone.
    if (!signOn_->latestState() && !signOn_->isStateUnderWay())
        signOn_->getStateIfLoggedIn();

    const Action<> showTasks(this, [this] { push(make<MyTaskViewController>()); });
    const Action<> showYuanbao(this, [this] { push(make<MyYuanbaoController>()); });
    // Signing on leaves the panel open, since the reward flies across it. The other two close it
    // before they push a screen, and the yuanbao row asks for the login only after that.
    const auto panel = make<SignOnPanel>(SignOnPanel::Actions {
        .signOn = { this, &WelfareHomeController::signinButtonPressed },
        .myTasks = afterClosingPanel(showTasks),
        .myYuanbao = afterClosingPanel({ this, [showYuanbao] { VLUIUtils::whenLoggedIn(showYuanbao); } }),
    });
    // Set before updatePanel(), which finds the panel through it. The texts are then in place when
    // the panel slides in.
    panel_ = panel;
    updatePanel();
    VLSlideLayer::sharedLayer().callSlideLayerWithView(panel, SlideEdge::Right);
}

void WelfareHomeController::updatePanel()
{
    if (SignOnPanel *const panel = panel_.get())
        panel->show(*signOn_, VLUIUtils::isLogin());
}

void WelfareHomeController::signOnDidFail(const VLModel &failure)
{
    SignOn::announceFailure(failure);
    // The first row is off while the first state loads. A failure ends that wait without a
    // didChange, so the row has to be set again here.
    updatePanel();
}

void WelfareHomeController::showReward(const QString &yuanbao)
{
    // didEarn comes in place of didChange, so the panel still shows the old total while the reward
    // flies, and the new one when it lands. Without a panel nothing is lost: openPanel() reads the
    // stored state.
    if (SignOnPanel *const panel = panel_.get())
        panel->startSignonAnimation(yuanbao, { this, &WelfareHomeController::updatePanel });
}

// A guest only logs in, and then finds the sign-on still to be done.
void WelfareHomeController::signinButtonPressed()
{
    if (VLUIUtils::isLogin())
        return signOn_->signOn(view());
    // The success action only reads the state, which reaches the listeners like any other. It runs
    // from the layer's closing, so the login does not open over the panel.
    const auto logIn = [this] { VLUIUtils::showloginViewControllerSuccess({ signOn_.get(), &SignOn::getState }); };
    VLSlideLayer::sharedLayer().closeSlideLayer({ this, logIn });
}
