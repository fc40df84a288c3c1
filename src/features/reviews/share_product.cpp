/*
 * Builds a share link from the product's texts and one of its pictures, and hands it to the link
 * handling together with the product's id.
 */
#include "features/reviews/share_product.h"

#include "base/text.h"
#include "services/product/product_info.h"
#include "shell/links/router.h"
#include "shell/links/share_link.h"

void shareProduct(const ProductInfoNewV2 &product, int pictureIndex)
{
    // An index outside the list gives an empty text, and the client's icon then stands in.
    const QString picture = product.images.value(pictureIndex);
    const QString icon = picture.isEmpty() ? ClientIcon : picture;
    // One call fills in all four values. In a chain of calls, a "%2" inside an escaped value could
    // be taken for the next place marker.
    const QString link = QString("share://icon=%1&image=%2&title=%3&link=%4")
                             .arg(escapeValue(icon), escapeValue(product.images_big.value(pictureIndex)),
                                 escapeValue(product.product_name), escapeValue(product.share_url));
    VLUIUtils::actionForLinkURL(link, product.product_id, LogPage::Product);
}
