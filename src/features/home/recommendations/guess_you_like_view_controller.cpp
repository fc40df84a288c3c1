/*
 * Loads products to recommend and shows them. The loader runs requestData: a customer who is
 * logged in gets a personal request first, with best-sellers as the fallback, and others get
 * best-sellers at once. Both ways end in show(), which fills the view with a list or an empty
 * notice.
 */
#include "features/home/recommendations/guess_you_like_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "features/home/recommendations/list_reco_view.h"
#include "kit/overlays/empty_view.h"
#include "kit/palette.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/login_presenter.h"

GuessYouLikeViewController::GuessYouLikeViewController()
{
    setTitle("猜你喜欢");
    setHidesTabBarWhenViewWillAppear(*this);
}

void GuessYouLikeViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    loader_.setUp({ .failure = FailureCover::line(), .toast = LoaderOptions::Toast::Always });
    loader_.load();
}

void GuessYouLikeViewController::requestData()
{
    if (VLUIUtils::isLogin())
        recoService_.listReco(1, ListRecoView::MostProducts, loader_.step(this, &GuessYouLikeViewController::listReco));
    else
        requestBestSellers();
}

void GuessYouLikeViewController::requestBestSellers()
{
    const auto didLoad = [this](const ProductBestsell &reply) { show(recommendationsIn(reply)); };
    recoService_.listProductBestsell(loader_.expect<ProductBestsell>({ this, didLoad }));
}

void GuessYouLikeViewController::listReco(const Reco &reply)
{
    // Only a reply without error and without a product list falls back. An empty list is still a
    // list and goes on, and an error is left to the loader.
    if (!reply.hasError && !reply.dictOriginalData["products"].isList())
        return requestBestSellers();
    const auto didLoad = [this](const Reco &personal) {
        UserOperateLog::addUserOperate(LogPage::GuessYouLike, LogEvent::Blank);
        show(recommendationsIn(personal));
    };
    // The reply is here already, so it is fed straight into the handler that a direct request
    // would have used.
    loader_.expect<Reco>({ this, didLoad })(reply);
}

void GuessYouLikeViewController::show(const QList<Recommendation> &products)
{
    if (products.isEmpty())
        VLEmptyView::showFromView(view(), "search_emptyResult_flag", "暂时没有推荐的商品");
    else
        fillWith(view(), make<ListRecoView>(products));
}
