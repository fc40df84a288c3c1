#pragma once

#include "cms/mix/element.h"
#include "ui/views/view.h"

// The elements of a channel that build others. docs/channels.md lists their keys.

// A fixed list of elements over one record. Those that are hidden can give up their room.
class MIXSubView : public ui::View, public MIXElement {
public:
    void fillingDataForUI(const MIXCompo &compo) override;
};

// One element for each entry of a list, side by side in a strip that scrolls.
class MIXHorizTitlesView : public ui::View, public MIXElement {
public:
    void fillingDataForUI(const MIXCompo &compo) override;
};

// The same in rows, and as high as those need.
class MIXVerticalTitlesView : public ui::View, public MIXElement {
public:
    void fillingDataForUI(const MIXCompo &compo) override;
};
