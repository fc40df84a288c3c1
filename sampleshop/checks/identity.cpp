/*
 * Checks who sends a request and whether its signature holds. checkClient looks only at the form
 * of kind, version and device id; checkSignature computes the time code and the permanent id anew
 * and compares them with what was sent. Both give the first refusal they come to, or nothing if
 * all is well. The parameter lists say which of these fields a request may or must bring.
 */
#include "sampleshop/checks/identity.h"

#include "sampleshop/http/reply.h"
#include "sampleshop/settings.h"

#include <QCryptographicHash>
#include <QRegularExpression>

namespace sampleshop {

// In seconds, to either side of the clock.
constexpr qint64 ClockTolerance = 10 * 60;

QString md5(const QString &text)
{
    // Texts are compared with regard to case, so signatures and ids derived from this rely on the
    // capitals.
    return QString::fromLatin1(QCryptographicHash::hash(text.toUtf8(), QCryptographicHash::Md5).toHex().toUpper());
}

QString timeCode(const QString &userClient, const QString &action, const QString &timestamp, const QString &signer)
{
    return md5(QStringList { action, timestamp, signingSalt(userClient), signer }.join(','));
}

QString permanentIdOf(const QString &udid)
{
    // 15 hex digits are 60 bits, which fit a quint64 and need at most 19 decimal digits. Padded to
    // 19, the id always has 23 characters.
    return "2014" + QString::number(md5(udid).left(15).toULongLong(nullptr, 16)).rightJustified(19, '0');
}

int versionNumber(const QString &version)
{
    // \z rather than $, which would also accept a line break at the end.
    static const QRegularExpression pattern(R"(^(\d{1,2})\.(\d{1,2})\.(\d{1,2})\z)");
    const QRegularExpressionMatch parts = pattern.match(version);
    // Two decimal places for each part keep versions in order: 4.10.0 is 41000, above 40909 for
    // 4.9.9. Without a match the parts are empty and the sum is 0.
    return parts.captured(1).toInt() * 10000 + parts.captured(2).toInt() * 100 + parts.captured(3).toInt();
}

std::optional<Refusal> checkClient(const Request &request)
{
    static const QRegularExpression udid(R"(^[0-9A-F]{32}\z)");
    if (const QString client = request.value("user_client"); client != "iphone" && client != "ipad")
        return Refusal { Code::Refused, "user_client is neither iphone nor ipad" };
    // This also refuses 0.0.0, whose number is 0 as well.
    if (versionNumber(request.value("client_version")) == 0)
        return Refusal { Code::Refused, "client_version isn't three numbers" };
    if (!request.value("udid").contains(udid))
        return Refusal { Code::Refused, "udid isn't 32 hex digits in capitals" };
    return {};
}

std::optional<Refusal> checkSignature(
    const Request &request, const QString &action, const QString &signer, qint64 shopTime)
{
    const QString timestamp = request.value("timestamp");
    // The timestamp goes into the signature as the text that was sent, and is read as a number
    // only afterwards. Leading zeros would change the signature but not the time.
    if (request.value("time_code") != timeCode(request.value("user_client"), action, timestamp, signer))
        return Refusal { Code::BadSignature, "time_code is wrong" };

    // Exactly 600 seconds off still passes, 601 don't. Text that isn't a number reads as 0, far
    // from any present clock.
    const auto isNear = [time = timestamp.toLongLong()](
                            qint64 clock) { return time >= clock - ClockTolerance && time <= clock + ClockTolerance; };
    // One of the two clocks is enough, as the shop's may be set apart from the machine's.
    if (!isNear(QDateTime::currentSecsSinceEpoch()) && !isNear(shopTime))
        return Refusal { Code::BadTime, "timestamp is too far from the clock" };

    const QString permanentId = request.value("permanent_id");
    // A request may leave the permanent id out, but one that is sent must follow from the udid in
    // the same request.
    if (!permanentId.isEmpty() && permanentId != permanentIdOf(request.value("udid")))
        return Refusal { Code::BadTime, "permanent_id isn't that of this device" };
    return {};
}

Parameters clientParameters()
{
    return { optional("user_client"), optional("client_version"), optional("udid"), optional("union_id"),
        optional("timestamp", Kind::Number), optional("permanent_id") };
}

Parameters identityParameters()
{
    // The time code is optional in this list; it is checkSignature that compares it.
    return { required("action"), required("user_client"), required("client_version"), required("udid"),
        optional("time_code"), optional("timestamp", Kind::Number), optional("union_id"), optional("permanent_id"),
        optional("token_id"), optional("img_size"), optional("result_format", Kind::Number) };
}

}
