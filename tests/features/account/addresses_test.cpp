/*
 * Tests the address book, its current and its older editor, the change of an order's receiver and
 * the local table of regions. The screen tests log in, act by taps and typing, and compare the
 * screen with the shop's own record or with the last request. Held replies keep a request under
 * way while the test taps again or covers the screen. The region table asks the server for changes
 * since a stored date, applies them and saves the outcome for the next table.
 */
#include "base/clock.h"
#include "base/files.h"
#include "base/user_defaults.h"
#include "features/account/address/add_address_view_controller.h"
#include "features/account/address/address_list_table_view_cell.h"
#include "features/account/address/address_list_view_controller.h"
#include "features/account/address/location_address.h"
#include "kit/panels/slide_layer.h"
#include "sampleshop/state/account/customer.h"
#include "shell/screens.h"
#include "support/shop_test.h"
#include "swiping.h"

namespace {

// The contact line of lin's first address, by which the tests find its row.
constexpr auto FirstRow = "林小满 13812345678";

class AddressTest : public ShopTest {
protected:
    void openBookOf(const QString &name)
    {
        logIn(name);
        open("address://");
        // The book has to be loaded before a test looks for its rows or for their absence.
        waitForReplies();
    }

    static void expectRefusal(const QString &text)
    {
        tap("保存");
        EXPECT_TRUE(comesToRead(text));
    }
};

}

TEST_F(AddressTest, aFirstAddressIsCheckedFieldByFieldAndSavedOnce)
{
    // This customer starts with an empty book, so the single address found at the end is the one
    // saved here.
    openBookOf("new");
    EXPECT_TRUE(reads("您暂无收货地址"));
    savePicture("addresses-empty");
    tap("新增收货地址");

    expectRefusal("您还未填写收货人姓名");
    typeInto("收货人姓名", "周舟");
    expectRefusal("您还未填写所在地区");
    // Return leads from the name to the region picker, and later from one field to the next, which
    // is why the following texts name no field.
    type("\n");
    savePicture("region-picker");
    ui::Customer::pressKey(Qt::Key_Return);
    EXPECT_TRUE(comesToRead("北京,北京市,东城区"));
    expectRefusal("您还未填写详细地址");
    type("东四 1 号\n");
    expectRefusal("您还未填写邮政编码");
    // The letter is dropped on input, which leaves the six digits 100010.
    type("10a0010\n");
    expectRefusal("手机和固话，请选择其中一项填写");
    type("123");
    expectRefusal("新增地址失败:手机号码格式不正确");
    // Three backspaces remove 123 and the fourth meets an empty field. Return goes on to the
    // landline, where brackets and dashes are kept and the x is dropped.
    type("\b\b\b\n(010)x6401-22");

    // While the answer is held back, the second tap on the button must not save another address.
    auto late = shop.on("add_address").hold();
    tap("保存");
    tap("保存");
    late.release();
    EXPECT_TRUE(comesToRead("周舟 (010)6401-22"));
    EXPECT_FALSE(reads("您暂无收货地址"));
    const auto book = shop.customer("new").addresses;
    ASSERT_EQ(book.size(), 1);
    EXPECT_EQ(book[0].postcode, "100010");
    EXPECT_EQ(book[0].town, 110101);
}

TEST_F(AddressTest, addressesAreChangedAndDeleted)
{
    // Fails the first loading only, so that a tap on the failure screen brings the book.
    shop.on("get_address").error(7, "系统繁忙");
    openBookOf("lin");
    EXPECT_TRUE(reads("系统繁忙"));
    savePicture("addresses-failed");
    skipTime(3);
    tap("抱歉,载入失败\n请点击屏幕刷新");
    // Mobile and landline are joined by one backslash, doubled here because of the C++ literal.
    EXPECT_TRUE(comesToRead("林建国 13987654321\\0571-88112233"));
    savePicture("addresses");

    tap(FirstRow);
    // The cursor stands at the end of the name, so this removes its last character.
    type("\b");
    savePicture("address-edit");
    tap("保存");
    EXPECT_TRUE(comesToRead("林小 13812345678"));
    // Only the name was edited; the saved address must keep the code of its district.
    EXPECT_EQ(shop.customer("lin").addresses[0].town, 310102);

    swipeAt(ui::Customer::middleOf(*ui::Customer::viewReading("陈静 13511112222")).y());
    savePicture("addresses-swiped");
    tap("删除");
    EXPECT_TRUE(ceasesToRead("陈静 13511112222"));
    EXPECT_EQ(shop.customer("lin").addresses.size(), 2);
}

TEST_F(AddressTest, severalDeletionsMayBeUnderWayAtOnce)
{
    openBookOf("lin");
    // The hold catches one request. The second deletion gets past it, so the number of hits stays
    // at 1 in both rounds.
    auto first = shop.on("delete_address").hold();
    for (const char *row : { FirstRow, "陈静 13511112222" }) {
        swipeAt(ui::Customer::middleOf(*ui::Customer::viewReading(row)).y());
        tap("删除");
        ASSERT_TRUE(eventually([&] { return first.hits() == 1; }));
    }
    // The later deletion finishes first and must not wait for the earlier one, whose row goes once
    // its answer is released.
    EXPECT_TRUE(ceasesToRead("陈静 13511112222"));
    first.release();
    EXPECT_TRUE(ceasesToRead(FirstRow));
    EXPECT_EQ(shop.customer("lin").addresses.size(), 1);
}

TEST_F(AddressTest, anEditorThatIsCoveredWhileItSavesStillGoes)
{
    openBookOf("lin");
    tap(FirstRow);
    auto late = shop.on("modify_address").hold();
    tap("保存");
    // Another page now lies over the editor. The answer has to remove the editor from beneath it,
    // so that going back leads to the book.
    open("about://");
    late.release();
    waitForReplies();
    goBack();
    EXPECT_TRUE(comesToRead("我的地址簿"));
}

TEST_F(AddressTest, oneThatArrivesWithoutAnAnswerIsNotOfferedAgain)
{
    openBookOf("new");
    tap("新增收货地址");
    typeInto("收货人姓名", "周舟\n");
    // Accepts the region at which the picker opens.
    ui::Customer::pressKey(Qt::Key_Return);
    type("东四 1 号\n100010\n13900000002");
    // The shop stores the address but its answer is lost, so the editor cannot know the outcome
    // and says so.
    shop.on("add_address").hangUp();
    tap("保存");
    ASSERT_TRUE(comesToReadPart("地址可能已经保存"));
    tap("确定");
    goBack();
    ASSERT_TRUE(comesToRead("周舟 13900000002"));
    tap("新增收货地址");
    // The address did arrive, so a new editor must start empty; offering the same input again
    // would invite a duplicate.
    EXPECT_FALSE(reads("周舟"));
}

TEST_F(AddressTest, aSixthAddressIsRefused)
{
    // Five entries already reach the limit, so the button gives a message and no editor opens.
    shop.on("get_address")
        .set("/cust_settings", R"([{"addr_id":1},{"addr_id":2},{"addr_id":3},{"addr_id":4},{"addr_id":5}])");
    openBookOf("lin");
    tap("新增收货地址");
    EXPECT_TRUE(comesToRead("最多添加5条地址"));
    EXPECT_FALSE(reads("保存"));
}

TEST_F(AddressTest, givingUpTheLoginClosesTheBook)
{
    logIn("lin");
    shop.expireSessions();
    open("address://");
    tap("取消");
    EXPECT_TRUE(ceasesToRead("我的地址簿"));
    waitForReplies();
    // After the remaining replies no second login form may appear for the book that was closed.
    EXPECT_FALSE(reads("取消"));
}

TEST_F(AddressTest, anOrdersReceiverChangesWithoutItsAddress)
{
    logIn("lin");
    int reloads = 0;
    // A fixed answer, so this test judges the request and not what the shop makes of it.
    shop.on("update_invoice_receiver").body(R"({"errorCode":0})");
    // The mobile number is one digit short, so the 8 typed later completes it. The callback counts
    // reloads in a local variable that outlives the page.
    push(screens().receiverChange({ .order_id = "42", .name = "林", .phone = "1381234567", .telephone = "010-6401" },
        Action<>::unowned([&] { ++reloads; })));
    type("小满\n8");
    savePicture("receiver-edit");
    tap("保存");
    EXPECT_TRUE(ceasesToRead("修改收货人信息"));
    EXPECT_EQ(reloads, 1);
    const auto request = lastRequest("update_invoice_receiver");
    EXPECT_EQ(request.value("receiver_name"), "林小满");
    EXPECT_EQ(request.value("receiver_mobile_tel"), "13812345678");
    // The landline was not touched but is sent along with the changed fields.
    EXPECT_EQ(request.value("receiver_tel"), "010-6401");
}

TEST_F(AddressTest, anOnlyAddressGoesToThePendingOrderIfThatCanBeDeliveredThere)
{
    logIn("lin");
    // With a single address nothing has to be tapped: the list submits it for the order by itself.
    shop.on("get_address").set("/cust_settings", R"([{"addr_id":501}])").always();
    // The step in the shop's answer decides. With 0 the message appears and the panel stays open
    // for another choice; with 2 the panel closes.
    const auto chooseWhereStepIs = [&](const QByteArray &step) {
        shop.on("save_address").body(R"({"errorCode":0,"order_list":[{"cur_edit_step":)" + step + "}]}");
        const AddressListViewController::PendingOrder order { .shop_id = "1", .addAddressAndCheckOut = true };
        VLSlideLayer::sharedLayer().callSlideLayerWithViewCtrlor(
            make<AddressListViewController>(order), SlideEdge::Right);
        skipAnimations();
        waitForReplies();
    };

    chooseWhereStepIs("0");
    EXPECT_TRUE(comesToRead("不支持此地址，请重新选择"));
    EXPECT_TRUE(VLSlideLayer::sharedLayer().slipPage());
    // The panel from the first round is still open and has to go before the second one is shown.
    VLSlideLayer::sharedLayer().closeSlideLayer();
    skipAnimations();

    chooseWhereStepIs("2");
    EXPECT_TRUE(eventually([&] { return !VLSlideLayer::sharedLayer().slipPage(); }));
    EXPECT_EQ(lastRequest("save_address").value("address_id"), "501");
}

TEST_F(AddressTest, theOlderEditorChecksAndSavesOnce)
{
    logIn("new");
    show("older-address-editor");
    type("新朋友");
    tap("保存");
    EXPECT_TRUE(reads("您还未填写所在地区"));
    skipTime(4);
    tap("城市、地区");
    savePicture("older-address-picker");
    tap("完成");
    EXPECT_TRUE(reads("北京,北京市,东城区"));
    // The landline is left unfinished as 010-1, so that the picture can be taken before its last
    // return sends the form.
    typeInto("街道地址", "东四北大街 1 号\n100010\n13900000002\n010-1");
    savePicture("older-address-editor");

    auto adding = shop.on("add_address").hold();
    type("2345678\n");
    // The return in the last field has already sent the address; the tap that follows must not
    // send it again.
    ASSERT_TRUE(eventually([&] { return adding.hits() == 1; }));
    tap("保存");
    adding.release();
    EXPECT_TRUE(ceasesToRead("新增收货地址"));
    EXPECT_EQ(sent("add_address").size(), 1);
    EXPECT_EQ(lastRequest("add_address").value("region_id"), "110101");
}

TEST_F(AddressTest, theOlderEditorSendsNoDistrictForACityThatHasNone)
{
    // The change removes one city and adds another without districts under the same province, so
    // the picker offers the new city there.
    shop.on("get_time").body(R"({"version":"1.0.0","address_result":[
        {"id":110100,"parent_id":110000,"action":"del"},
        {"id":7,"parent_id":110000,"name":"新城","is_available":1,"action":"add"}]})");
    LocationAddress::shared().updateAddressInfo();
    // The update runs in the background, and the editor needs the new city when its picker opens.
    ASSERT_TRUE(eventually([] { return LocationAddress::shared().findItemInCitesBykeyword("7"); }));
    logIn("new");
    show("older-address-editor");
    type("新朋友\n");
    tap("完成");
    typeInto("街道地址", "一号\n100010\n13900000002");
    tap("保存");
    EXPECT_TRUE(comesToReadPart("新增地址失败"));
    shop.takeComplaints(); // All of its own cities have districts.
    EXPECT_EQ(lastRequest("add_address").value("city_id"), "7");
    // The field must be left out entirely; an empty value would not satisfy this check.
    EXPECT_FALSE(lastRequest("add_address").has("region_id"));
}

TEST_F(AddressTest, theOlderEditorTurnsItsWheelsToTheSavedRegion)
{
    logIn("lin");
    // The area text continues after the district's name, and the wheels must still find that
    // district.
    const auto editor = make<AddAddressViewController>(AddressListItem { .area = "上海,上海市,徐汇区某街道" });
    push(editor);
    tap("上海,上海市,徐汇区某街道");
    // Called directly, so that confirming the picker shows where the wheels stand.
    editor->preselectRegion();
    tap("完成");
    EXPECT_TRUE(reads("上海,上海市,徐汇区"));
}

TEST_F(AddressTest, aChoiceMakesRoomForTheControlsOfDeletion)
{
    using enum ui::TableCell::EditState;
    const auto cell = make<AddressListTableViewCell>();
    cell->setItem({ .name = "林" }, true, { cell.get(), [] {} });
    // The indices below depend on the order in which the cell adds its views.
    const auto parts = cell->content().subviews(); // The check mark, two labels, the arrow.
    // The labels start at 34 and move to 8 while the deletion control is shown. The arrow makes
    // way for the confirmation without that control, and the check mark is visible in the normal
    // state alone.
    for (const auto &[state, hasArrow, left] : { std::tuple(Control, true, 8), { ControlAndConfirmation, true, 8 },
             { Confirmation, false, 34 }, { Normal, true, 34 } }) {
        cell->willTransitionToState(state);
        EXPECT_EQ(cell->cancelDelete(), state != Control);
        EXPECT_EQ(parts[0]->isHidden(), state != Normal);
        EXPECT_EQ(parts[1]->frame().x(), left);
        EXPECT_EQ(parts[2]->width() == 180, state != Normal);
        EXPECT_EQ(parts[3]->isHidden(), !hasArrow);
    }
}

TEST(AddressTexts, whatIsMissingShowsAsNothing)
{
    // The text (null) counts as missing, so the first contact falls back to the landline. The area
    // field needs a city: province and district alone fill the place text but leave the field
    // empty. Without a region the receiver's name takes the first line of the place.
    const struct {
        QByteArray saved;
        QString contact, place, areaField;
    } cases[] = {
        { R"j({"ship_name":"林","ship_tel":"2","ship_mb":"(null)","province_name":"省","city_name":"市","ship_address":"街"})j",
            "林 2", "省,市\n街", "省,市" },
        { R"({"ship_mb":"1","province_name":"省","town_name":"区"})", "1", "省,区\n", "" },
        { R"({"ship_name":"林","ship_address":"街"})", "林", "林\n街", "" },
    };
    for (const auto &[saved, contact, place, areaField] : cases) {
        const auto item = AddressListItem::from(*recordFrom<CustSetting>(Value::fromJson(saved)));
        EXPECT_EQ(item.contactText(), contact);
        EXPECT_EQ(item.placeText(), place);
        EXPECT_EQ(item.areaFieldText(), areaField);
        EXPECT_TRUE(item.tid.isNull());
    }
}

TEST_F(ServiceTest, theLocalRegionTableKeepsTheServersChanges)
{
    const auto update = [&](const QByteArray &changes) {
        // A new table for each update, so that earlier changes can come only from what was saved.
        const auto table = make<LocationAddress>();
        // Cleared first, because the update sets it and the wait below takes that as the sign of
        // its end.
        UserDefaults::set("new_client_version", {});
        shop.on("get_time").body(R"({"version":"1.0.0","address_result":)" + changes + '}');
        table->updateAddressInfo();
        EXPECT_TRUE(eventually([] { return bool(UserDefaults::value("new_client_version")); }));
        return table;
    };
    const auto since = [&] { return lastRequest("get_time").value("address_check"); };
    const QStringList city { "*北京", "*北京市" };
    const QDateTime today = Clock::date();

    // Of these entries the first renames a district, the second deletes one and the fifth adds one
    // at the end. The names from the others must not appear: they are unavailable, carry another
    // action or none, or belong to an unknown parent.
    const auto first = update(R"([
        {"id":110101,"parent_id":110100,"name":"改名","is_available":1,"action":"add"},
        {"id":110102,"parent_id":110100,"action":"del"},
        {"id":110103,"parent_id":110100,"name":"停用","is_available":0},
        {"id":110104,"parent_id":110100,"name":"不算","is_available":1,"action":"other"},
        {"id":1,"parent_id":110100,"name":"新区","is_available":1,"is_cod":1,"is_to_door":0,"action":"add"},
        {"id":2,"parent_id":110100,"name":"不算","is_available":1},
        {"id":3,"parent_id":7,"name":"不算","is_available":1,"action":"add"}])");
    // Without a saved table the request carries the date of the one that comes with the app.
    EXPECT_EQ(since(), "20111201");
    const QStringList districts = first->namesIn(city);
    EXPECT_EQ(districts.value(0), "改名");
    // The asterisk goes with is_cod: the new district has it set to 1, while the renamed one lacks
    // it and is listed bare.
    EXPECT_EQ(districts.value(districts.size() - 1), "*新区");
    for (const char *name : { "*西城区", "停用", "不算" })
        EXPECT_FALSE(districts.contains(name)) << name;

    const auto second = update("[]");
    // The second request asks for changes since the day of the first update, and its empty answer
    // must leave the saved districts as they were.
    EXPECT_EQ(since(), today.toLocalTime().toString("yyyyMMdd"));
    EXPECT_EQ(second->namesIn(city), districts);
    EXPECT_EQ(second->codeOf(city + QStringList { "*新区" }), "1");

    Files::removeLater(Files::caches() + "/AddressInfoNew.plist");
    // The removal is queued, so it has to be finished before the next table looks for the file.
    // That table then starts from the original regions and their date again.
    Files::flush();
    EXPECT_TRUE(update("[]")->namesIn(city).contains("*西城区"));
    EXPECT_EQ(since(), "20111201");
}
