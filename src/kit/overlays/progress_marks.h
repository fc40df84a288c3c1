#pragma once

#include "ui/overlays/progress_overlay.h"

// A progress overlay with a mark in place of its spinner. Say when it leaves: showCheckmarkAddedTo(…).hideAfter(1.5).
ui::ProgressOverlay &showWarningAddedTo(ui::View &host, const QString &text);
ui::ProgressOverlay &showCheckmarkAddedTo(ui::View &host, const QString &text);

// The same without the dark box: for a host that is dark itself.
ui::ProgressOverlay &showLightWarningAddedTo(ui::View &host, const QString &text); // Spare.
ui::ProgressOverlay &showLightCheckmarkAddedTo(ui::View &host, const QString &text);
