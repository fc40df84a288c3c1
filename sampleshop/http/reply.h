#pragma once

#include "sampleshop/json_fwd.h"

#include <QMap>
#include <QString>
#include <optional>

namespace sampleshop {

// The values of "errorCode" that all actions share.
namespace Code {
enum : int { Refused = 1, Nothing = 2, BadSignature = 94, BadTime = 95, LoginNeeded = 96, TooOld = 99 };
}

struct Reply {
    static constexpr char JsonType[] = "application/json"; // With a charset the HTTP library wouldn't compress it.

    QByteArray body;
    QString type = JsonType;
    int status = 200;
    QMap<QString, QString> headers;
    bool servesRanges = false;
    std::optional<qsizetype> cutAfter; // The connection closes after so many bytes of the body.
    bool hangsUp = false; // It closes before the head.
    QString complaint = {}; // For the journal.

    // The API's replies: "errorCode" and "errorMsg", then the fields.
    static Reply ok();
    static Reply ok(const Json &fields);
    static Reply error(int code, const QString &message);
    static Reply error(int code, const QString &message, const Json &fields);
    static Reply refuse(const QString &message) { return error(Code::Refused, message); }
    static Reply complain(const QString &message); // Refuses what no sound client sends, and writes it down.
    static Reply okUnless(const QString &objection) { return objection.isNull() ? ok() : refuse(objection); }

    static Reply json(const Json &whole);
    static Reply file(const QByteArray &bytes, const QString &type);
    static Reply failure(int status);
};

}
