#pragma once

#include "base/action.h"
#include "sampleshop/sample_shop.h"
#include "support/waiting.h"

#include <gtest/gtest.h>

// A callback that keeps what it hears. Pass it where an Action is wanted.
template <class Reply>
class Heard {
public:
    operator Action<const Reply &>() const
    {
        return Action<const Reply &>::unowned([replies = replies_](const Reply &reply) { replies->append(reply); });
    }

    qsizetype count() const { return replies_->size(); }

    // Waits for the first reply that hasn't been taken yet. Fails the test if none comes.
    Reply next()
    {
        EXPECT_TRUE(eventually([this] { return count() > taken_; })) << "No reply came.";
        return count() > taken_ ? replies_->at(taken_++) : Reply();
    }

private:
    const std::shared_ptr<QList<Reply>> replies_ = std::make_shared<QList<Reply>>();
    qsizetype taken_ = 0;
};

// const auto wishes = await<VLWishlist>([&](auto done) { service.listWishlist(1, 10, done); });
template <class Reply>
Reply await(const std::function<void(Action<const Reply &>)> &ask)
{
    Heard<Reply> heard;
    ask(heard);
    return heard.next();
}

// A sample shop on a free port, and the client pointed at it. The test fails if the shop had a complaint.
class ServiceTest : public testing::Test {
protected:
    void SetUp() override;
    void TearDown() override;

    void logIn(const QString &name); // As a web login leaves shop and session.

    // What the client has asked for an action, a path or a folder so far. Waits until all that it has sent has arrived,
    // also while the shop holds replies. A web page's requests go their own way: for those only eventually() can wait.
    QList<sampleshop::Request> sent(const QString &target = "/") const;
    sampleshop::Request lastRequest(const QString &target) const; // Fails if there was none.

    sampleshop::SampleShop shop;
};
