#pragma once

#include "core/logs/user_operate_log.h"

// The page table of the operation log. A blank row for a screen that it doesn't list.
LogPageEntry logPageOf(const Object &screen);
