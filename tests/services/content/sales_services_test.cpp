#include "services/content/flash_service.h"
#include "services/content/mix_service.h"
#include "services/wire_test.h"

TEST_F(WireTest, channelAndFlashPriceRequests)
{
    VLMixService mix;
    VLFlashService flash;
    // clang-format off
    expectSent({
        { [&] { mix.getMixData({ "", "5" }, {}); }, "channel&page_no=1&img_size=b&channel_id=5" },
        { [&] { mix.getMixData({ "-100", {}, "2", "4", 3 }, {}); }, "channel&page_no=3&img_size=b&page_code=-100&sort=4&tab_index=2" },
        { [&] { flash.getFlashPriceList("10", "0", {}); }, "get_daily_flash_price | tail ps=10&pn=0 | port 8282" },
        { [&] { flash.getFlashPriceList("10", "", {}); }, "get_daily_flash_price | tail ps=10 | port 8282" },
    });
    // clang-format on
}
