/*
 * Shows a web address or a piece of HTML, tells its target where it is sent and when a load has
 * finished, and may carry a tool bar. A load that starts, finishes or fails updates the bar: its
 * buttons are set, then it slides in or out while the page gives up or takes back the height.
 */
#include "cms/components/web_view.h"

#include "cms/components/linked_views.h"
#include "core/support/links.h"
#include "kit/palette.h"
#include "shell/tab_bar_controller.h"
#include "ui/views/animation.h"

// Back, forward and reload, for a web view.
class CMSTWebToolBarView : public ui::View {
public:
    static constexpr double Height = 40;

    // Starts just under the web view's bottom edge, from where updateToolBar() moves it up.
    explicit CMSTWebToolBarView(VLWebView &web)
        : View({ 0, web.height(), web.width(), Height })
    {
        setBackground(Palette::grey(40));
        add(backBtn_).setBackgroundImage("web_goback");
        add(forwardBtn_).setBackgroundImage("web_goforward");
        add(refreshBtn_).setImage("refresh");
        backBtn_->on(ui::Tapped, { &web, &VLWebView::webGoBack });
        forwardBtn_->on(ui::Tapped, { &web, &VLWebView::webGoForward });
        refreshBtn_->on(ui::Tapped, { &web, &VLWebView::webRefresh });
    }

    void changeToolBarState(const ui::WebPage &page, bool isLoading)
    {
        backBtn_->setEnabled(page.canGoBack());
        forwardBtn_->setEnabled(page.canGoForward());
        if (isLoading)
            refreshBtn_->startAnimating();
        else
            refreshBtn_->stopAnimating();
    }

private:
    const Ref<ui::Button> backBtn_ = make<ui::Button>(QRectF(20, 10, 17, 20));
    const Ref<ui::Button> forwardBtn_ = make<ui::Button>(QRectF(60, 10, 17, 20));
    // width() is usable here because the View base is constructed before the members.
    const Ref<CMSActivityButton> refreshBtn_ = make<CMSActivityButton>(QRectF(width() - 40, 10, 20, 20));
};

CMSWebView::CMSWebView(QRectF frame, const QString &webURL, const QString &htmlString, Weak<CMSTarget> target)
    : VLWebView(frame)
    , webURL_(webURL.isEmpty() && VLFunction::isWebAddress(htmlString) ? htmlString : webURL)
    , htmlString_(htmlString)
    , target_(std::move(target))
{
    setBackground(Palette::white);
}

// Stands here, where CMSTWebToolBarView is complete; the header only declares the class that
// toolBar_ holds.
CMSWebView::~CMSWebView() = default;

void CMSWebView::addToolBar()
{
    toolBar_ = make<CMSTWebToolBarView>(*this);
    add(toolBar_).setAlpha(0);
}

void CMSWebView::display()
{
    if (webURL_.isEmpty())
        showWebforHtmlString(htmlString_);
    else
        showWebforURL(webURL_);
}

bool CMSWebView::shouldLoad(ui::WebPage &page, const QString &url, bool tapped)
{
    // The target hears only of a new address in a page that is in front; the one already shown and
    // the blank page are left out. The call has no say in the result, which comes from the base
    // class.
    if (!url.isEmpty() && url != webShowURL() && url != "about:blank" && VLUIUtils::isInFront(page))
        target_->callTargetRederect(url);
    return VLWebView::shouldLoad(page, url, tapped);
}

void CMSWebView::didStartLoad(ui::WebPage &page)
{
    VLWebView::didStartLoad(page);
    updateToolBar(page, true);
}

void CMSWebView::didFinishLoad(ui::WebPage &page)
{
    VLWebView::didFinishLoad(page);
    updateToolBar(page, false);
    target_->callTargetWebFinishLoad(page);
}

void CMSWebView::didFailLoad(ui::WebPage &page)
{
    VLWebView::didFailLoad(page);
    // Also stops the refresh button's animation, which didStartLoad() began.
    updateToolBar(page, false);
}

// The tool bar leads back to the page before.
void CMSWebView::didShowErrorPage(ui::WebPage &page)
{
    if (!toolBar_ || !page.canGoBack())
        VLWebView::didShowErrorPage(page);
}

void CMSWebView::updateToolBar(ui::WebPage &page, bool isLoading)
{
    if (!toolBar_)
        return;
    toolBar_->changeToolBarState(page, isLoading);
    const bool shows = page.canGoBack() || page.canGoForward();
    // With a height of 400, a shown bar starts at 360 and the page is 360 tall; a hidden one
    // starts at 400, below the edge, and the page fills the view.
    const double top = height() - (shows ? CMSTWebToolBarView::Height : 0);
    ui::animate(0.25, [&] {
        toolBar_->setY(top);
        toolBar_->setAlpha(shows ? 1 : 0);
        page.setHeight(top);
    });
}
