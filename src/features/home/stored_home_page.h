#pragma once

#include "base/value.h"

// The home page as it last came, so that the next start has something to show in its first frame.
namespace StoredHomePage {

Value load(); // Absent if there is none. Waits for one small file: for the launch only.
void save(const Value &pageData);

}
