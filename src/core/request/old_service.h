#pragma once

#include "base/action.h"
#include "core/request/record.h"
#include "net/http.h"

// What every reply says about itself. A failure is a reply, too: the rest of it is then blank.
struct VLModel {
    bool hasError = false;
    int errorCode = 0;
    QString errorMsg; // As the server sent it.
    net::Failure error = net::Failure::None;
    Value dictOriginalData;
    Value arrayOriginalData;
    QString rawDataString;
    QString originalURL;

    QString getErrorMsg() const; // What the customer is shown; for codes -1 and -2 the network texts.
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

// Values go in as typed and are escaped once, on their way out. A null value leaves its parameter out.
struct Param {
    Param(const QString &key, const QString &value);
    Param(const QString &key, qint64 value);
    template <std::floating_point Real>
    Param(const QString &key, Real value) = delete; // Say how many decimals: pass a text.
};
using Params = QList<Param>;

// All that is needed to sign a request, and to sign it again.
struct ServiceCall {
    QString action;
    Params params = {};
    Params tail = {}; // Behind the signature.
    int port = 0; // In place of port 82.
    bool needCache = false; // The last good reply stands in when the network fails.
    QByteArray body = {}; // For asynPost(): formBody(), or bytes …
    QList<net::FormPart> form = {}; // … or a form with files.
    QString url = {}; // A finished address in place of action and parameters: never signed again.
};

QByteArray formBody(const Params &params);

// Base of all services. A plain member of its user: when it goes, no reply arrives any more.
// A request without anybody to call runs to its end all the same.
class VLOldService {
public:
    VLOldService() = default;
    VLOldService(const VLOldService &) = delete;
    ~VLOldService();

    void cancelService(); // Silences all requests under way.
    bool isBusy() const;

    static QString assembledUrl(const ServiceCall &call);

protected:
    // Runs on a worker, for good replies only; captures plain data only.
    template <class Reply>
    using Assemble = std::type_identity_t<std::function<Reply(const Value &)>>;

    // `done` runs at most once, on the main thread. A status outside 200–299 is a network failure.
    template <std::derived_from<VLModel> Reply>
    void asynGet(const ServiceCall &call, Action<const Reply &> done, Assemble<Reply> assemble = {});
    template <std::derived_from<VLModel> Reply>
    void asynPost(const ServiceCall &call, Action<const Reply &> done, Assemble<Reply> assemble = {});
};
