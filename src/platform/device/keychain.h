#pragma once

#include "base/action.h"
#include "base/value.h"

// Secrets, kept in the desktop's secret store. Without one they last until the program ends.
namespace device::Keychain {

void load(
    const QString &key, Action<const Value &> loaded); // Absent if there is none. The store may ask the user first.
void save(const QString &key, const Value &value); // An absent value removes the item.

}
