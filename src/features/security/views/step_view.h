#pragma once

#include "ui/views/view.h"

enum class Step { Verification, Change };

// The band that says at which of the two steps the customer is.
Ref<ui::View> makeStepView(Step current, const QString &step2Name);
