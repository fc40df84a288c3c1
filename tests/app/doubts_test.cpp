/*
 * The shop does what it was asked, but its answer is lost, and the customer must still find the
 * result where he is told to look. A row of the table names the action, the place, the steps that
 * send it and the text that proves it was done. SetUp logs in, opens the place and counts that
 * text, and both tests expect to read it once more at the end. In the first the customer goes
 * there after the message, in the second he is there before it.
 */
#include "features/security/mobile_binding_vc.h"
#include "features/security/password_screens.h"
#include "sampleshop/state/world.h"
#include "shell/screens.h"
#include "support/codes.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"

namespace {

constexpr auto OldMobile = "13812345678";
constexpr auto NewMobile = "13700001111";
constexpr auto CheckedCode = "471147";

// Something whose answer is lost, though the shop has done it.
struct Doubted {
    // It also becomes the name of the test, so it must differ from row to row and hold just
    // letters, digits and underscores.
    const char *action;
    std::function<void()> openPlace; // Where the customer is told to look, before he begins.
    std::function<void(sampleshop::SampleShop &)> send;
    const char *news; // It can be read there once more than before.
};

// GoogleTest finds this function through the namespace of Doubted. Without it a failure would
// print the bytes of the struct.
void PrintTo(const Doubted &doubted, std::ostream *out)
{
    *out << doubted.action;
}

class DoubtTest : public ShopTest, public testing::WithParamInterface<Doubted> {
public:
    static QList<Doubted> all();

protected:
    void SetUp() override
    {
        ShopTest::SetUp();
        logIn("lin");
        shop.withWorld([](sampleshop::World &world) {
            // The old mobile counts as checked with this code just now, so the screens for the
            // password and the new mobile can be opened with that proof directly.
            world.findCustomer("lin")->security = { .checked = { OldMobile, CheckedCode, world.now() } };
        });
        GetParam().openPlace();
        // Texts that arrive after the count would be taken for news.
        waitForReplies();
        place_ = VLUIUtils::selectedTab()->top();
        before_ = texts().count(GetParam().news);
    }

    void goBackToPlace()
    {
        // A screen presented over the place has to go before the tab can be seen to return to it.
        place_->dismiss(ui::Animated::No);
        VLUIUtils::selectedTab()->popTo(*place_);
        skipAnimations();
    }

    bool comesToReadNews() const
    {
        waitForReplies();
        // Exactly one more: where the text stood twice before, three are expected, and an action
        // done twice would fail.
        return eventually([this] { return texts().count(GetParam().news) == before_ + 1; });
    }

private:
    Ref<ui::ViewController> place_;
    qsizetype before_ = 0;
};

QList<Doubted> DoubtTest::all()
{
    const auto opening = [](const char *link) { return [link] { open(link); }; };
    const auto openTopUps = [] {
        open("myorder://");
        tap("手机充值订单");
    };
    const auto openPosts = [] {
        open("iwant://");
        ASSERT_TRUE(comesToRead("下雪天，煮一锅热汤。"));
    };

    const auto activate = [](auto &) {
        tap("激活");
        typeInto("请输入礼券卡号", "velora15");
        tap("激活");
    };
    const auto exchange = [](auto &) {
        open("local_coupon://apply_id=516");
        tapPicture("exchangeNow");
        tap("兑换");
    };
    const auto topUp = [](auto &) {
        // The same mobile may already stand in the list of orders, which is why the news is
        // counted and not just looked for.
        push(screens().topUpAgain(OldMobile));
        waitForReplies();
        tap("下一步");
        tap("立即支付");
    };
    const auto setPassword = [](auto &) {
        push(make<VLPaymentPasswordSetUpVC>(IdentityProof { .mobile = OldMobile, .code = CheckedCode }));
        type("velora2");
        tap("确定");
    };
    const auto bind = [](sampleshop::SampleShop &shop) {
        push(make<VLMobileBindingVC>(IdentityProof { .mobile = OldMobile, .code = CheckedCode }));
        typeInto("请输入：", NewMobile);
        tap("获取验证码");
        // The code exists once the shop has answered, and the next line reads it from the shop.
        waitForReplies();
        typeInto("请输入", codeSentTo(shop, NewMobile));
        tap("确定");
    };
    const auto post = [](auto &) {
        open("sns_publish://type=1&topic_id=84");
        tap("文字");
        typeInto("请输入文字...", "新锅");
        tap("发送");
    };
    const auto reply = [](auto &) {
        tap("回应");
        // The line break at the end sends the reply; no button is tapped for it.
        type("说得很对啊\n");
    };
    return {
        { "activate_coupon_vlmoney", opening("coupon://"), activate, "您共有3张Velora礼券可用" },
        { "yb_exchange", opening("coupon://"), exchange, "您共有3张Velora礼券可用" },
        { "iwant_add_original", openPosts, post, "新锅" },
        { "add_review_feedback", [] { show("review-replies"); }, reply, "说得很对啊" },
        { "recharge_make_order", openTopUps, topUp, OldMobile },
        { "set_payment_password", opening("securitycenter://"), setPassword, "您已经设置了支付密码，可以在此修改。" },
        { "account_bind_mobile", opening("securitycenter://"), bind, "您验证的手机：137****1111" },
    };
}

}

INSTANTIATE_TEST_SUITE_P(
    Sendings, DoubtTest, testing::ValuesIn(DoubtTest::all()), [](const auto &info) { return info.param.action; });

TEST_P(DoubtTest, whoGoesToLookFindsWhatTheShopHas)
{
    shop.on(GetParam().action).cut(0);
    GetParam().send(shop);
    ASSERT_TRUE(comesToRead("网络异常，没有收到结果"));
    tap("确定");
    goBackToPlace();
    EXPECT_TRUE(comesToReadNews());
}

TEST_P(DoubtTest, andSoDoesWhoIsThereAlready)
{
    // The lost answer is also held, so the client does not learn of the loss until the customer is
    // back at the place. The hit proves that the request had left before he went.
    auto answer = shop.on(GetParam().action).cut(0).hold();
    GetParam().send(shop);
    ASSERT_TRUE(eventually([&] { return answer.hits() == 1; }));
    goBackToPlace();
    answer.release();
    ASSERT_TRUE(comesToRead("网络异常，没有收到结果"));
    // The place was already open when the loss became known, so it has to load again by itself to
    // show the news.
    EXPECT_TRUE(comesToReadNews());
}
