#pragma once

#include "services/product/common_product.h"

#include <QStringList>

// What a component of a composed page is: its "component_id". A name with a number gives the same record as the one
// without.
enum class CmsKind : qint64 {
    Html = 4,
    Splash = 6,
    Banners = 8,
    Buttons = 10,
    Products = 12,
    Promotions = 14,
    Links = 16,
    Html18 = 18,
    Splash19 = 19,
    Banners20 = 20,
    Buttons21 = 21,
    Products22 = 22,
    Promotions23 = 23,
    Links24 = 24,
    Pictures = 46,
    SearchLink = 48,
    SearchButton = 50,
    Menu = 63,
    Article = 65,
    TimedSale = 87,
    Icons = 89,
    HotWords = 91,
    ClubSections = 93,
    TimedSale97 = 97,
    Greeting = 104,
    ClubProducts = 106,
    ClubProducts108 = 108,
    GiftCoupons = 110,
    Banners112 = 112,
    News = 114,
    TimedSale116 = 116,
    TimedSale118 = 118,
    Banners130 = 130,
    WebPage = 136,
    Outlets = 142,
    Seckill = 198,
    ListHead = 204,
    ShareData = 214,
};

// For components without a record, in the reply itself.
CmsKind kindOf(const Value &component);
CmsKind firstKindIn(const Value &pageData);

// A component's record. Ask for one of those below with `component.as<FlowCompo>()`.
struct Compo {
    TEXT_FIELDS(component_id, page_id, sort, status, page_name)

    virtual ~Compo() = default;
    CmsKind kind() const { return CmsKind(integerOf(component_id)); }
};

template <class Item>
struct ListCompo : Compo {
    Records<Item> values;
};

// None for a kind without a record. `pageNumber` is the one that was asked for, if any.
Shared<Compo> componentFrom(const Value &component, const QString &pageNumber = {});

// Pictures, buttons and links

struct LoadingCompo : Compo { // The splash.
    using Base = Compo;
    TEXT_FIELDS(show_way)

    QStringList imgs;
};

struct FlowCompoValue {
    TEXT_FIELDS(img_url, page_id, show_word, link_url)
};
struct FlowCompo : ListCompo<FlowCompoValue> {}; // Banners.

struct Btn {
    TEXT_FIELDS(page_id, btn_word)
};
struct BtnCompo : ListCompo<Btn> {};

struct Btn2 {
    TEXT_FIELDS(area_num, img_url, link_url, show_word, unread_count)
};
struct BtnCompo2 : ListCompo<Btn2> {}; // Icons.

struct Str {
    TEXT_FIELDS(link_word, page_id, link_word_color)
};
struct StringCompo : ListCompo<Str> {}; // Links.
struct StringCompo2 : ListCompo<Str> {}; // News.

struct Component46Item {
    TEXT_FIELDS(img_url, link_url, show_word)
};
struct Component46Info : ListCompo<Component46Item> {};

struct Component63Item {
    TEXT_FIELDS(img_url, link_url, show_word)
};
struct Component63Info : Compo { // The rows of a menu.
    Records<Component63Item> component63ItemsArray;
};

struct Outlets : Compo { // The fields of a Compo stay null.
    TEXT_FIELDS(shop_id, img_url, active_id, brand_id, outlets_title, outlets_link_url)
};

// Texts

struct HtmlCompo : Compo {
    QString html;
};

struct Component65Item {
    TEXT_FIELDS(html)
};
struct Component65info : ListCompo<Component65Item> {}; // One value at most.

struct Component104Info : Compo {
    QString promo_word;
};

// Searches

struct Component48Item {
    TEXT_FIELDS(query_str, show_word)
};
struct Component48info : ListCompo<Component48Item> {}; // The first value only.

struct Component50Item {
    TEXT_FIELDS(query_str, btn_word, img_url)
};
struct Component50info : ListCompo<Component50Item> {}; // The first value only.

struct CMSHotKey {
    TEXT_FIELDS(hot_word, link_url, link_type)
};
struct Component91Info : Compo { // The fields of a Compo stay null.
    Records<CMSHotKey> keyArray;
};

// Products

struct ProductListCompo : ListCompo<CommonProduct> {
    using Base = Compo;
    TEXT_FIELDS(is_show_stock, page_count)
};

struct ProductInfoNew;
struct PromListCompo : ListCompo<ProductInfoNew> {
    using Base = Compo;
    TEXT_FIELDS(is_show_stock)
};

// A product of a timed sale. The first one also describes the sale: `label_word`, `banner_url`, `section_type` ("1"
// while it runs) and `advance_date` (in seconds: its end while it runs, else its beginning).
struct NewKillElement {
    TEXT_FIELDS(banner_url, discount, img_url, label_seq, label_word, original_price, page_id, product_id, product_name,
        sale_price, section_type, advance_date, stock_status, name, apply_id, consume_yb, yb_kill_price)
};
struct Component87Info : Compo {
    using Base = Compo;
    TEXT_FIELDS(page_count, current_page)

    Records<NewKillElement> sectionArray;
};

// The club

struct FulisheProduct {
    TEXT_FIELDS(coupon_money, img_url, product_id)
};
struct Section93 {
    TEXT_FIELDS(apply_id, banner_url)

    Records<FulisheProduct> product_list;
};
struct Component93Info : Compo { // Of the fields of a Compo it has `page_id` only.
    QString pageName;
    QString pageSize;
    QString pageCount;
    Records<Section93> sections;
};

struct FulisheProductListInfo {
    TEXT_FIELDS(apply_id, img_url, link_url)
};
struct FulisheProductList : ListCompo<FulisheProductListInfo> { // Gift coupons.
    using Base = Compo;
    TEXT_FIELDS(page_count)
};

struct SuperItemInfo {
    TEXT_FIELDS(is_soldout, benefits_price, consume_yb, discount, img_url, page_id, product_id, product_name,
        sale_price, apply_id)
};
struct SuperItem : ListCompo<SuperItemInfo> { // Products for yuanbao.
    using Base = Compo;
    TEXT_FIELDS(page_count)
};
