#pragma once

#include "base/value.h"

// What differs from one installation to the next: "resources/configuration.json", and whatever is laid over it.
// Reading is safe on any thread.
namespace Configuration {

Value value(const QString &path); // Such as "device.model".

// Dictionaries are merged key by key; other values replace what was there.
void overlay(const Value &settings);

// Gives what is wrong with the file, and where; then nothing changes. A value must be of the kind that it replaces.
[[nodiscard]] QString overlayFile(const QString &path);

}
