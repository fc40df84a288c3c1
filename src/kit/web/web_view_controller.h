#pragma once

#include "ui/screens/view_controller.h"

// The screen for any web page: by its address or, without one, from an HTML text. It hides the tab bar.
class VLWebViewController : public ui::ViewController {
public:
    explicit VLWebViewController(const QString &htmlURL, const QString &htmlString = {}, const QString &navTitle = {});

    const QString &htmlURL() const { return htmlURL_; }

private:
    void viewDidLoad() override;

    const QString htmlURL_;
    const QString htmlString_;
    const QString navTitle_;
};
