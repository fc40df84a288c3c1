#pragma once

#include "kit/web/page_frame.h"
#include "shell/current_customer.h"
#include "ui/screens/view_controller.h"

// The terms that a new customer accepts. It is presented in a navigation controller, and leads nowhere.
class VLRegRulesWebVC : public ui::ViewController, public ForAnybody, public ui::WebDelegate {
public:
    enum class Rules { Trade = 0, Community = 1 };

    explicit VLRegRulesWebVC(Rules rules);

private:
    void viewDidLoad() override;
    bool shouldLoad(ui::WebPage &, const QString &url, bool) override { return !url.startsWith("http"); }

    const Rules rules_;
    const Ref<PageFrame> webView_ = make<PageFrame>();
};
