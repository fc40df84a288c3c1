#pragma once

#include "base/action.h"

struct VLModel;
namespace ui {
class View;
}

// For the reply to something sent. If the shop has forgotten the login, it hasn't acted: this brings the login, and
// `sendAgain` runs once the same customer is back. Never for somebody else, nor if the login is given up.
//
// False for any other reply, and if `sender` is out of sight. Then the caller tells of the failure as usual.
bool logInAgainAfter(const VLModel &reply, const ui::View &sender, Action<> sendAgain);
