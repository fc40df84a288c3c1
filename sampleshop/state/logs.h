#pragma once

#include <QStringList>

namespace sampleshop {

// What clients have reported, one entry for each request.
struct Logs {
    QStringList operations; // The customer's actions, without the "log_data=" in front.
    QStringList errors;
    QStringList channels; // The sales channels of links that opened the client.
};

}
