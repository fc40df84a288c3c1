#pragma once

#include "core/request/old_service.h"
#include "core/request/page_info.h"
#include "services/product/common_product.h"

struct VLWishlist : VLModel {
    Shared<CommonPageInfo> pageInfo; // It counts e-books, too.
    Records<CommonProduct> list; // Without e-books.
    QStringList productIds; // Of e-books, too.
};

// The customer's favourites.
class VLWishlistService : public VLOldService {
public:
    void listWishlist(int page, int pagesize, Action<const VLWishlist &> done);
    void addWishlist(const QString &productId, Action<const VLModel &> done);
    void deleteWishlist(const QString &productId, Action<const VLModel &> done);
};
