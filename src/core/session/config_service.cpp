#include "core/session/config_service.h"

void VLConfigService::getConfig(Action<const VLModel &> done)
{
    asynRead({ "get_config" }, done);
}

void VLConfigService::sendUnionId(const QString &unionId)
{
    asynGet<VLModel>({ .action = "app_arouse", .params = { { "arouse_union_id", unionId } }, .port = 2014 }, {});
}
