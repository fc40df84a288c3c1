#pragma once

#include "kit/dialogs/choice.h"
#include "ui/views/view.h"

// Lies over a view that has nothing to show: a picture, a message and up to two buttons. Each may be missing.
namespace VLEmptyView {

// One that is already there stays as it is: close it first to change it.
void showFromView(
    ui::View &host, const ui::Image &image, const QString &message, const Choice &left = {}, const Choice &right = {});
void closeFromView(ui::View &host);

}
