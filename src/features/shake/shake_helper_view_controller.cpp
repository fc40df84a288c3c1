/*
 * Shows the rules of the game as HTML in a web frame. Each appearance refreshes the loader, which
 * calls requestRules. A reply fills the frame, while a failure shows a notice and then closes the
 * screen.
 */
#include "features/shake/shake_helper_view_controller.h"

#include "base/clock.h"
#include "features/shake/shake_notice.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"

VLShakeHelperViewController::VLShakeHelperViewController()
{
    setTitle("摇一摇规则说明");
    setHidesTabBarWhenViewWillAppear(*this);
}

void VLShakeHelperViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), webView_);
    webView_->page().setBackground(Palette::page);
    loader_.setUp(LoaderOptions::unseen({ this, &VLShakeHelperViewController::rulesDidFail }));
}

void VLShakeHelperViewController::requestRules()
{
    cmsService_.listCmsInfo(CmsPage::ShakeRules, loader_.expect(this, &VLShakeHelperViewController::cmsInfosDidLoad));
}

void VLShakeHelperViewController::cmsInfosDidLoad(const VLCmsInfo &page)
{
    webView_->loadHtml(page.dictOriginalData.at("ret.0.content.value.html").text());
}

void VLShakeHelperViewController::rulesDidFail(const VLModel &failure)
{
    // The notice and the delay below both last one second, so the customer can read the reason
    // before the screen goes.
    showCustomNotifyInfoAlert(view(), isRefusal(failure) ? failure.getErrorMsg() : ShakeNetworkError, 1);
    after(1, { this, [this] { leave(); } });
}
