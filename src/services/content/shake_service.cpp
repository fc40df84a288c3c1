#include "services/content/shake_service.h"

void VLShakeService::getShakeConfig(Done done)
{
    config_.cancelService();
    config_.asynRead({ "waggle_get_config" }, done);
}

void VLShakeService::shakeRequest(Done done)
{
    draw_.cancelService();
    draw_.asynGet({ "waggle_draw", { { "img_size", "h" } } }, done);
}

void VLShakeService::bindGift(const QString &applyId, const QString &captcha, Done done)
{
    binding_.cancelService();
    binding_.asynGet({ "waggle_bind_coupon", { { "apply_id", applyId }, { "captcha", captcha } } }, done);
}
