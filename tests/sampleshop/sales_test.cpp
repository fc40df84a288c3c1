/*
 * Checks how channels answer unknown pages, tabs and sort orders, and that the home page offers a
 * pop-up only after the shop is told to.
 */
#include "sampleshop/shop_fixture.h"

namespace sampleshop {

TEST_F(Shop, aChannelRefusesWhatItDoesNotHave)
{
    expectCodes({
        { "channel", "page_no=1&channel_id=-100" },
        { "channel", "page_no=1&page_code=7", 1 },
        { "channel", "page_no=1&page_code=-100&tab_index=5", 1 },
        { "channel", "page_no=1&page_code=-100&tab_index=-1", 1 },
        { "channel", "page_no=1&page_code=-200&sort=6", 1 },
        { "channel", "page_no=2&page_code=-300", 1 },
    });
    // Past its end, this channel's list is empty rather than refused.
    EXPECT_EQ(get("channel", "page_no=99&page_code=-200")["mix_data"][0]["data"], Json::array());
}

TEST_F(Shop, homeMayPopUpOnlyOnceThatIsAskedFor)
{
    EXPECT_EQ(get("get_config")["home_pop_div"], 0);
    shop.offerPopUps(true);
    EXPECT_EQ(get("get_config")["home_pop_div"], 1);
}

}
