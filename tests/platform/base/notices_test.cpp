/*
 * Checks that a notice reaches the living observers of its name in the order they signed up, and
 * that this list may change while a notice is being delivered.
 */
#include "base/notices.h"

#include <gmock/gmock.h>

namespace {

TEST(Notices, reachTheLivingInOrder)
{
    QString heard;
    const auto first = make<Object>();
    auto second = make<Object>();
    observe("news", { first.get(), [&](const Value &data) { heard += "a" + data.text(); } });
    observe("news", { second.get(), [&] { heard += "b"; } });
    observe("other", { first.get(), [&] { heard += "c"; } });

    // This name lies at another place in memory than the one observed, so names have to be
    // compared by their text.
    notify(QByteArray("news").constData(), 1);
    second = nullptr;
    notify("news", 2);
    EXPECT_EQ(heard, "a1ba2");
}

TEST(Notices, observersMayComeAndGoMeanwhile)
{
    QString heard;
    const auto first = make<Object>();
    const auto leaving = make<Object>();
    auto dying = make<Object>();
    // Runs as the first observer, in the middle of a delivery. Those after it are gone before
    // their turn, and the one added here hears nothing until the next notice.
    const auto rearrange = [&] {
        stopObserving("news", *first);
        stopObserving("news", *leaving);
        dying = nullptr;
        observe("news", { first.get(), [&] { heard += "new"; } });
    };
    observe("news", { first.get(), rearrange });
    observe("news", { leaving.get(), [&] { heard += "left"; } });
    observe("news", { dying.get(), [&] { heard += "dead"; } });

    notify("news");
    EXPECT_EQ(heard, "");
    notify("news");
    EXPECT_EQ(heard, "new");
}

}
