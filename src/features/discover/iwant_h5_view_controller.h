#pragma once

#include "ui/controls/button.h"
#include "ui/screens/view_controller.h"
#include "ui/web/web_page.h"

// The customers' posts, as a web page of the shop. It talks back by links, and is reloaded after each new post.
class IWantH5ViewController : public ui::ViewController, public ui::WebDelegate {
public:
    IWantH5ViewController();

    // With who asks, and signed if it names an action. Unchanged if it has that already, or isn't the shop's.
    static QString decorated(const QString &address);
    static QString withShareIcon(const QString &shareLink); // The shop's, unless it has one.
    static void right(); // Begins a post for the standing topic.

private:
    void viewDidLoad() override;
    void viewWillAppear() override { setBarHidden(true, ui::Animated::Yes); }

    void loadFirstPage();
    bool shouldLoad(ui::WebPage &, const QString &url, bool) override;
    void didFinishLoad(ui::WebPage &page) override;
    void didFailLoad(ui::WebPage &page) override;
    void didShowErrorPage(ui::WebPage &) override { backButton_->setHidden(false); }

    const Ref<ui::WebPage> webView_ = make<ui::WebPage>();
    const Ref<ui::Button> backButton_ = make<ui::Button>(QRectF(15, 34, 20, 20)); // Until the page has its own.
};
