/*
 * Checks how parsed JSON turns into records whose fields are all text. The filler matches keys to
 * fields, directly or through aliases, turns scalars into text and leaves a field alone when the
 * value does not fit. Lists, shared holders, paging and the lookup of single values build on the
 * same rules. No server is needed, as each test feeds its JSON in directly.
 */
#include "core/request/record.h"

#include "core/request/page_info.h"

#include <gtest/gtest.h>

namespace {

struct Book {
    // The filler finds vl_id under the key "id" in several spellings, while other names must match
    // in case: "Name" is ignored.
    TEXT_FIELDS(vl_id, name, price, in_stock)
    static constexpr Alias aliases[] = { { "title", "name" } };
    // Book is still incomplete here, so Records must not need the full type of its elements when
    // it is declared.
    Records<Book> volumes;
};

struct Ebook : Book {
    using Base = Book;
    TEXT_FIELDS(format)
    static constexpr Alias aliases[] = { { "ebook_price", "price" } };
};

}

TEST(Record, fillerReadsScalarsAsTextAndSkipsTheRest)
{
    // "YES" and "NO" become 1 and 0 for in_stock but stay text for name, even when name is reached
    // through its alias: the field decides, not the value. Numbers are written anew, so 12.50
    // gives "12.5", while the text "007" keeps its zeros.
    const struct {
        const char *json;
        QString Book::*field;
        QString text;
    } cases[] = {
        { R"({"ID":7})", &Book::vl_id, "7" },
        { R"({"id":"1","Id":"2"})", &Book::vl_id, "2" },
        { R"({"name":"&#34;Q&A&#34;"})", &Book::name, "\"Q&A\"" },
        { R"({"title":"围城","unknown":1})", &Book::name, "围城" },
        { R"({"id":"007"})", &Book::vl_id, "007" },
        { R"({"id":"999"})", &Book::vl_id, "999" },
        { R"({"id":1000})", &Book::vl_id, "1000" },
        { R"({"price":12.50})", &Book::price, "12.5" },
        { R"({"in_stock":"YES"})", &Book::in_stock, "1" },
        { R"({"in_stock":"NO"})", &Book::in_stock, "0" },
        { R"({"in_stock":true})", &Book::in_stock, "1" },
        { R"({"name":"NO"})", &Book::name, "NO" },
        { R"({"title":"YES"})", &Book::name, "YES" },
        { R"({"name":""})", &Book::name, "before" },
        { R"({"name":null})", &Book::name, "before" },
        { R"({"name":["a"]})", &Book::name, "before" },
        { R"({"Name":"a"})", &Book::name, "before" },
        { R"(["name"])", &Book::name, "before" },
    };
    for (const auto &[json, field, text] : cases) {
        Book book;
        // Shows whether a field was written. Empty text, null, lists and unknown keys must leave
        // it as it was.
        book.*field = "before";
        Utilities::setValueForModel(book, Value::fromJson(json));
        EXPECT_EQ(book.*field, text) << json;
    }
}

TEST(Record, derivedRecordHasTheFieldsAndAliasesOfItsBase)
{
    const auto book = recordFrom<Ebook>(Value::fromJson(R"({"title":"围城","format":"epub","ebook_price":"3"})"));
    EXPECT_EQ(QStringList({ book->name, book->format, book->price }), QStringList({ "围城", "epub", "3" }));
    EXPECT_TRUE(book->vl_id.isNull());
}

TEST(Record, listEntriesMayDifferInTheirKeys)
{
    const auto books = recordsFrom<Book>(Value::fromJson(
        R"([{"id":1,"name":"a"},{"id":2,"name":"b"},null,{"name":"c","id":3},"x",{"id":4},{"id":5,"name":"e"}])"));
    // Entries that are no dictionaries are dropped. The third has its keys in another order, and
    // the one with id 4 has no name and must not take over the "c" before it.
    QStringList read;
    for (const auto &book : books)
        read.append(book->vl_id + book->name);
    EXPECT_EQ(read.join(' '), "1a 2b 3c 4 5e");
}

TEST(Record, holdersShareChangesAndNoneStaysBlank)
{
    const auto book = Shared<Book>::create();
    const Records<Book> shelf { book };
    book.edit().name = "围城";
    EXPECT_EQ(shelf.first()->name, "围城");

    const Shared<Book> none = recordFrom<Book>(Value::list());
    // A list gives no record. Editing the empty holder must neither bring it to life nor leave
    // "lost" in a blank that other holders read.
    none.edit().name = "lost";
    EXPECT_FALSE(none);
    EXPECT_TRUE(none->name.isNull());
}

TEST(Record, pagingIsReadInEveryWording)
{
    // The 9 marks the key that has to lose: current_page goes before page, and page before
    // pageindex, so the result is 2 in each case.
    for (const char *json : { R"({"total_num":31,"page_total":4,"page":9,"current_page":2})",
             R"({"total":31,"page_count":4,"page":2,"pageindex":9})", R"({"total":31,"pagecount":4,"pageindex":2})" }) {
        const auto paging = recordFrom<CommonPageInfo>(Value::fromJson(json));
        EXPECT_EQ(QStringList({ paging->total_num, paging->page_total, paging->current_page }).join(' '), "31 4 2")
            << json;
    }
}

TEST(Record, singleValuesAreReadLikeFields)
{
    const Value reply = Value::fromJson(R"({"count":5,"flag":"YES","nothing":null,"list":[1]})");
    EXPECT_EQ(Utilities::checkString(reply, "count"), "5");
    EXPECT_EQ(Utilities::checkString(reply, "flag"), "1");
    EXPECT_TRUE(Utilities::checkString(reply, "list").isEmpty());
    // A missing key gives empty text and not null, so callers can use the result without a check.
    EXPECT_FALSE(Utilities::checkString(reply, "missing").isNull());
    // checkStr accepts a key whose value is null but neither a missing key nor a list.
    EXPECT_TRUE(Utilities::checkStr(reply, "nothing"));
    EXPECT_FALSE(Utilities::checkStr(reply, "missing"));
    EXPECT_FALSE(Utilities::checkStr(reply, "list"));
}
