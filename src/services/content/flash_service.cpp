#include "services/content/flash_service.h"

#include "core/request/identity.h"

static constexpr int FlashPricePort = 8282;

void VLFlashService::getFlashPriceList(const QString &pagesize, const QString &pageno, Action<const VLModel &> done)
{
    const Params tail { { "ps", unlessEmpty(pagesize) }, { "pn", unlessEmpty(pageno) },
        { "img_size", Client::kind() == "ipad" ? "e" : QString() } };
    asynRead({ .action = "get_daily_flash_price", .tail = tail, .port = FlashPricePort }, done);
}
