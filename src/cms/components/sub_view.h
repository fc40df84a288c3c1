#pragma once

#include "cms/component_creator.h"

// A small canvas inside the page: a template of its own on data of its own. It clips, and grows with its grids.
class CMSSubView : public ui::View {
public:
    CMSSubView(QRectF frame, int tag, const Value &templete, const Value &data, const CMSContext &context);
};
