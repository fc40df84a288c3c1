#pragma once

#include "ui/view.h"

// The part takes all of the host's room, from now on.
inline void fillWith(ui::View &host, const Ref<ui::View> &part)
{
    part->setFrame(host.bounds());
    part->setResizing(ui::FlexibleSize);
    host.add(part);
}
