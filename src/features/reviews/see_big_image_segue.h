#pragma once

#include "ui/screens/view_controller.h"

// The picture grows from the thumbnail's place to the middle of a darkening window; then the viewer is presented.
void zoomInto(const Ref<ui::ViewController> &viewer, ui::ViewController &from, const ui::View &thumbnail,
    const ui::Image &picture);
