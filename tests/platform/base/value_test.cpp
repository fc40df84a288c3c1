/*
 * Checks the value type that holds JSON data: how it converts to text, number and flag, how it is
 * looked up, copied and compared, and how it passes through JSON and property lists. Lookups that
 * lead nowhere and broken documents give an absent value, which is not the same as null. Numbers
 * too big for an integer and characters that XML can't hold are the cases where writing differs
 * from reading.
 */
#include "base/value.h"

#include <gmock/gmock.h>

#include <limits>

namespace {

constexpr qint64 Largest = std::numeric_limits<qint64>::max();

TEST(Value, readsAnythingAsTextNumberAndFlag)
{
    // A number loses its fraction as an integer and stops at Largest. A text counts by the number
    // it starts with, after blanks; as an integer just its leading digits are read, so "-3.5e1"
    // gives -3 there but -35 as a real. The flag has rules of its own: "Yes" is true though its
    // number is 0, and "+.5e" is false though its number is 0.5.
    const struct {
        QByteArray json;
        QString text;
        qint64 integer;
        double real;
        bool flag;
    } cases[] = {
        { "12.50", "12.5", 12, 12.5, true },
        { "1000000.0", "1000000", 1000000, 1e6, true },
        { "-0.25", "-0.25", 0, -0.25, true },
        { "1e300", "1e+300", Largest, 1e300, true },
        { "9007199254740993", "9007199254740993", 9007199254740993, 9007199254740992.0, true },
        { "true", "1", 1, 1, true },
        { "false", "0", 0, 0, false },
        { "null", {}, 0, 0, false },
        { "[1]", {}, 0, 0, false },
        { R"("")", "", 0, 0, false },
        { R"("99+")", "99+", 99, 99, true },
        { R"("  -3.5e1元")", "  -3.5e1元", -3, -35, true },
        { R"("+.5e")", "+.5e", 0, 0.5, false },
        { R"("7.")", "7.", 7, 7, true },
        { R"("abc")", "abc", 0, 0, false },
        { R"("inf")", "inf", 0, 0, false },
        { R"("Yes")", "Yes", 0, 0, true },
        { R"("007")", "007", 7, 7, true },
        { R"("99999999999999999999")", "99999999999999999999", Largest, 1e20, true },
    };
    for (const auto &[json, text, integer, real, flag] : cases) {
        SCOPED_TRACE(json.toStdString());
        const Value value = Value::fromJson(json);
        EXPECT_EQ(value.text(), text);
        // Qt holds a null text equal to an empty one, so this tells apart null or a list, which
        // have no text, and "".
        EXPECT_EQ(value.text().isNull(), text.isNull());
        EXPECT_EQ(value.integer(), integer);
        EXPECT_EQ(value.real(), real);
        EXPECT_EQ(value.flag(), flag);
    }
}

TEST(Value, whatIsMissingIsAbsent)
{
    const Value reply = Value::fromJson(R"({"ret":[{"0":{"conf":5}}],"none":null})");
    // The first 0 is an index into the list, the second a key of the dictionary found there.
    EXPECT_EQ(reply.at("ret.0.0.conf"), 5);
    // Within a path, a name that meets a list takes its first entry. The plain lookup
    // reply["ret"]["x"] below doesn't do this and is absent.
    EXPECT_EQ(reply.at("ret.x.0.conf"), 5);
    EXPECT_TRUE(reply["none"].isNull());
    // The index 4294967296 is 2 to the 32nd and would turn into 0 if it were cut to 32 bits,
    // finding an entry that wasn't asked for.
    for (const Value &value : { reply["shop"]["name"], reply[0], reply["ret"][1], reply["ret"][-1], reply["ret"]["x"],
             reply["none"][0], reply.at("ret.1.conf"), reply.at("ret.-1"), reply.at("ret.4294967296"), Value(QString()),
             Value(Ref<Object>()) })
        EXPECT_TRUE(value.isAbsent()) << value.json().toStdString();
}

TEST(Value, copiesAreIndependent)
{
    const Value records = Value::fromJson(R"([{"a":1,"b":2},{"a":3,"b":4}])");
    Value record = records[0];
    // Setting an absent value takes the key out.
    record.set("a", {});
    record.set("b", 5);
    // Puts in a copy of the record as it stands now, so the record doesn't come to contain itself.
    record.set("self", record);
    Value list = records;
    list.append(record);

    EXPECT_EQ(records.json(), R"([{"a":1,"b":2},{"a":3,"b":4}])");
    EXPECT_EQ(list[2].json(), R"({"b":5,"self":{"b":5}})");
}

TEST(Value, comparesContents)
{
    // Neither the order of the keys nor the way a number is written counts.
    EXPECT_EQ(Value::fromJson(R"({"a":[1],"b":"x"})"), Value::fromJson(R"({"b":"x","a":[1.0]})"));
    const Value different[] = { {}, nullptr, "", 0, "0", Value::list(), Value::dictionary(), Value::list({ 0 }),
        Value::dictionary({ { "a", nullptr } }), Value::dictionary({ { "b", nullptr } }) };
    // Each value may equal just itself in the list, so a count of 2 would mean that two kinds,
    // such as absent and null, are mixed up.
    for (const Value &one : different)
        EXPECT_EQ(std::ranges::count(different, one), 1) << one.json().toStdString();
}

TEST(Json, isWrittenAsItWasRead)
{
    // A repeated key keeps its first place but takes its last value. Integers beyond the 64-bit
    // range become texts, so that no digit is lost, while digits inside a text are left alone. The
    // records with "a","bc" and "ab","c" have keys that run together to the same letters, and must
    // still be told apart.
    const std::pair<QByteArray, QByteArray> cases[] = {
        { R"({ "z": 1, "a": [true, null, {}], "m": "" })", R"({"z":1,"a":[true,null,{}],"m":""})" },
        { R"("\u4e66\/\"\\\n\u0001\ud83d\ude00")", R"("书/\"\\\n\u0001😀")" },
        { "\xef\xbb\xbf[1]", "[1]" },
        { R"({"a":1,"b":2,"a":3,"":4})", R"({"a":3,"b":2,"":4})" },
        { R"([{"a":1,"bc":2},{"ab":3,"c":4}])", R"([{"a":1,"bc":2},{"ab":3,"c":4}])" },
        { "[18446744073709551615]", R"(["18446744073709551615"])" },
        { R"(["\"12345678901234567890123",-12345678901234567890123,1234567890123456789,0.5])",
            R"(["\"12345678901234567890123","-12345678901234567890123",1234567890123456789,0.5])" },
    };
    for (const auto &[read, written] : cases)
        EXPECT_EQ(Value::fromJson(read).json().toStdString(), written.toStdString());
    // JSON has no way to write these two numbers.
    EXPECT_EQ(Value::list({ qQNaN(), qInf() }).json(), "[null,null]");
}

TEST(Json, brokenIsAbsent)
{
    // The last case is valid JSON but nested 100,000 deep. It has to be refused rather than
    // exhaust the stack.
    const QByteArray cases[] = { {}, " ", R"({"list":[{"na)", "[1,]", "[1]x", "[01]", "<html>", "[\"\xff\"]",
        "\xef\xbb\xbf", QByteArray(100'000, '[') + QByteArray(100'000, ']') };
    for (const QByteArray &json : cases)
        EXPECT_TRUE(Value::fromJson(json).isAbsent()) << json.left(40).toStdString();
}

TEST(Json, recordsShareTheirKeys)
{
    const Value list = Value::fromJson(R"([{"id":"1","name":"a"},{"name":"b"},{"id":"3","name":"c"}])");
    // Records with the same keys hold one list of them between them, and each keeps only its
    // values. The second record lacks "id" and needs a list of its own.
    EXPECT_TRUE(list[0].keys().isSharedWith(list[2].keys()));
    EXPECT_FALSE(list[0].keys().isSharedWith(list[1].keys()));
    EXPECT_THAT(list[2].values(), testing::ElementsAre(Value("3"), Value("c")));
}

TEST(Json, manyShortTextsKeepApart)
{
    Value list;
    // Every seventh text is empty, starting with the first, so empty and filled ones lie side by
    // side.
    for (int index = 0; index < 2000; ++index)
        list.append(index % 7 ? QString::number(index) : "");
    EXPECT_EQ(Value::fromJson(list.json()), list);
}

TEST(PropertyList, keepsKindsOrderAndBlanks)
{
    // The carriage return is at risk, as XML readers turn line ends into a plain "\n", and so are
    // the blanks around a text. The integer has one digit more than a double can hold exactly.
    const QByteArray json = R"({"z":" <书> &\r\n","a":[1,2.5,true,false,""," ",[],{}],"<":-9007199254740993})";
    EXPECT_EQ(Value::fromPropertyList(Value::fromJson(json).propertyList()).json().toStdString(), json.toStdString());
}

TEST(PropertyList, leavesOutWhatItCannotHold)
{
    // Null has no form here, so its key or entry is left out and the list gets shorter. The two
    // characters inside the text aren't allowed in XML and are dropped, leaving "ab".
    const Value value = Value::fromJson(R"({"none":null,"text":"a\u0001\uffffb","list":[null,1]})");
    EXPECT_EQ(Value::fromPropertyList(value.propertyList()).json(), R"({"text":"ab","list":[1]})");
}

TEST(PropertyList, readsDocumentTypeCommentsAndDates)
{
    const Value value = Value::fromPropertyList(R"(<?xml version="1.0"?><!DOCTYPE plist SYSTEM "plist.dtd">
        <plist><dict><!-- When --><key>at</key><date>2014-05-01T08:00:00Z</date></dict></plist>)");
    // The comment is skipped and the date arrives as the text it was written in.
    EXPECT_EQ(value["at"], "2014-05-01T08:00:00Z");
}

TEST(PropertyList, brokenIsAbsent)
{
    // Covers a key without a value, a value where a key belongs, an unknown element, two values at
    // the top and bytes that are no UTF-8. The last case is well formed, but too deeply nested to
    // be accepted.
    const QByteArray cases[] = { "", "<array><true/>", "<dict><key>a</key></dict>", "<dict><true/><true/></dict>",
        "<integer>x</integer>", "<thing/>", "<true/><true/>", "<string>\xff</string>", "<string><b/></string>",
        QByteArray("<array>").repeated(50'000) + QByteArray("</array>").repeated(50'000) };
    for (const QByteArray &xml : cases)
        EXPECT_TRUE(Value::fromPropertyList("<plist>" + xml + "</plist>").isAbsent()) << xml.left(40).toStdString();
    // Stands apart from the loop because here the outermost element itself is never closed.
    EXPECT_TRUE(Value::fromPropertyList("<plist><true/>").isAbsent());
}

}
