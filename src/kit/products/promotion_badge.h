#pragma once

#include "graphics/image.h"

graphics::Image promotionBadge(const QString &promotionType); // None for a type that the client doesn't know.
