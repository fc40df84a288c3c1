#pragma once

#include "sampleshop/json_fwd.h"

#include <QString>
#include <nlohmann/json.hpp>

template <>
struct nlohmann::adl_serializer<QString> {
    static void to_json(sampleshop::Json &json, const QString &text);
    static void from_json(const sampleshop::Json &json, QString &text);
};

namespace sampleshop {

Json parseJson(const QByteArray &text); // Allows comments. Throws if it is no JSON.
QByteArray bytesOf(const Json &json);

// A list with one entry for each thing: listOf(wishes, [&](const Wish &wish) { return … }).
template <typename Things, typename Shape>
Json listOf(const Things &things, Shape shape)
{
    Json list = Json::array();
    for (const auto &thing : things)
        list.push_back(shape(thing));
    return list;
}

}
