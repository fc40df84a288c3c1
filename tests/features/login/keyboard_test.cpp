#include "shell/login_presenter.h"
#include "support/shop_test.h"
#include "ui/entry/focus.h"

using ui::Customer::pressKey;

class KeyboardLoginTest : public UnlaunchedShopTest, public testing::WithParamInterface<bool> {};

TEST_P(KeyboardLoginTest, needsNoFinger)
{
    shop.useWebLogin(GetParam());
    launch();
    open("address://");
    ASSERT_TRUE(comesToRead("第三方帐号登录"));
    const auto hasFocus = [] { return ui::Focus::view() != nullptr; };
    ASSERT_TRUE(eventually([&] { // A new page drops keys until it has been drawn, and a second one would lead too far.
        pressKey(Qt::Key_Tab);
        return eventually(hasFocus, 3);
    }));
    type("lin");
    pressKey(Qt::Key_Tab);
    type("velora1\n");
    EXPECT_TRUE(eventually(VLUIUtils::isLogin));
}

INSTANTIATE_TEST_SUITE_P(NativeAndWeb, KeyboardLoginTest, testing::Bool());
