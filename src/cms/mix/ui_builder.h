#pragma once

#include "cms/mix/element.h"
#include "ui/views/view.h"

namespace UIBuilder {

// Null if the template names no known element, or has no "rect".
Ref<ui::View> mixDrawElementWithCompoDic(const Value &compoDic, const Value &data, Weak<MiddleWareDelegate> target);

}
