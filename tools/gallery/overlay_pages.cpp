/*
 * Shows alerts, sheets, toasts, loading covers, an empty view and sliding panels. Each file-level
 * page holds a function that runs once its screen has appeared; it usually lays sample goods down
 * with addGoods first, so that the overlay has something beneath it. Some overlays are handed a
 * view to cover, others are called without one, and the two panels go through one shared
 * VLSlideLayer. The same goods also fill the panels and the pushed sheet.
 */
#include "gallery.h"

#include "kit/dialogs/action_sheet.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/loading_view.h"
#include "kit/overlays/progress_marks.h"
#include "kit/overlays/toast.h"
#include "kit/panels/fake_present_view_controller.h"
#include "kit/panels/slide_layer.h"
#include "kit/view_parts.h"
#include "ui/views/image_view.h"

using Screen = ui::ViewController;

// Something for the overlays to lie over.
static void addGoods(ui::View &view)
{
    const std::pair<const char *, const char *> goods[] = {
        { "goods-headphones", "声临 H7 头戴式无线蓝牙耳机" },
        { "goods-fruit", "山野鲜果礼盒" },
        { "goods-lamp", "护眼台灯" },
        { "goods-watch", "轻动智能手表" },
    };
    // Each row is 100 high and closed by a line at the raised top. The first picture lies from 10
    // to 90 with its line at 100, the second starts at 110, and the four rows end at 400.
    double top = 0;
    for (const auto &[picture, name] : goods) {
        view.add(make<ui::ImageView>(QRectF(10, top + 10, 80, 80), picture));
        view.add(make<ui::Label>(QRectF(100, top + 20, 210, 20), name, 14, Palette::ink));
        view.add(make<ui::Label>(QRectF(100, top + 56, 210, 20), "¥ 159.00", 15, Palette::red));
        UIFactory::addLine(view, top += 100);
    }
}

// The goods keep fixed places whatever the size, so clipping has to cut what sticks out. At a
// width of 270 the labels, which reach to 310, lose their last 40 points; a height of 200 leaves
// two of the four rows. A side given as 0 stays 0 here.
static Ref<ui::View> goodsPanel(QSizeF size)
{
    const auto panel = make<ui::View>(QRectF({}, size));
    panel->setClips(true);
    addGoods(*panel);
    return panel;
}

// Closes the cover of the screen's own view, which is where the failure page puts its cover. The
// lambda holds the screen by reference only.
static Action<> closingCover(Screen &screen)
{
    return { &screen, [&screen] { VLLoadingView::closeFromView(screen.view()); } };
}

static const GalleryPage alert("overlays/alert", [](Screen &screen) {
    addGoods(screen.view());
    VLAlertView::callAlert("取消订单", "订单取消后不能恢复，您确定要取消此订单吗？", { "取消订单" }, { { "返回" } });
});

static const GalleryPage longAlert("overlays/alert-column", [](Screen &screen) {
    addGoods(screen.view());
    VLAlertView::callAlert("发现新版本", "1. 搜索更快了\n2. 购物车可以按店铺结算", { "立即更新" },
        { { "稍后提醒" }, { "跳过这个版本" } }, Qt::AlignLeft);
});

static const GalleryPage sheet("overlays/action-sheet", [](Screen &screen) {
    addGoods(screen.view());
    VLActionSheet::callWithTitle("添加图片", { { "拍照" }, { "从相册选择" } });
});

static const GalleryPage toast("overlays/toast", [](Screen &screen) {
    addGoods(screen.view());
    VLToast::showToast("该商品在您所选的地区暂时无货，请更换收货地址后再试");
});

static const GalleryPage waitingToast("overlays/toast-waiting", [](Screen &screen) {
    addGoods(screen.view());
    VLToast::showMaskToast("正在提交");
    // Nothing else on this page closes the toast. A saved sheet takes its picture after 0.7
    // seconds, well before these 3 are over, so the toast is still in it.
    after(3, Action<>::unowned(VLToast::closeToast));
});

static const GalleryPage checkmark("overlays/checkmark", [](Screen &screen) {
    addGoods(screen.view());
    showCheckmarkAddedTo(screen.view(), "添加成功").hideAfter(3);
});

static const GalleryPage loading("overlays/loading", [](Screen &screen) {
    // Each cover gets a white host of its own, so that three states fit on one page instead of
    // covering the whole screen. The host has joined the screen by the time the cover is shown on
    // it.
    const auto addHost = [&](const QString &caption) {
        const auto host = make<ui::View>(QRectF(0, 0, 320, 130));
        host->setBackground(Palette::white);
        addSample(screen, caption, host);
        return host;
    };
    VLLoadingView::showFromView(*addHost("Spinner, opaque"), VLLoadingView::Ground::Opaque);
    VLLoadingView::showFromView(*addHost("With a caption"), "正在加载");
    VLLoadingView::showReloadFromView(*addHost("Tap to reload"), closingCover(screen));
});

static const GalleryPage failure("overlays/loading-failed", [](Screen &screen) {
    addGoods(screen.view());
    VLLoadingView::showView(screen.view(), VLLoadingView::Type::NoNetwork, closingCover(screen));
});

static const GalleryPage empty("overlays/empty", [](Screen &screen) {
    // One action serves both buttons, so either of them leaves the page.
    const Action<> leave { &screen, [&screen] { screen.leave(); } };
    VLEmptyView::showFromView(
        screen.view(), "bg_shoppingcart", "您还没有购买任何商品", { "去逛逛", leave }, { "我的收藏", leave });
});

static const GalleryPage rightPanel("overlays/panel-right", [](Screen &screen) {
    addGoods(screen.view());
    VLSlideLayer::sharedLayer().callSlideLayerWithView(goodsPanel({ 270, 0 }), SlideEdge::Right);
});

static const GalleryPage topPanel("overlays/panel-top", [](Screen &screen) {
    addGoods(screen.view());
    // The layer is shared and not part of this screen, so the bounds are converted out of the
    // view's own coordinates before they limit the panel.
    VLSlideLayer::sharedLayer().callSlideLayerWithView(
        goodsPanel({ 0, 200 }), SlideEdge::Top, { .limitRect = screen.view().convert(screen.view().bounds()) });
});

namespace {

// Puts the goods into the content() of the base class, not straight into view(). As this happens
// in viewDidLoad, the page only has to make the sheet and show it.
class GoodsSheet : public VLFakePresentViewController {
    void viewDidLoad() override
    {
        setSheetTitle("我的收藏");
        addGoods(content());
    }
};

}

static const GalleryPage pushedSheet("overlays/pushed-sheet", [](Screen &screen) {
    addGoods(screen.view());
    make<GoodsSheet>()->showFrom(screen);
});
