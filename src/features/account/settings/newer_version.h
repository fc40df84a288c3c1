#pragma once

#include <QString>

struct VLTimestamp;

// The newest version of the client, as the server last named it.
namespace NewerVersion {

void checkerUpdate(const VLTimestamp &reply); // Remembers it, and offers it if it is newer than this one.

bool isKnown(); // It is newer than this one.
QString number();
QString message();
void jumpToAppStore();

}
