#pragma once

class QNetworkCookieJar;

namespace net {

// For the layer itself: Qt's way into the one jar. The network manager that gets it owns it.
QNetworkCookieJar *newCookieJarHandle();

}
