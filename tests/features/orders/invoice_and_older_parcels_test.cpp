/*
 * Runs two flows against the test shop: changing the invoice title of an unpaid order in a panel,
 * and reading the events of older parcels. Both provoke a failure and then repeat the step,
 * relying on a reply scripted with shop.on to serve a single request.
 */
#include "sampleshop/state/account/customer.h"
#include "support/shop_test.h"

TEST_F(ShopTest, theInvoiceTitleOfAnUnpaidOrderIsChangedInItsPanel)
{
    logIn("lin");
    open("order://id=8021457736");
    waitForReplies();
    scrollTo("抬头  个人");
    tap("抬头  个人");
    tap("个人");
    // Two backspaces empty the field that held 个人, so saving is refused before anything is sent.
    type("\b\b");
    tap("保存");
    EXPECT_TRUE(reads("请输入发票抬头"));
    EXPECT_TRUE(sent("update_invoice_receiver").isEmpty());

    skipTime(3);
    typeInto("请输入发票抬头", "A&B 公司");
    savePicture("invoice-change");
    shop.on("update_invoice_receiver").error(1, "暂时不能修改");
    tap("保存");
    EXPECT_TRUE(comesToRead("暂时不能修改"));
    tap("保存");
    scrollTo("抬头  A&B 公司");
    EXPECT_TRUE(reads("内容  服装"));

    waitForReplies();
    // Closing the panel has to load the order exactly once more, so earlier loads must have ended
    // before they are counted.
    const qsizetype loads = sent("get_order").size();
    tap("抬头  A&B 公司");
    tapBesidePanel();
    EXPECT_TRUE(eventually([&] { return shop.requests("get_order").size() == loads + 1; }));
}

TEST_F(ShopTest, theOlderParcelScreensRetryAndShowTheNewestEventFirst)
{
    logIn("lin");
    shop.on("list_express").status(503);
    show("older-parcels");
    waitForReplies();
    tap("抱歉,载入失败\n请点击屏幕刷新");
    ASSERT_TRUE(comesToRead("物流状态"));
    skipTime(3);
    savePicture("older-parcels");

    // Events arrive oldest first and are shown in reverse. A warehouse goes before the description
    // and the bracketed null is dropped, so the second event reads 仓 乙.
    shop.on("get_express")
        .set("/express", R"([{"time":"一","desc":"甲"},{"time":"二","warehouse":"仓","desc":"乙<null>"}])");
    tap("物流状态");
    EXPECT_TRUE(comesToRead("配送公司：闪风快递"));
    EXPECT_TRUE(comesToRead("二\n仓 乙\n\n一\n甲"));
    goBack();
    tap("物流状态");
    savePicture("older-parcel");
    waitForReplies();
    goBack();

    shop.on("get_express").set("/express", "[]");
    tap("物流状态");
    EXPECT_TRUE(comesToRead("您的商品暂无物流信息，请稍后查询。"));
}
