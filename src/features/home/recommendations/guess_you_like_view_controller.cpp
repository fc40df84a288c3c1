#include "features/home/recommendations/guess_you_like_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "features/home/recommendations/list_reco_view.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/loading_view.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/login_presenter.h"

static constexpr int ProductCount = 100;

GuessYouLikeViewController::GuessYouLikeViewController()
{
    setTitle("猜你喜欢");
    setHidesTabBarWhenViewWillAppear(*this);
}

void GuessYouLikeViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    requestData();
}

void GuessYouLikeViewController::requestData()
{
    VLLoadingView::showFromView(view());
    if (VLUIUtils::isLogin())
        recoService_.listReco(1, ProductCount, { this, &GuessYouLikeViewController::listReco });
    else
        requestBestSellers();
}

void GuessYouLikeViewController::requestBestSellers()
{
    const auto didLoad = [this](const ProductBestsell &reply) { show(reply, recommendationsIn(reply)); };
    recoService_.listProductBestsell({ this, didLoad });
}

void GuessYouLikeViewController::listReco(const Reco &reply)
{
    if (!reply.hasError) {
        if (!reply.dictOriginalData["products"].isList())
            return requestBestSellers();
        UserOperateLog::addUserOperate(LogPage::GuessYouLike, LogEvent::Blank);
    }
    show(reply, recommendationsIn(reply));
}

void GuessYouLikeViewController::show(const VLModel &reply, const QList<Recommendation> &products)
{
    VLLoadingView::closeFromView(view());
    if (reply.hasError) {
        VLToast::showToast(reply.getErrorMsg());
        VLLoadingView::showReloadFromView(view(), { this, &GuessYouLikeViewController::requestData });
    } else if (products.isEmpty()) {
        VLEmptyView::showFromView(view(), "search_emptyResult_flag", "暂时没有推荐的商品");
    } else {
        fillWith(view(), make<ListRecoView>(products));
    }
}
