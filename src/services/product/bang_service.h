#pragma once

#include "core/request/old_service.h"
#include "services/product/bang_records.h"

// Rank lists ("bang"), promotions and recommendations. Mind the order: the rank lists take the page size first.
class VLBangService : public VLOldService {
public:
    static constexpr int Unset = -1; // Leaves a number of listPromo() to the server.

    void listBestsell(int pagesize, int page, Action<const ProductRanks &> done);
    void listBestsell(int pagesize, int page, const QString &imageSize, Action<const ProductRanks &> done);
    void listNewhot(int pagesize, int page, Action<const ProductRanks &> done);
    void listNewhot(int pagesize, int page, const QString &imageSize, Action<const ProductRanks &> done);
    void getList5s(int pagesize, int page, Action<const ProductRanks &> done); // Five stars.
    void listRise(int pagesize, int page, const QString &imageSize, Action<const ProductRanks &> done);
    void GetListFiveYuan(
        int pagesize, int page, const QString &sortType, const QString &imageSize, Action<const ProductRanks &> done);
    void listTopsearch(int pagesize, int page, Action<const SearchTop &> done);

    // The index of rank lists comes in `dictOriginalData`, and names the types. Page 0 is left to the server.
    void listBangNew1st(Action<const VLModel &> done);
    void listBangNew2ndWithType(const QString &type, int page, Action<const Bang2nd &> done);
    void listBangOnest(Action<const VLModel &> done); // The older index, and its lists.
    void listBangTwond(const QString &type, Action<const Bang2nd &> done);

    void listPromo(const QString &categoryId, const QString &promotionType, int page, int sortType, int pagesize,
        Action<const Promo &> done);
    void listReco(int page, int pagesize, Action<const Reco &> done);
    void listProductBestsell(Action<const ProductBestsell &> done); // The first hundred.
    void listProductBestsellpage(int page, int pageSize, Action<const ProductBestsell &> done);
};
