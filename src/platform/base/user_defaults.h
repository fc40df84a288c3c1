#pragma once

#include "base/value.h"

// Settings that survive a restart. On any thread; writing never waits for the disk.
namespace UserDefaults {

Value value(const QString &key);
void set(const QString &key, const Value &value); // An absent value removes the key.
void flush(); // On disk when it returns: for what a crash must not lose.

}
