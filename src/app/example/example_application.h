#pragma once

#include "ui/application.h"

// A tour of the platform layer, without a server: lists, text entry, navigation, tabs and a web page.
// It stands in for the shop until that has screens of its own. Nothing but main() knows this folder.
class ExampleApplication : public ui::Application {
public:
    ExampleApplication();

private:
    QString name() const override { return "Velora"; }
    graphics::Image icon() const override { return "Icon"; }

    void didLaunch() override;
    void didReceivePush(const Value &payload) override;
    void didReceiveLink(const QString &link, const QString &sender) override;
};
