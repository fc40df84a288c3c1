#pragma once

#include <QString>

namespace net {

// The IPv4 address of the second interface that is up: the first is the loopback. Null if there is no second.
QString ownAddress();

}
