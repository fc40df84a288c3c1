/*
 * Carries QString in and out of JSON and turns JSON into bytes and back, with text passing as
 * UTF-8.
 */
#include "sampleshop/json.h"

void nlohmann::adl_serializer<QString>::to_json(sampleshop::Json &json, const QString &text)
{
    json = text.toStdString();
}

void nlohmann::adl_serializer<QString>::from_json(const sampleshop::Json &json, QString &text)
{
    // Throws if the value is no string: a number isn't turned into text.
    text = QString::fromStdString(json.get_ref<const std::string &>());
}

namespace sampleshop {

Json parseJson(const QByteArray &text)
{
    return Json::parse(text.begin(), text.end(), nullptr, /* allow_exceptions */ true, /* ignore_comments */ true);
}

QByteArray bytesOf(const Json &json)
{
    return QByteArray::fromStdString(json.dump());
}

}
