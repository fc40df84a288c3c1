/*
 * Shows one of two sets of terms from the application's own resources: rules_ picks the title and
 * the file, which is read in the background and then given to the web view.
 */
#include "features/login/registration/reg_rules_web_vc.h"

#include "base/files.h"
#include "kit/view_parts.h"
#include "net/cookies.h"
#include "ui/controls/button.h"
#include "ui/screens/navigation_controller.h"

VLRegRulesWebVC::VLRegRulesWebVC(Rules rules)
    : rules_(rules)
{
    setTitle(rules == Rules::Trade ? "Velora网交易条款" : "Velora网社区条款");
}

void VLRegRulesWebVC::viewDidLoad()
{
    navigationItem().setLeft({ ui::barButton("返回", { this, [this] { dismiss(); } }) });
    view().setBackground(Palette::page);
    fillWith(view(), webView_);
    webView_->setDelegate(this);
    net::Cookies::clear();

    const char *const name = rules_ == Rules::Trade ? "agreement_1.html" : "agreement_2.html";
    // A plain pointer may be captured, because string literals outlive this method.
    inBackground([name] { return QString::fromUtf8(Files::read(Files::resource(name))); },
        { this, [this](const QString &html) { webView_->loadHtml(html); } });
}
