/*
 * Works the panels that slide over the settlement: address, delivery, payment, own money, coupon,
 * packages, invoice and note. Each test opens the settlement with settle(), opens a panel by its
 * row, and checks the screen against what the shop received or now stores. Saving or leaving can
 * set off another load of the order flow, so press() and leavePanel() wait for things to settle.
 * Where a reply is held back, the steps use tap() instead, because waiting would defeat the
 * overlap under test.
 */
#include "features/settlement/settlement_fixture.h"
#include "sampleshop/json.h"
#include "ui/controls/picker.h"
#include "ui/entry/text_field.h"

TEST_F(SettlementTest, theAddressPanelEditsByTheArrowAndKeepsARefusedChoiceOpen)
{
    settle("lin", { { Shirt } });
    press("中国 上海 上海市 徐汇区\n衡山路 128 弄 6 号 302 室");
    // The edited step makes an otherwise successful reply count as a refusal of this address.
    shop.on("save_address").set("/order_list/0/cur_edit_step", "0");
    press("陈静 13511112222");
    EXPECT_TRUE(reads("不支持此地址，请重新选择"));
    EXPECT_EQ(lastRequest("save_address").value("order_sequence_id"), "1");
    ASSERT_TRUE(hasPanel());

    // A tap on the row chooses the address; the arrow in the same row opens it for editing. The
    // editor is left once without saving, to show that it can be opened again.
    tapPicture("arrow", "陈静 13511112222");
    ASSERT_TRUE(reads("修改收货人信息"));
    tapPicture("btn_back_check");
    rest();
    tapPicture("arrow", "陈静 13511112222");
    // Typing continues the name already in the field: 陈静 becomes 陈静文.
    type("文");
    auto save = shop.on("modify_address").hold();
    tap("保存");
    tapBesidePanel();
    EXPECT_TRUE(hasPanel()) << "The reload may overtake the change.";
    save.release();
    rest();
    leavePanel();
    EXPECT_TRUE(reads("收货人：陈静文"));
}

TEST_F(SettlementTest, aStepThatIsMissingAsksForAChoice)
{
    // The saved pick-up point 9 must not pass for a valid choice, so the row asks instead of
    // reading 自提.
    change("lin",
        [](auto &lin) { lin.settlement.terms[0] = { .delivery = sampleshop::Delivery::PickUp, .pickUpPoint = 9 }; });
    settle("lin", { { Shirt } });
    EXPECT_FALSE(reads("自提"));
    choose("请选择");
    tap("普通快递(支持货到付款)");
    press("保存");
    // The ship type alone is not enough. The first save sends the customer on to the delivery
    // time, and the second stores both.
    EXPECT_TRUE(reads("请选择收货时间"));
    tap("只工作日送货");
    press("保存");
    EXPECT_FALSE(reads("请选择"));
    EXPECT_EQ(shop.customer("lin").settlement.terms[0].days, sampleshop::DeliveryDays::Workdays);
}

TEST_F(SettlementTest, withNothingTickedOrListedNothingIsSaved)
{
    settle("lin", { { Shirt } });
    // The renamed payment way leaves nothing ticked in that panel, and the empty list leaves
    // nothing to tick in the other. 保存 must then send nothing.
    shop.on("list_payment_type").set("/result/0/name", "\"银行汇款\"");
    shop.on("get_shipment_options").set("/ship_types", "[]");
    for (const QString row : { "支付方式", "送货方式" }) {
        choose(row);
        press("保存");
        leavePanel();
    }

    // 快 does not offer 时间不限, which 慢 does. A time that suited the one type may not be carried over
    // silently to the other.
    shop.on("get_shipment_options").body(R"({"ship_types":[
        {"ship_type":1,"type_name":"慢","ship_date":[{"k":2,"v":"甲"},{"k":1,"v":"时间不限"}]},
        {"ship_type":2,"type_name":"快","ship_date":[{"k":3,"v":"乙"}]}]})");
    choose("送货方式");
    tap("快");
    press("保存");
    EXPECT_TRUE(reads("请选择收货时间"));
    EXPECT_TRUE(sent("save_payment").isEmpty());
    EXPECT_TRUE(sent("submit_ship_date_type").isEmpty());
    // The single load is the one from opening the settlement: a panel that has saved nothing
    // causes no reload.
    EXPECT_EQ(sent("get_order_flow").size(), 1);
}

TEST_F(SettlementTest, aPanelThatFailsCanRetryAndALostSaveReloads)
{
    settle("lin", { { Shirt } });
    // The failure applies to one request, so the tap on the message gets the real list.
    shop.on("list_payment_type").status(503);
    choose("支付方式");
    savePicture("panel-failed");
    press("加载失败，请点击屏幕重试");
    tap("货到付款");
    // The shop stores the choice and only the answer is lost. The panel stays open as if nothing
    // had been saved, and the reload on leaving brings the stored choice to the screen.
    shop.on("save_payment").hangUp();
    press("保存");
    ASSERT_TRUE(hasPanel());
    leavePanel();
    EXPECT_TRUE(reads("货到付款"));
}

TEST_F(SettlementTest, aLapsedLoginClosesThePanelAndIsAskedForByTheSettlement)
{
    const QString address = "中国 上海 上海市 徐汇区\n衡山路 128 弄 6 号 302 室";
    const struct {
        QString row, choice; // Without a choice, the login has lapsed before the panel opens.
    } cases[] = { { address, {} }, { address, "陈静 13511112222" }, { "分合包裹", {} }, { "支付方式", "保存" } };
    settle("lin", { { Shirt }, { Book } });
    for (const auto &[row, choice] : cases) {
        if (!choice.isEmpty())
            choose(row);
        shop.expireSessions();
        // Without a choice the panel's own first request meets the lapsed session; with one, the
        // save does. Both must close the panel and leave the login to the settlement.
        choice.isEmpty() ? choose(row) : press(choice);
        ASSERT_FALSE(hasPanel()) << (row + choice).toStdString();
        skipTime(3);
        // The seven bullets match the length of lin's password, and the line break alone sends the
        // filled form.
        reads("•••••••") ? typeInto("•••••••", "\n") : typeLogin("lin", "velora1"); // The form remembers.
        ASSERT_TRUE(comesToRead("提交订单"));
        rest();
    }
}

TEST_F(SettlementTest, aPointInAnUnknownTownIsListedAndGoesWithAnyLaterSave)
{
    settle("lin", { { Shirt } });
    // Point 7 lies in a town the app can name and point 8 in one it can't, so the second has to
    // turn up under 其他 and not vanish.
    shop.on("get_shipment_options")
        .set("/ship_types/1/pick_up", R"([{"id":7,"town_id":310102,"name":"甲","address":"一号"},
                                          {"id":8,"town_id":1,"name":"乙","address":"二号"}])");
    choose("送货方式");
    tap("自提(支持货到付款)");
    tap("甲地址:\n一号");
    tap("徐汇区");
    savePicture("pick-up-towns");
    // Row 1 of the picker's only wheel used here is 其他, after 徐汇区.
    findView<ui::Picker>()->selectRow(0, 1);
    tap("完成");
    EXPECT_TRUE(reads("其他"));
    tap("乙地址:\n二号");
    tap("保存");
    tap("普通快递(支持货到付款)");
    press("保存");
    const auto request = lastRequest("submit_ship_date_type");
    // Read the joined string as ship type 1, town 1 and point 8: the courier was chosen last, yet
    // the point picked before still goes along.
    EXPECT_EQ(request.value("ship_type") + request.value("town_id") + request.value("pick_up_id"), "118");
}

TEST_F(SettlementTest, anAmountIsDigitsWithOnePointAndIsSentOnce)
{
    settle("lin", { { Shirt } });
    choose("礼品卡");
    tap("使用余额");
    // A point alone is not an amount.
    typeInto("请输入", ".");
    press("使用");
    EXPECT_TRUE(reads("请输入使用金额"));
    // The first key removes the point left from above. The minus, the second point, the slash and
    // a third decimal are all turned away, which leaves 12.34.
    for (const QString key : { "\b", "-", "1", "2", ".", ".", "3", "/", "4", "5" })
        type(key);
    savePicture("card-panel");

    // While the request is open, neither a second tap nor a tap beside the panel may have an
    // effect.
    auto use = shop.on("use_cash_money").hold();
    tap("使用");
    tap("使用");
    tapBesidePanel();
    EXPECT_TRUE(hasPanel());
    use.release();
    rest();
    ASSERT_EQ(sent("use_cash_money").size(), 1);
    EXPECT_EQ(lastRequest("use_cash_money").value("money"), "12.34");
    // 79.00 less 12.34.
    EXPECT_TRUE(reads("￥66.66"));
}

TEST_F(SettlementTest, whatTheServerHasAcceptedShowsHoweverThePanelCloses)
{
    settle("lin", { { Shirt } });
    choose("礼品卡");
    tap("您有160.00元可用");
    typeInto("请输入", "30");
    tap("使用余额");
    // The gift card's 30 is accepted and the 999 from the balance refused, in one press. Leaving
    // the panel must still show 79.00 - 30.00 = 49.00.
    typeInto("请输入", "999");
    press("使用");
    EXPECT_TRUE(reads("账户余额不足"));
    leavePanel();
    EXPECT_TRUE(reads("￥49.00"));

    choose("礼品卡");
    // 160.00 less the 30.00 in use. Pressing the line takes the gift card off at once, without 使用,
    // and the old sum may not survive the closing.
    press("您有130.00元可用");
    leavePanel();
    EXPECT_FALSE(reads("￥49.00"));
}

TEST_F(SettlementTest, couponAndGiftCardReplaceEachOtherAfterAWarning)
{
    change("lin", [](auto &lin) { lin.settlement.terms[0].giftMoney = 30'00; });
    settle("lin", { { Shirt } });
    press("1张可用");
    press("全场满 49 减 5");
    press("取消");
    // Turning down the warning must send nothing, so the gift money stays in use.
    EXPECT_TRUE(sent("use_coupon").isEmpty());
    press("全场满 49 减 5");
    press("确定");
    // 79.00 less 5.00: the 30.00 of gift money no longer counts.
    EXPECT_TRUE(reads("￥74.00"));

    choose("礼品卡");
    tap("您有160.00元可用");
    typeInto("请输入", "79");
    press("使用");
    EXPECT_TRUE(reads("使用礼品卡后礼券将失效\n是否使用礼品卡？"));
    shop.on("use_vlmoney").error(7, "礼品卡正在处理");
    // The refusal arrives while the question is still closing, and its message must be shown
    // nevertheless.
    withInstantReplies([] { tap("确定"); });
    EXPECT_TRUE(comesToRead("礼品卡正在处理"));
    press("使用");
    press("确定");
    // The 79 from the gift card covers the whole price, so no coupon is left in the sum. An order
    // paid this way can't have an invoice.
    EXPECT_TRUE(reads("￥0.00"));
    choose("开具发票");
    EXPECT_TRUE(reads("礼品卡和礼券支付的金额不能开具发票"));
}

TEST_F(SettlementTest, aCouponCanBeTakenOff)
{
    change("lin", [](auto &lin) { lin.settlement.coupon = "q05e8n3t"; });
    settle("lin", { { Shirt } });
    press("礼券q05e8n3t");
    press("不使用礼券");
    EXPECT_TRUE(reads("1张可用"));
    EXPECT_FALSE(reads("￥74.00"));
}

TEST_F(SettlementTest, packagesAreThoseOfTheOrderBeingChosenFor)
{
    // Shirt and book come from two warehouses of the shop itself and can be split; the pillow is
    // an order of its own.
    settle("lin", { { Shirt }, { Book }, { Pillow } });
    choose("分合包裹");
    // The fee is set before the swap, while index 0 is still the order being split. After the swap
    // the panel has to find that order by its identity and not by its place.
    shop.on("submit_package_type").edit([](sampleshop::Json &reply) {
        reply["order_list"][0]["package_list"][1]["package_shipping_fee"] = "5.90";
        std::swap(reply["order_list"][0], reply["order_list"][1]);
    });
    press("分包裹寄送");
    for (const QString text : { "运费：¥ 5.00", "包裹2：", "运费: ¥ 0", "运费: ¥ 5" })
        EXPECT_TRUE(reads(text)) << text.toStdString();
    savePicture("package-panel");
    leavePanel();
    // Goods for 79.00 + 22.80 + 59.00 = 160.80, with 8.00 for the merchant's courier and 5.00 for
    // splitting.
    EXPECT_TRUE(reads("￥173.80"));

    press("提交订单");
    EXPECT_TRUE(reads("包裹2 "));
    savePicture("submitted-split");
    tap("合并付款");
    payInPage();
    const QList<sampleshop::Package> packages = newOrders().value(0).packages;
    ASSERT_EQ(packages.size(), 3);
    for (const sampleshop::Package &package : packages)
        EXPECT_EQ(package.state, sampleshop::OrderState::InPreparation);
}

TEST_F(SettlementTest, invoicesAreChosenDeletedAndCancelled)
{
    change("lin", [](auto &lin) { lin.invoices = { { 1, "甲公司", "明细" }, { 2, "乙公司", "明细" } }; });
    settle("lin", { { Pillow } });
    choose("开具发票");
    tap("乙公司");
    // A content is the last choice needed: the tap saves title and content together and closes the
    // panel.
    press("图书");
    EXPECT_EQ(lastRequest("submit_invoice").value("order_sequence_id"), "2001");
    EXPECT_TRUE(reads("乙公司") && reads("图书") && !hasPanel());

    choose("开具发票");
    EXPECT_TRUE(reads("服装"));
    savePicture("invoice-panel");
    tap("编辑");
    savePicture("invoice-panel-editing");
    // Only the height comes from the row; the 72 from the left is fixed and has to follow if the
    // editing layout moves.
    tapAt({ 72, ui::Customer::middleOf(*ui::Customer::viewReading("乙公司")).y() }); // Its minus.
    press("删除");
    EXPECT_EQ(shop.customer("lin").invoices.value(0).title, "甲公司");
    EXPECT_TRUE(reads("编辑"));
    EXPECT_FALSE(reads("服装")) << "Another title has opened.";

    press("不开发票");
    EXPECT_FALSE(hasPanel() || reads("乙公司"));

    // An empty invoice list means that this seller issues none, so the panel gives way to an
    // alert.
    shop.on("list_invoice_type").set("/invoices", "[]");
    choose("开具发票");
    EXPECT_TRUE(reads("您好，此商家暂不支持开具发票！"));
    press("确定");
    EXPECT_FALSE(hasPanel());
}

TEST_F(SettlementTest, aNewTitleNeedsANameAndAContent)
{
    settle("lin", { { Shirt } });
    choose("开具发票");
    press("新增发票");
    // The first title is refused for its name although it isn't empty; the second passes that
    // check and fails for want of a content.
    for (const auto &[typed, warning] :
        { std::pair("个人", "请输入正确的发票抬头"), { "甲", "请选择正确的发票内容" } }) {
        tap(*findView<ui::TextField>());
        type(typed);
        press("保存");
        EXPECT_TRUE(reads(warning));
        skipTime(4);
    }
    EXPECT_TRUE(sent("submit_invoice").isEmpty());
}

TEST_F(SettlementTest, aLongNoteIsCutBetweenCharactersAndOutlivesARefusal)
{
    settle("lin", { { Pillow } });
    choose("商家留言");
    tap("告知商家您对商品的要求，如颜色，尺码等");
    auto *const field = findView<ui::TextField>();
    // The emoji takes two UTF-16 units, so the text is 201 long. A plain cut at 200 would keep
    // half of the pair; the field has to drop it whole, which leaves 199.
    field->setText(QString(199, 'a') + "😀");
    type("b");
    EXPECT_EQ(field->text(), QString(199, 'a'));

    // The refusal holds for one request. The second press must send the same text, so the panel
    // has to keep it.
    shop.on("submit_ship_msg").error(1, "留言失败");
    press("保存");
    EXPECT_TRUE(reads("留言失败"));
    press("保存");
    EXPECT_EQ(shop.customer("lin").settlement.terms[2001].note, QString(199, 'a'));
}
