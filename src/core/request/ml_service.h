#pragma once

#include "core/request/old_service.h"

// Requests without a service of their own, for screens that read the reply as a dictionary.
//
// The responder gets the dictionary, also that of an error reply, or an absent value for a list or an unreadable reply.
// It hears nothing when the network fails, or when somebody already waits for the very same address.
namespace VLMLService {

using Responder = Action<const Value &>;

// These go out once …
void addRequestWithAction(const QString &action, const Params &params, Responder responder);
void addRequest(const QString &url, Responder responder); // A finished address.

// … and this is for an action that changes nothing.
void readWithAction(const QString &action, const Params &params, Responder responder);

}
