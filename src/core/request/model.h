#pragma once

#include "core/request/record.h"
#include "net/http.h"

// What every reply says about itself. A failure is a reply, too: the rest of it is then blank.
struct VLModel {
    bool hasError = false;
    int errorCode = 0;
    QString errorMsg; // As the server sent it, also with a success.
    net::Failure error = net::Failure::None; // None also for a bad HTTP status: ask isNetworkFailure().
    Value dictOriginalData;
    Value arrayOriginalData;
    QString rawDataString; // The body, if it is no JSON.
    QString originalURL; // Null unless the server answered. It holds the token: never log it.

    bool isNetworkFailure() const; // The server's own codes may be -1 and -2, too.
    QString getErrorMsg() const; // What the customer is shown.
};

namespace ErrorCode {
enum : int {
    NoNetwork = -2,
    NetworkFailed = -1,
    BadSignature = 94,
    BadTime = 95,
    LoginNeeded = 96,
    TooOld = 99,
    Unreadable = 8964
};
}
