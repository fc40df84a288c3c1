#include "core/request/service_call.h"

#include "base/text.h"
#include "core/request/identity.h"
#include "core/session/user_info.h"

#include <QRegularExpression>

Param::Param(const QString &key, const QString &value)
    : key(key)
    , value(value)
{
}

Param::Param(const QString &key, qint64 value)
    : Param(key, QString::number(value))
{
}

QString unlessEmpty(const QString &value)
{
    return value.isEmpty() ? QString() : value;
}

// The server expects "7,8" and "12:120" as they are, so only what has a meaning in a query is escaped on top.
static QByteArray escaped(const QString &text)
{
    QByteArray bytes = escapeAddress(text).toLatin1();
    return bytes.replace('&', "%26").replace('=', "%3D").replace('#', "%23").replace('+', "%2B").replace('?', "%3F");
}

QByteArray formBody(const Params &params)
{
    QByteArrayList pairs;
    for (const auto &[key, value] : params) {
        if (!value.isNull())
            pairs.append(escaped(key) + '=' + escaped(value));
    }
    return pairs.join('&');
}

QString withParams(const QString &address, const Params &params)
{
    const QString head = address.section('#', 0, 0);
    const char *const joint = !head.contains('?') ? "?" : head.endsWith('?') || head.endsWith('&') ? "" : "&";
    return head + joint + formBody(params) + address.sliced(head.size());
}

Params foreignParams(const QString &query, const Params &own)
{
    // Servers read "token.id" as "token_id", and "action[]" as "action".
    static const QRegularExpression plainName(R"(^([A-Za-z]\w*)(\[\w*\])*\z)");
    QStringList taken { "action", "user_client", "client_version", "udid", "time_code", "timestamp", "union_id",
        "permanent_id", "token_id" };
    for (const Param &param : own)
        taken.append(param.key);

    Params params;
    for (const QString &pair : query.split('&')) {
        const QString key = pair.section('=', 0, 0);
        if (const QString name = plainName.match(key).captured(1);
            name.isEmpty() || taken.contains(name, Qt::CaseInsensitive))
            continue;
        const QByteArray value = pair.mid(key.size() + 1).toUtf8().replace('+', ' ');
        params.emplaceBack(key, value.isEmpty() ? "" : QString::fromUtf8(QByteArray::fromPercentEncoding(value)));
    }
    return params;
}

static QString scriptAddress(const ServiceCall &call)
{
    static const QRegularExpression port82("^(\\w+://[^/?#]*):82(?=/|$)");
    QString address = Client::prefix(Prefix::Api);
    if (call.port != 0)
        address.replace(port82, "\\1:" + QString::number(call.port));
    if (!call.script.isEmpty())
        address.replace("index.php", call.script);
    return address;
}

QString signedAddress(const ServiceCall &call)
{
    if (!call.url.isNull())
        return call.url;
    if (call.action.isNull())
        return "";

    const qint64 timestamp = Client::timestamp();
    const VLUserInfo &session = VLUserInfo::sharedUserInfo();
    const bool sendsToken = session.h5LoginStatus == 1 && !session.tokenId.isEmpty();
    const Params before { { "action", call.action }, { "user_client", Client::kind() },
        { "client_version", Client::version() } };
    const Params behind { { "udid", Utilities::vlUniqueIdentifier() },
        { "time_code", Client::timeCode(call.action, timestamp) }, { "timestamp", timestamp },
        { "union_id", Client::channel() }, { "permanent_id", Client::permanentId() },
        { "token_id", sendsToken ? session.tokenId : QString() } };
    return scriptAddress(call) + '?' + formBody(before + call.params + behind + call.tail);
}

QString unsignedAddress(const QString &action)
{
    const Params params { { "user_client", Client::kind() }, { "client_version", Client::version() },
        { "action", action }, { "udid", Utilities::vlUniqueIdentifier() }, { "union_id", Client::channel() } };
    return scriptAddress({}) + '?' + formBody(params);
}
