#pragma once

#include "app/example/goods.h"
#include "ui/view_controller.h"
#include "ui/web_page.h"

// The details of some goods, as a web page whose button is a link back into the program.
class GoodsPage : public ui::ViewController, public ui::WebDelegate {
public:
    GoodsPage(const Goods &goods, Action<const Goods &> buy);

private:
    void viewDidLoad() override;
    bool shouldLoad(ui::WebPage &, const QString &url, bool tapped) override;

    const Goods goods_;
    const Action<const Goods &> buy_;
};
