#pragma once

#include "base/action.h"
#include "ui/views/view.h"

struct VLModel;

// What the account's lists do when their first request fails: say why, and offer to try again.
namespace RetryCover {

void show(ui::View &host, const VLModel &failure, Action<> retry);
void close(ui::View &host);

}
