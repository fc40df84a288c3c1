/*
 * Builds a plain text about a product, one line for each fact. The first two characters of the
 * category path choose which facts are listed and how they are labelled. Name and facts are left
 * out when empty; price lines, points and rating follow in a fixed order.
 */
#include "features/product/details/book_detail_text.h"

#include "services/product/product_info.h"

namespace {

struct Fact {
    QString label;
    QString value;
};

// The order here is the order of the lines. A path that starts with neither "03" nor "05" gets the
// book facts, so that is also the result for an unknown or empty path.
QList<Fact> factsOf(const ProductInfoNewV2 &product)
{
    const PublishInfo &info = *product.publishInfo;
    const QString kind = product.categoryInfo->category_path.left(2);
    if (kind == "03") {
        return { { "歌手/演唱者", info.singer }, { "碟片数", info.manufacture_format }, { "介质", info.medium },
            { "ISRC", info.standard_id } };
    }
    if (kind == "05") {
        return { { "导演", info.director }, { "主演", info.actors }, { "语言", info.effective_period },
            { "字幕", info.subtitle_language }, { "片长", info.prod_length }, { "碟片数", info.manufacture_format },
            { "ISRC", info.standard_id } };
    }
    return { { "作者", info.author_name }, { "出版社", info.publisher }, { "出版时间", info.publish_date },
        { "ISBN", info.standard_id }, { "包装", info.binding }, { "页数", info.number_of_pages } };
}

QString twoDecimals(double number)
{
    return QString::number(number, 'f', 2);
}

// The first and last lines are there for any product; those between depend on its prices.
QStringList priceLines(const ProductInfoNewV2 &product)
{
    QStringList lines { QString("定价: %1     Velora价: %2").arg(product.original_price, product.sale_price) };
    // Without a positive list price there is no saving to work out, so the line is left out. A
    // list price of 50 and a sale price of 35 give a saving of "15.00".
    if (const double listPrice = realOf(product.original_price); listPrice > 0) {
        lines << QString("折扣: %1折     节省: %2")
                     .arg(twoDecimals(realOf(product.discount)), twoDecimals(listPrice - realOf(product.sale_price)));
    }
    // The three member prices need the flag to be 1 and are held back while the mobile price is
    // the one on show.
    if (integerOf(product.is_vip_discount) == 1 && product.show_price_name != "item_mobile_exclusive_price") {
        lines << "钻石VIP价格: " + twoDecimals(realOf(product.vip_price_2))
              << "金卡VIP价格: " + twoDecimals(realOf(product.vip_price_1))
              << "银卡VIP价格: " + twoDecimals(realOf(product.vip_price_3));
    }
    return lines << "购买送积分: " + product.product_points;
}

}

QString assembleBookDetailString(const ProductInfoNewV2 &product)
{
    QStringList lines;
    if (!product.product_name.isEmpty())
        lines << product.product_name;
    for (const auto &[label, value] : factsOf(product)) {
        if (!value.isEmpty())
            lines << label + ": " + value;
    }
    lines << priceLines(product);
    // With full_star "4" this reads "4星半" if there is a half star, otherwise "4星".
    lines << "顾客评分: " + product.stars->full_star + (flagOf(product.stars->has_half_star) ? "星半" : "星");
    // Works on the joined text, so the literal "(null)" is taken out of name, facts and prices in
    // one step.
    return lines.join('\n').remove("(null)");
}
