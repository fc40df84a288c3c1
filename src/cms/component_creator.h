#pragma once

#include "cms/target.h"
#include "cms/templates/component.h"
#include "ui/views/view.h"

// What a component is told by the views around it.
struct CMSContext {
    Weak<CMSTarget> target;
    int tileIndex = 0; // Of the tile that it is, or lies in.
};

namespace ComponentCreator {

// The view of a component, with all that it holds, at the place that its "rect" says.
// Null for an unknown type, without a "rect", or if the component says that it doesn't show.
Ref<ui::View> cmsElementCreatedWithCompoDic(const CMSComponent &component, const CMSContext &context);

}
