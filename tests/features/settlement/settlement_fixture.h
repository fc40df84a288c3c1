/*
 * Gives the settlement tests a customer's vocabulary on top of ShopTest. fill() logs in, sets the
 * cart and notes how many orders exist, and newOrders() returns what has been added since, so it
 * has to come after fill() or settle(). press() and choose() act and then wait until replies and
 * animations are through, while a bare tap() returns without that wait.
 */
#pragma once

#include "base/configuration.h"
#include "features/settlement/settlement_bar.h"
#include "kit/panels/slide_layer.h"
#include "sampleshop/state/world.h"
#include "shell/screens.h"
#include "support/shop_test.h"
#include "ui/tables/table_view.h"

// The native checkout is switched on.
class SettlementTest : public ShopTest {
protected:
    static constexpr sampleshop::Id Shirt = 1043; // 79.00, the shop's own.
    static constexpr sampleshop::Id Book = 1402; // 22.80, from its other warehouse.
    static constexpr sampleshop::Id Pillow = 1610; // 59.00, of the merchant 2001.
    static constexpr sampleshop::Id Nappies = 1509; // 79.00, of the partner.

    void SetUp() override
    {
        ShopTest::SetUp();
        Configuration::overlay(Value::dictionary({ { "native_checkout", true } }));
    }

    // Runs the work on the shop's own data, behind the app's back: the screen learns of it only by
    // its next load. The customer must exist, as the pointer is used unchecked.
    void change(const QString &name, const std::function<void(sampleshop::Customer &)> &work)
    {
        shop.withWorld([&](sampleshop::World &world) { work(*world.findCustomer(name)); });
    }

    void fill(const QString &name, const QList<sampleshop::CartLine> &lines)
    {
        logIn(name);
        shop.fillCart(name, lines);
        ordersBefore_ = shop.orders(name).size();
        name_ = name;
    }

    void settle(const QString &name, const QList<sampleshop::CartLine> &lines)
    {
        fill(name, lines);
        push(screens().settlement("0"));
        rest();
    }

    // Takes the tail of the list, which relies on the shop adding new orders at its end.
    QList<sampleshop::Order> newOrders() const { return shop.orders(name_).mid(ordersBefore_); }

    // A reply may close a panel, whose closing asks for the order flow.
    static void rest()
    {
        // One round isn't enough: a reply starts an animation, the end of the animation sends a
        // request, and its reply draws again. Replies come first within a round because they start
        // the animations.
        for (int round = 0; round < 3; ++round) {
            waitForReplies();
            skipAnimations();
        }
    }

    static void press(const QString &text)
    {
        tap(text);
        rest();
    }

    // The shop places the order, and only its answer is lost.
    void submitInVain()
    {
        shop.on("submit_order_flow").hangUp();
        press("提交订单");
        press("确定");
    }

    // Scrolls the row into the middle, from under the bar and the sections' headers.
    static void choose(const QString &text)
    {
        scrollTo(text);
        const ui::View &row = *ui::Customer::viewReading(text);
        // Climbs to the nearest scroll view around the row. A row at 900 in a list 600 high asks
        // for the offset 900 - 300 = 600, which nearestRest() then adjusts to where the list may
        // stop.
        for (ui::View *outer = row.superview(); outer; outer = outer->superview()) {
            if (auto *const list = dynamic_cast<ui::ScrollView *>(outer)) {
                list->setContentOffset(list->nearestRest({ 0, row.convert(QPointF(), list).y() - list->height() / 2 }));
                break;
            }
        }
        skipAnimations();
        press(text);
    }

    static void scrollToTop()
    {
        findView<ui::TableView>()->setContentOffset({});
        skipAnimations();
    }

    static bool hasPanel() { return VLSlideLayer::sharedLayer().slipPage(); }

    static void leavePanel()
    {
        tapBesidePanel();
        rest();
    }

    static void toggleTotals() { tapPicture("jies"); }

    static void typeAddress()
    {
        // The line break ends the name and brings up the region picker. Below, each line break
        // moves on to the next field: street, postcode, phone.
        typeInto("收货人姓名", "新朋友\n");
        savePicture("address-panel-picker");
        tap("确定"); // 北京, 北京市, 东城区
        type("东四北大街 1 号\n100010\n13900000002");
        savePicture("address-panel-editor");
        press("保存");
    }

    static void payInPage()
    {
        tapInPage("演示支付");
        tapInPage("立即支付");
        // A failed ASSERT leaves only this helper; the calling test goes on with its next line.
        ASSERT_TRUE(comesToRead("支付成功"));
    }

private:
    QString name_;
    qsizetype ordersBefore_ = 0;
};
