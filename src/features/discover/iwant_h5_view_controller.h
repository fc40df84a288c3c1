#pragma once

#include "kit/web/page_frame.h"
#include "ui/screens/view_controller.h"

// The customers' posts, as a web page of the shop. It talks back by links, and is reloaded after each new post and
// login.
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

    bool shouldLoad(ui::WebPage &, const QString &url, bool) override;
    std::function<void()> wishIn(const QString &url);

    QString address_; // Of the shop's page that was last asked for. Without who asks, as that may change.
    const Ref<PageFrame> webView_ = make<PageFrame>();
};
