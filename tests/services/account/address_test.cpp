/*
 * Checks the requests of the address book and the region table that is kept on disk and brought up
 * to date through get_time. The wire test compares what is sent, while the service tests let the
 * sample shop answer. The table tests first write their own file, then call checkUpdate() and wait
 * until the file carries its update time; only then are names compared.
 */
#include "base/files.h"
#include "core/support/file_manager.h"
#include "sampleshop/state/world.h"
#include "services/account/address_manager.h"
#include "services/wire_test.h"

static QString tablePath()
{
    return VLFileManager::getPathForFileName("AddressInfo.json");
}

// Keeps the order of the table, so comparing the text checks the order of the regions as well as
// their names.
static QString namesIn(const VLAddressManager &table, const QString &parentId)
{
    QStringList names;
    for (const VLAddressItem &item : table.filterAddressItemByParentId(parentId))
        names.append(item.addressName);
    return names.join(' ');
}

// The update ends some time after checkUpdate() has returned. The key works as a sign only because
// the tests first write a file without it.
static bool comesToBeUpdated()
{
    return eventually([] { return Files::read(tablePath()).contains("LAST_UPDATE_TIME"); });
}

TEST_F(WireTest, addressRequests)
{
    VLAddressService book;
    // The last field is empty but not null, so it is sent as a bare tel=. The form that sets only
    // mobile leaves its other fields null, and these are not sent.
    const AddressForm full { "1", "2", "3", "A&B #5", "Lin", "200", "138", "" };
    const QString fullQuery = "&province_id=1&city_id=2&region_id=3&address_detail=A%26B%20%235&receiver_name=Lin"
                              "&postcode=200&mobile=138&tel=";
    // clang-format off
    expectSent({
        { [&] { book.getAddress({}); }, "get_address" },
        { [&] { book.addAddress(full, {}); }, "add_address" + fullQuery },
        { [&] { book.addAddress({ .mobile = "138" }, {}); }, "add_address&mobile=138" },
        { [&] { book.modifyAddressByAddressId("9", full, {}); }, "modify_address&address_id=9" + fullQuery },
        { [&] { book.deleteAddressByAddressId("9", {}); }, "delete_address&address_id=9" },
        { [&] { book.defaultAddressByAddressId("9", {}); }, "default_address&address_id=9" },
        { [&] { book.saveAddress("9", "6666", "0", {}); }, "save_address&address_id=9&shop_id=6666&order_items_type=0" },
        { [&] { book.getProvince({}); }, "get_province" },
        { [&] { book.getCity("1", {}); }, "get_city&parent_id=1" },
        { [&] { book.getTown("2", {}); }, "get_town&parent_id=2" },
        { [&] { book.updateAddress({}, {}); }, "get_time&address_check=20111201" },
        { [&] { book.updateAddress("1400", {}); }, "get_time&address_check=1400" },
    });
    // clang-format on
}

TEST_F(ServiceTest, anAddressComesBackAsItWasTyped)
{
    logIn("new");
    VLAddressService book;
    // The address holds characters with a meaning in a query (&, #, +, =, ?) and would come back
    // cut or changed if it were encoded wrongly.
    const AddressForm form { "310000", "310100", "310102", "A&B 大厦 #5 1+1=2?", "林", "", "13812345678", "" };
    const auto reply = await<VLAddress>([&](auto done) { book.addAddress(form, done); });
    ASSERT_EQ(reply.custSettings.size(), 1);
    EXPECT_EQ(reply.custSettings[0]->ship_address, form.address_detail);
    EXPECT_EQ(reply.custSettings[0]->town_name, "徐汇区");
    // The empty phone number typed above comes back as null.
    EXPECT_TRUE(reply.custSettings[0]->ship_tel.isNull());
}

TEST_F(ServiceTest, regionTableAgreesWithTheShopAfterItsUpdate)
{
    // Not valid JSON, so the table has to get past a damaged file before it can update.
    Files::write(tablePath(), "[broken");
    VLAddressManager &table = VLAddressManager::sharedManger();
    table.checkUpdate();
    ASSERT_TRUE(comesToBeUpdated());

    sampleshop::Regions regions;
    QList<sampleshop::Id> parents { sampleshop::Region::Country };
    // Walks the shop's regions from the country down, adding the children of a region as further
    // parents. The lowest regions have no children, so both sides give an empty text and the walk
    // ends.
    while (!parents.isEmpty()) {
        const sampleshop::Id parent = parents.takeLast();
        QStringList names;
        for (const sampleshop::Region &region : regions.in(parent)) {
            // The star marks a region with both cash on delivery and door delivery; one of the two
            // is not enough.
            names.append((region.hasCashOnDelivery && region.hasDoorDelivery ? "*" : "") + region.name);
            parents.append(region.id);
        }
        ASSERT_EQ(namesIn(table, QString::number(parent)), names.join(' ')) << "Run tools/make-region-tables.";
    }
    // The bundled tree is a second form of the same regions, so its number of provinces must
    // match. The path leads to the first region of the first city of the first province.
    const Value tree = Files::readValue(Files::resource("AddressInfoNew.plist"));
    EXPECT_EQ(tree.count(), table.getAllProvinceAddressItem().size());
    EXPECT_EQ(tree.at("0.array.0.array.0.name").text(), "*东城区");
}

TEST_F(ServiceTest, regionChangesApplyInOrderAndOutliveTheLaunch)
{
    Files::write(tablePath(), R"({"ADDRESS": [{"id": "1", "name": "甲", "parent_id": "9000"},
        {"id": "2", "name": "乙", "parent_id": "9000"}, {"id": "3", "name": "丙", "parent_id": "9000"}]})");
    // Region 2 goes, and deleting the unknown 77 does no harm. The entry for 3 has no parent and
    // is passed over, as is the text. Region 4 is added and then replaced by its later entry,
    // which loses the star because is_to_door is 0. Region 1 gains a star, so the result is "*甲 丙
    // 丁".
    shop.on("get_time").body(R"({"timestamp": 1400000000, "address_result": [
        {"id": 2, "action": "del"}, {"id": 77, "action": "del"}, {"id": 3, "name": "缺"}, "junk",
        {"id": 4, "name": "旧", "parent_id": 9000, "is_cod": 1, "is_to_door": 1, "action": "add"},
        {"id": 4, "name": "丁", "parent_id": 9000, "is_cod": 1, "is_to_door": 0},
        {"id": 1, "name": "甲", "parent_id": 9000, "is_cod": 1, "is_to_door": 1}]})");
    VLAddressManager::sharedManger().checkUpdate();
    ASSERT_TRUE(comesToBeUpdated());

    // A new manager stands for the next launch: it can know the changes only from the file.
    const auto nextLaunch = make<VLAddressManager>();
    EXPECT_EQ(namesIn(*nextLaunch, "9000"), "*甲 丙 丁");
    EXPECT_FALSE(nextLaunch->getAddressItemById("2"));
    nextLaunch->checkUpdate();
    // The first of the two requests came from the shared manager, the second from the new one.
    ASSERT_TRUE(eventually([&] { return shop.requests("get_time").size() == 2; }));
    // The timestamp of the first reply was stored and is now sent back as the point to update
    // from.
    EXPECT_EQ(lastRequest("get_time").value("address_check"), "1400000000");
}
