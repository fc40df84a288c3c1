/*
 * Describes a seller for clients, and finds the seller's products. sellerShape joins the seller's
 * own data with the count from productsOf, the ratings and the services. Ratings and services
 * aren't stored: they are drawn with Dice made from the seller's id and a word for the purpose.
 */
#include "sampleshop/shapes/products/seller.h"

#include "sampleshop/catalogue/dice.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/viewer.h"

namespace sampleshop {

Products productsOf(const Seller &seller, const QString &keyword)
{
    Products products = findProducts(keyword);
    // Compares addresses, so the seller must be the very object that the products point to; a copy
    // would match none.
    products.removeIf([&](const Product *product) { return product->seller != &seller; });
    return products;
}

Json sellerRatingsShape(const Seller &seller)
{
    constexpr int Average = 47; // All ratings are in tenths here.
    const auto ratingText = [](int tenths) { return QString::number(tenths / 10.0, 'f', 1); };
    Dice dice(seller.id, "ratings");
    Json ratings { { "shop_id", idText(seller.id) } };
    int sum = 0;
    for (const auto &[key, comparison] : { std::pair { "descriptionRating", "compDescriptionRating" },
             { "serviceRating", "compServiceRating" }, { "deliveryRating", "compDeliveryRating" } }) {
        // A draw of 48 gives the rating "4.8" and the comparison "0.1"; 46 gives "4.6" and "-0.1".
        const int rating = dice.between(Average - 1, Average + 2);
        ratings[key] = ratingText(rating);
        ratings[comparison] = ratingText(rating - Average);
        sum += rating;
    }
    // The division drops the remainder: 46, 48 and 48 add up to 142, which gives 47 and so "4.7".
    ratings["shopRating"] = ratingText(sum / 3);
    return ratings;
}

Json sellerServicesShape(const Seller &seller)
{
    static const QStringList names { "正品保障", "货到付款", "七天退换", "闪电发货" };
    Json services = Json::array();
    // The number is drawn once, before the loop. It takes the services from the front of the list,
    // and ids start at 1, hence the index of id - 1.
    for (int id = 1, last = Dice(seller.id, "services").between(names.size() - 1, names.size()); id <= last; ++id)
        services.push_back({ { "id", id }, { "name", names[id - 1] } });
    return services;
}

Json sellerShape(const Viewer &viewer, const Seller &seller)
{
    return {
        { "shop_id", idText(seller.id) },
        { "shop_name", seller.name },
        { "shop_desc", seller.about },
        { "area", seller.city },
        { "shop_logo", viewer.picture(seller.logo.isEmpty() ? "shop_logo" : seller.logo) },
        { "shop_banner", viewer.picture(seller.banner.isEmpty() ? "shop-banner-market" : seller.banner) },
        { "product_count", productsOf(seller).size() },
        { "dsrdata", sellerRatingsShape(seller) },
        { "serviceList", sellerServicesShape(seller) },
    };
}

}
