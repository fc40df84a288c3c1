#pragma once

#include "services/account/wishlist_service.h"
#include "shell/loading/sending.h"
#include "ui/controls/button.h"

// The heart on a product's picture: it shows whether the product is a favourite, and changes that.
class CollectButton : public ui::Button {
public:
    explicit CollectButton(const QString &productId); // Asks the server at once, and after each login.

private:
    void didTap(QPointF) override;
    void customerDidChange();
    void wishDidChange(const Value &change);
    void requestWishList();
    void wishListDataDidLoad(const VLWishlist &wishes);
    void setWished(bool wishes);
    void flipTo(bool selected);

    const QString productId_;
    VLWishlistService service_;
    Sending sending_ { this };
};
