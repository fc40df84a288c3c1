#pragma once

#include "core/request/model.h"
#include "ui/views/view.h"

inline constexpr auto ShakeNetworkError = "抱歉，您的网络不给力哦，再试试吧";

// The shop has answered, in words of its own. Otherwise the request has failed.
inline bool isRefusal(const VLModel &failure)
{
    return failure.dictOriginalData.isDictionary();
}

// A dark box with a mark and a text. The host takes no touches meanwhile.
void showCustomNotifyInfoAlert(ui::View &host, const QString &text, double seconds);
