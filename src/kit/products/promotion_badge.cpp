/*
 * Finds the picture for a promotion type: its own artwork first, then a general one titled with
 * the type's text, and without a text an empty image.
 */
#include "kit/products/promotion_badge.h"

#include "base/value.h"
#include "core/images/artwork.h"
#include "core/support/utilities.h"

graphics::Image promotionBadge(const QString &promotionType)
{
    if (const graphics::Image own(QString("Promo_%1").arg(integerOf(promotionType))); own)
        return own;
    const QString caption = Utilities::promotionTextForType(promotionType);
    return caption.isEmpty() ? graphics::Image() : artworkWithTitle("Promo_N", caption);
}
