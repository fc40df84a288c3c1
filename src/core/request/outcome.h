#pragma once

#include "core/request/model.h"

// For a request that changes something: it may have arrived and been acted on, but its answer hasn't come through.
inline bool isOutcomeUnknown(const VLModel &reply)
{
    return (reply.isNetworkFailure() && !net::isUnsent(reply.error)) || reply.errorCode == ErrorCode::Unreadable;
}
