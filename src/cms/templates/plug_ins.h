#pragma once

#include "base/value.h"

// The small rules that a template may call by name, where the page's data alone doesn't say what to show.
namespace CMSPlugIn {

Value call(const QString &name, const Value &argument); // Absent for a name that isn't on the list.

}
