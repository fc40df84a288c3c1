#pragma once

#include "support/shop_test.h"

class SendingTest;

// Something that a customer sends to the shop, and how one comes to it.
struct Sent {
    using Steps = std::function<void(SendingTest &)>;
    enum Repetition { Costly, Harmless }; // As its SendingOptions say.

    const char *name; // Of the test: letters only.
    const char *action; // What the last tap asks the shop.
    Steps prepare; // As "lin", who has just come to the home tab, up to the last tap …
    Steps send; // … and that tap, which must work a second time after a failure.
    Repetition repetition = Costly;
    const char *reason = "系统繁忙"; // What is read when the shop refuses with these words.
};
void PrintTo(const Sent &sent, std::ostream *out);

// Sends each of them in bad circumstances. The steps are ShopTest's, for the rows to use.
class SendingTest : public ShopTest, public testing::WithParamInterface<Sent> {
public:
    using ShopTest::comesToRead;
    using ShopTest::findView;
    using ShopTest::goBack;
    using ShopTest::logIn;
    using ShopTest::open;
    using ShopTest::push;
    using ShopTest::reads;
    using ShopTest::scrollTo;
    using ShopTest::selectTab;
    using ShopTest::shop;
    using ShopTest::show;
    using ShopTest::skipAnimations;
    using ShopTest::skipTime;
    using ShopTest::tap;
    using ShopTest::tapAt;
    using ShopTest::tapPicture;
    using ShopTest::type;
    using ShopTest::typeInto;
    using ShopTest::waitForReplies;

protected:
    void SetUp() override;

    void lapse();
    void send();
    qsizetype sentCount() const;

    // As if the session had come from another device: at once, whatever shows.
    void becomeOtherCustomer();
};
