/*
 * Pins down the helpers for links, nested data, pictures, cached files, encryption and views,
 * largely by running tables of input and expected output through them. The category list, the
 * picture mode, the network reach and the configuration outlive a single call, so those tests set
 * the state first and then read its effect. The file checks also wait, because their answer comes
 * through a callback.
 */
#include "core/support/utilities.h"

#include "base/configuration.h"
#include "base/files.h"
#include "core/support/cipher.h"
#include "core/support/data.h"
#include "core/support/file_manager.h"
#include "core/support/links.h"
#include "core/support/views.h"
#include "net/reach.h"
#include "support/waiting.h"
#include "ui/views/label.h"

#include <gtest/gtest.h>

TEST(Links, parametersAreFoundByTheRuleOfTheirKind)
{
    using namespace VLFunction;
    // The finders differ in which duplicate wins: for id=1&id=2 a link with its own scheme gives
    // 2, while an http link gives 1 and ignores what follows the hash sign. A value with a second
    // equals sign is refused by getProperty but tolerated by valueForKeyOfURL, which also leaves
    // %20 encoded.
    const struct {
        QString (*find)(const QString &, const QString &);
        QString text;
        QString found;
    } cases[] = {
        { getProperty, "product://id=123&from=cms", "123" },
        { getProperty, "shop://id=1&id=2", "2" },
        { getProperty, "http://m/a?id=1&id=2#id=3", "1" },
        { getProperty, "search://key=什么?x&id=4", "4" },
        { getProperty, "search://id=a=b", {} },
        { getProperty, "id=1", {} },
        { valueForKeyOfURL, "http://m/?x&id=a=b&id=%20", "%20" },
        { valueForKeyOfURL, "http://m/?id=", "" },
        { valueForKeyOfURL, "http://m/id=1", {} },
        { valueForKeyOfRequestBody, "pid=1&id=2&id=3", "2" },
        { getQueryValueForKey, "http://m/?id=&id=%E6%9E%97%3D", "林=" },
    };
    for (const auto &[find, text, found] : cases) {
        EXPECT_EQ(find("id", text), found) << text.toStdString();
        // QString compares null and empty as equal, so this second check is what tells a missing
        // key from one with an empty value.
        EXPECT_EQ(find("id", text).isNull(), found.isNull()) << text.toStdString();
    }
}

TEST(Data, keysAreFoundAtEveryDepth)
{
    // A match is taken whole and not searched further, so the innermost 3 appears only inside its
    // object.
    const Value data = Value::fromJson(R"({"id":1,"list":[{"id":2},{"a":{"id":{"id":3}}}]})");
    EXPECT_EQ(Value::list(VLFunction::findValuesForKey("id", data)).json(), R"([1,2,{"id":3}])");
}

TEST(Data, objectIsInsertedOnlyIntoADictionary)
{
    const char *unchanged = R"({"a":[{"b":1}]})";
    // A path must end at a key of an existing dictionary. Numbers step into lists, so a.0.b
    // replaces 1 with 7, while a.0 ends at a list place, a.1.b is out of range and x.y has no
    // parent.
    const char *cases[][2] = { { "c", R"({"a":[{"b":1}],"c":7})" }, { "a.0.b", R"({"a":[{"b":7}]})" },
        { "a.0", unchanged }, { "a.1.b", unchanged }, { "x.y", unchanged }, { ".a", unchanged } };
    for (const auto &[path, result] : cases)
        EXPECT_EQ(VLFunction::insertAnObjet(7, Value::fromJson(unchanged), path).json(), result) << path;
}

TEST(Data, bookCategoriesAreReplacedButNeverEmptied)
{
    // An empty list leaves the former categories in force; the next, filled one replaces them
    // entirely.
    VLFunction::refreshBookCategoryList({});
    EXPECT_TRUE(VLFunction::isCategoryIDBook("01.03"));
    EXPECT_FALSE(VLFunction::isCategoryIDBook("01.03.00"));
    VLFunction::refreshBookCategoryList({ "09" });
    EXPECT_FALSE(VLFunction::isCategoryIDBook("01.03"));
}

TEST(Utilities, picturesAreSmallOnlyInThatModeOnAMobileNetwork)
{
    const struct {
        bool isOn;
        net::Reach reach;
        QString letter;
    } cases[]
        = { { true, net::Reach::Mobile, "s" }, { true, net::Reach::Wifi, "b" }, { false, net::Reach::Mobile, "b" } };
    for (const auto &[isOn, reach, letter] : cases) {
        Utilities::openSmallImageModelue(isOn);
        net::overrideReach(reach);
        EXPECT_EQ(Utilities::chooseImageSize(), letter);
        // The directory a_m.x has the same shape as a size suffix and must stay as it is; the
        // letter before the extension changes.
        EXPECT_EQ(Utilities::replaceBigImageToSmall("http://i/a_m.x/7_b.jpg"), "http://i/a_m.x/7_" + letter + ".jpg");
    }
}

TEST(Utilities, promotionTypesHaveLabels)
{
    EXPECT_EQ(Utilities::promotionTextForType("28"), "换购");
    EXPECT_TRUE(Utilities::promotionTextForType("0").isNull());
}

TEST(FileManager, eachCopyIsRefreshedAfterAnUpdate)
{
    // An answer that doesn't come in time counts as false, just like a negative one.
    const auto check = [](const QString &name) {
        std::optional<bool> isCurrent;
        VLFileManager::checkAndCreateFileForName(name, Action<bool>::unowned([&](bool is) { isCurrent = is; }));
        return eventually([&] { return isCurrent.has_value(); }) && *isCurrent;
    };
    const QStringList names { "cms_map.json", "promotion_types.json" };
    for (const QString &name : names) {
        EXPECT_TRUE(check(name));
        // The altered text shows whether a check copies the file again: within the same build it
        // must not.
        Files::write(VLFileManager::getPathForFileName(name), "changed");
        EXPECT_TRUE(check(name));
        EXPECT_EQ(Files::read(VLFileManager::getPathForFileName(name)), "changed");
    }

    // Another build makes the existing copies stale. An old copy alone then doesn't satisfy the
    // check, and asking twice doesn't turn the failure into a success.
    Configuration::overlay(Value::fromJson(R"({"application":{"build":"newer"}})"));
    Files::write(VLFileManager::getPathForFileName("withdrawn"), "old");
    EXPECT_FALSE(check("withdrawn"));
    EXPECT_FALSE(check("withdrawn"));
    for (const QString &name : names) {
        EXPECT_TRUE(check(name));
        EXPECT_EQ(Files::read(VLFileManager::getPathForFileName(name)), Files::read(Files::resource(name)));
    }
}

TEST(Cipher, keyIsFilledOrCutToOneBlock)
{
    EXPECT_EQ(AES128EncryptTextWithKey("velora", "key"), "fPbCR+qyhXx+UPVsMGk3Eg==");
    EXPECT_EQ(AES128EncryptTextWithKey("velora", "0123456789abcdef and more"), "rw/dTaqb70dG/ulFI7+HKQ==");
    // Padding is added even to input that fills its blocks, so 0 bytes become 16 and 16 become 32.
    EXPECT_EQ(AES128EncryptWithKey({}, "key").size(), 16);
    EXPECT_EQ(AES128EncryptWithKey(QByteArray(16, 'a'), "key").size(), 32);
}

TEST(Views, hexTextsBecomeColors)
{
    // Three digits are doubled, six are opaque and eight end with alpha. Shorter text is read as
    // the low end of eight digits, so 1234 means blue 0x12 and alpha 0x34.
    const struct {
        QString text;
        QColor color;
    } cases[] = { { "#f80", { 255, 136, 0 } }, { "FF8800", { 255, 136, 0 } }, { "#ff000080", { 255, 0, 0, 128 } },
        { "1234", { 0, 0, 0x12, 0x34 } }, { "red?", { 0, 0, 0, 0 } } };
    for (const auto &[text, color] : cases)
        EXPECT_EQ(VLFunction::colorFromHexString(text).rgba(), color.rgba()) << text.toStdString();
}

TEST(Views, linesAreCounted)
{
    EXPECT_EQ(VLFunction::getLinesForString({}, 10, 100), 0);
    EXPECT_EQ(VLFunction::getLinesForString("", 10, 100), 1);
    // Ten characters of size 10 fit into 105, so 25 of them need lines of 10, 10 and 5.
    EXPECT_EQ(VLFunction::getLinesForString(QString(25, u'林'), 10, 105), 3);
    EXPECT_EQ(VLFunction::getLinesForString(QString(4, u'林'), 10, 25), 2); // Narrower than the sample line.
}

TEST(Views, searchStopsAtWhatItFinds)
{
    // The search passes through the plain view but doesn't descend into a label it has found, so
    // the inner label is left out.
    const auto root = make<ui::View>();
    auto &outer = root->add(make<ui::View>()).add(make<ui::Label>());
    outer.add(make<ui::Label>());
    const auto found = VLFunction::findAllSpecifyViewByClass<ui::Label>(*root);
    ASSERT_EQ(found.size(), 1);
    EXPECT_EQ(found.first().get(), &outer);
}
