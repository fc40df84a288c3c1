#pragma once

#include "core/request/model.h"

// For a request that changes something: the server may have acted, but its answer hasn't come through.
inline bool isOutcomeUnknown(const VLModel &reply)
{
    return reply.isNetworkFailure() || reply.errorCode == ErrorCode::Unreadable;
}
