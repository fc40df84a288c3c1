/*
 * Builds replies as plain values that the server sends later. The variants of ok() and error() end
 * in the four-argument-free path through error() with fields, which merges them and hands the
 * whole to json().
 */
#include "sampleshop/http/reply.h"

#include "sampleshop/json.h"

namespace sampleshop {

Reply Reply::ok()
{
    return error(0, "");
}

Reply Reply::ok(const Json &fields)
{
    return error(0, "", fields);
}

Reply Reply::error(int code, const QString &message)
{
    return error(code, message, Json::object());
}

Reply Reply::error(int code, const QString &message, const Json &fields)
{
    Json whole { { "errorCode", code }, { "errorMsg", message } };
    // Fields win over the two defaults if they use the same names. They must be a JSON object, or
    // update() throws.
    whole.update(fields);
    return json(whole);
}

Reply Reply::complain(const QString &message)
{
    Reply reply = refuse(message);
    reply.complaint = message;
    return reply;
}

Reply Reply::json(const Json &whole)
{
    return { .body = bytesOf(whole) };
}

Reply Reply::file(const QByteArray &bytes, const QString &type)
{
    // The header announces ranges, the flag makes the server honour them.
    return { .body = bytes, .type = type, .headers = { { "Accept-Ranges", "bytes" } }, .servesRanges = true };
}

Reply Reply::failure(int status)
{
    return { .body = "Error " + QByteArray::number(status), .type = "text/plain", .status = status };
}

}
