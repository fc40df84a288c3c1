#include "core/request/model.h"

bool VLModel::isNetworkFailure() const
{
    return !dictOriginalData && (errorCode == ErrorCode::NoNetwork || errorCode == ErrorCode::NetworkFailed);
}

QString VLModel::getErrorMsg() const
{
    if (isNetworkFailure())
        return errorCode == ErrorCode::NoNetwork ? "请检查您的设备是否已经联网" : "抱歉，您的网络不给力哦，再试试吧~";
    const QString text = errorMsg.trimmed();
    return text.isEmpty() || errorCode == ErrorCode::BadTime ? "加载失败，请稍后重试" : text;
}
