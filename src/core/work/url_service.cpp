/*
 * Sends a service's parameters to a server as a query, a form body or a multipart body, and keeps
 * the parsed JSON as the service's result. Each of the two type functions registers its handler
 * and returns the type, so whoever asks for the type can start it at once. Both handlers end in
 * fetchResult(), where a failure leaves by exception. The API address built at the end already has
 * a query, which withQuery() can extend.
 */
#include "core/work/url_service.h"

#include "core/request/identity.h"
#include "core/request/service_call.h"
#include "core/work/service.h"

namespace VLURLService {

namespace {

constexpr auto FileKeyName = "VLURLSERVICE_FILE_KEYNAME";
constexpr auto FileName = "VLURLSERVICE_FILE_FILENAME";
constexpr auto FileContentType = "VLURLSERVICE_FILE_CONTENTTYPE";
constexpr auto FileData = "VLURLSERVICE_FILE_FILEDATA"; // A text with one character for each byte.

constexpr char Boundary[] = "B2VUTIT6920SFFPCZZANQBMJ88150225ZJK";
constexpr double Timeout = 10;

void fetchResult(VLService &service, net::Request request)
{
    // Set here for both kinds of request, over whatever the caller's request held.
    request.timeout = Timeout;
    const net::Response response = net::fetch(request);
    // failedWithMsg() doesn't return, so the body is parsed only after a reply has come.
    if (response.failure != net::Failure::None)
        service.failedWithMsg("你的网络有问题");
    const Value reply = Value::fromJson(response.body);
    if (reply.isAbsent())
        service.failedWithMsg("未知数据格式");
    // The reply is wrapped under one key, so readers have to go through Result and not look for
    // the server's fields directly.
    service.result = Value::dictionary({ { Result, reply } });
}

QString withQuery(const QString &url, const QString &fields)
{
    // With fields "x=1", "a" becomes "a?x=1", "a?" becomes "a?x=1" and "a?b=2" becomes
    // "a?b=2&x=1". Without fields, "a" still gains its "?".
    if (!url.contains('?'))
        return url + '?' + fields;
    return fields.isEmpty() || url.endsWith('?') ? url + fields : url + '&' + fields;
}

void sendPlain(VLService &service)
{
    const QString url = service.parameters[Url].text();
    const QByteArray method = service.parameters[Method].text().toUtf8();
    const QString fields = assembleRequestParametersWithDict(service.parameters[Parameters]);
    // The comparison is exact: "POST" in capitals moves the fields into the body. With other
    // methods they go into the query, and the method is sent as given.
    if (method == "POST")
        fetchResult(service, { .url = url, .method = method, .body = fields.toUtf8() });
    else
        fetchResult(service, { .url = withQuery(url, fields), .method = method.isEmpty() ? "GET" : method });
}

// Nothing in it can end its quotes or its line.
QByteArray headerText(const QString &text)
{
    return text.toUtf8().replace('"', "%22").replace('\r', "%0D").replace('\n', "%0A");
}

void sendForm(VLService &service)
{
    // Each part opens with two hyphens and the boundary; the closing mark has two more hyphens
    // behind it. The header names the boundary without them.
    const QByteArray mark = QByteArray("--") + Boundary;
    const auto headOf = [&](const QString &name) -> QByteArray {
        return mark + "\r\nContent-Disposition: form-data; name=\"" + headerText(name) + '"';
    };
    // The parts carry no line break at their end. The join puts one between them, and the last is
    // added before the closing mark, so none counts as content.
    QByteArrayList parts;
    for (const auto &[key, value] : service.parameters[Parameters].entries())
        parts.append(headOf(QString::fromUtf8(key)) + "\r\n\r\n" + value.text().toUtf8());
    // Files follow the plain fields. toLatin1() turns each character back into the one byte that
    // file() made it from, where UTF-8 would make two of those above 127.
    for (const Value &file : service.parameters[FileArray].elements()) {
        parts.append(headOf(file[FileKeyName].text()) + "; filename=\"" + headerText(file[FileName].text())
            + "\"\r\nContent-Type: " + headerText(file[FileContentType].text()) + "\r\n\r\n"
            + file[FileData].text().toLatin1());
    }
    fetchResult(service,
        { .url = service.parameters[Url].text(),
            .method = "POST",
            .headers = { { "Content-Type", QByteArray("multipart/form-data; boundary=") + Boundary } },
            .body = parts.join("\r\n") + "\r\n" + mark + "--" });
}

}

QString sendRequest()
{
    // Registering again on each call does no harm, as it stores the same handler under the same
    // type.
    return VLService::typeForClass("VLURLService", "sendRequest", sendPlain);
}

QString sendMultiPartFormRequest()
{
    return VLService::typeForClass("VLURLService", "sendMultiPartFormRequest", sendForm);
}

Value file(const QString &keyName, const QString &fileName, const QString &contentType, const QByteArray &bytes)
{
    // The size is passed along so that zero bytes inside the file don't end the text early.
    return Value::dictionary({ { FileKeyName, keyName }, { FileName, fileName }, { FileContentType, contentType },
        { FileData, QString::fromLatin1(bytes.constData(), bytes.size()) } });
}

QString assembleRequestParametersWithDict(const Value &fields)
{
    Params params;
    for (const auto &[key, value] : fields.entries())
        params.emplaceBack(QString::fromUtf8(key), value.text());
    // Latin-1 is enough, as the escaped body has only ASCII characters.
    return QString::fromLatin1(formBody(params));
}

}

QString VLServiceUtils::assembleUrlCommonPartWithActionName(const QString &action)
{
    if (action.isEmpty())
        return "";
    // Read once, because the time code is computed from it and the same value must be sent beside
    // it.
    const qint64 timestamp = Client::timestamp();
    const Params params { { "user_client", Client::kind() }, { "client_version", Client::version() },
        { "action", action }, { "udid", Utilities::vlUniqueIdentifier() },
        { "time_code", Client::timeCode(action, timestamp) }, { "timestamp", timestamp },
        { "union_id", Client::channel() }, { "permanent_id", Client::permanentId() } };
    return Client::prefix(Prefix::Api) + '?' + formBody(params);
}
