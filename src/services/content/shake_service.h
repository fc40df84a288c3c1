#pragma once

#include "core/request/old_service.h"

// Any reply of the shake game. Only a draw has a prize.
struct VLShakeModel : VLModel {
    // clang-format off
    TEXT_FIELDS(left_times, total_times, message,
        // "product", "coupon" or "red_envelope", and what each of the three needs.
        prize_type, title, img_url, product_id, apply_id, captcha,
        message_red, message_red_wrap, share_link, share_link_title)
    // clang-format on
};

// Each request replaces the earlier one of its own kind, and leaves the others alone.
class VLShakeService {
public:
    using Done = Action<const VLShakeModel &>;

    void getShakeConfig(Done done);
    void shakeRequest(Done done);
    void bindGift(
        const QString &applyId, const QString &captcha, Done done); // `errorMsg` has words also for a success.

private:
    struct Lane : VLOldService {
        using VLOldService::asynGet;
        using VLOldService::asynRead;
    };

    Lane config_, draw_, binding_;
};
