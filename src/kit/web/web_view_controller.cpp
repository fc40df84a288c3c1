#include "kit/web/web_view_controller.h"

#include "kit/palette.h"
#include "kit/tab_bar_flag.h"
#include "kit/web/web_view.h"

VLWebViewController::VLWebViewController(const QString &htmlURL, const QString &htmlString, const QString &navTitle)
    : htmlURL_(htmlURL)
    , htmlString_(htmlString)
    , navTitle_(navTitle)
{
    setHidesTabBarWhenViewWillAppear(*this);
}

void VLWebViewController::viewDidLoad()
{
    setBarHidden(false);
    navigationItem().setTitle(navTitle_);
    view().setBackground(Palette::white);

    VLWebView &webView = view().add(make<VLWebView>(view().bounds()));
    webView.setResizing(ui::FlexibleSize);
    if (htmlURL_.isEmpty())
        webView.showWebforHtmlString(htmlString_);
    else
        webView.showWebforURL(htmlURL_);
}
