#pragma once

#include "base/value.h"

// The page table for an issue's XML description. Each <row> with at least two children is a page, and its children
// from the fifth on are its hot-spots. Empty for a broken text, and for one that declares entities.
// Nothing outside the text is loaded.
Value pageTableFrom(const QByteArray &xml);
