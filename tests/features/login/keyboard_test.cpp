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
    ASSERT_TRUE(eventually([] { // A new page drops touches until it has been drawn.
        if (!ui::Focus::view())
            pressKey(Qt::Key_Tab);
        runFor(0.5);
        return ui::Focus::view();
    }));
    type("lin");
    pressKey(Qt::Key_Tab);
    type("velora1\n");
    EXPECT_TRUE(eventually(VLUIUtils::isLogin));
}

INSTANTIATE_TEST_SUITE_P(NativeAndWeb, KeyboardLoginTest, testing::Bool());
