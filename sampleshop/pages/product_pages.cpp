/*
 * Puts HTML pages about products together as strings, and serves two of them by address. The page
 * functions join escaped fragments and hand them to document(), which adds the head and the style.
 * servePage() finds the product by its pid and lets one page function write the body; an empty
 * string from it means that there is no such page. Prose comes from the product itself or, through
 * blurbOf(), from "blurbs.json", whose places for title and author are filled in on the way.
 */
#include "sampleshop/pages/product_pages.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/catalogue/covers.h"
#include "sampleshop/data_files.h"
#include "sampleshop/json.h"
#include "sampleshop/routes.h"

namespace sampleshop {

// Clients look for this very body tag, to put their own colour into it.
static QString document(const QString &body)
{
    // The body goes in as it is, so whoever calls this must have escaped each text in it.
    return R"(<!doctype html><html><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1"><style>
body { margin: 0; font: 14px/1.7 "Noto Sans CJK SC", sans-serif; color: #323232 }
img { display: block; width: 100%; aspect-ratio: 1 }
h1, h2 { margin: 24px 15px 6px; font-size: 19px; line-height: 1.4; text-align: center }
h2 { font-size: 15px }
small { display: block; margin: 0 15px 20px; font-size: 12px; text-align: center; color: #969696 }
b { display: block; margin-top: 24px; font-size: 20px; line-height: 1; text-align: center; color: #ff463c }
.point { margin: 6px 15px 20px; font-size: 15px; text-align: center }
.text { margin: 10px 5px; font-size: 15px; text-indent: 2em; text-align: justify }
article { padding: 0 10px 20px }
table { margin: 10px 15px 24px; width: calc(100% - 30px); border-collapse: collapse; font-size: 13px }
td { padding: 7px 0; border-top: 1px solid #e6e6e6; vertical-align: top }
td:first-child { width: 72px; color: #969696 }
</style></head><body style="background-color: transparent">)"
        + body + "</body></html>";
}

static QString paragraphs(const QStringList &texts)
{
    QString html;
    for (const QString &text : texts)
        html += "<p class=text>" + text.toHtmlEscaped() + "</p>";
    return html;
}

static QString heading(const QString &title, const QString &subtitle)
{
    // Both texts go into one arg() call: with two calls, a "%2" inside the title would be taken
    // for the place of the subtitle.
    return QString("<h1>%1</h1><small>%2</small>").arg(title.toHtmlEscaped(), subtitle.toHtmlEscaped());
}

static QString picture(const QString &root, const Product &product, int view)
{
    return "<img src=\"" + (root + Covers::pathOf(product, "e", view)).toHtmlEscaped() + "\">";
}

static QString factsTable(const Product &product)
{
    const std::pair<QString, QString> facts[] = {
        { product.isPublication() ? "出版" : "品牌", product.brand->name },
        { "分类", product.category->name },
        { product.category->top().trait, product.traitValues().join("、") },
        { "颜色", product.colours.join("、") },
        { product.sizeName, product.sizes.join("、") },
        { "商品编号", idText(product.id) },
        { "发货地", product.seller->city },
    };
    QString rows;
    for (const auto &[name, value] : facts) {
        // A fact without a value gets no row: a product without colours shows no "颜色" at all.
        if (!value.isEmpty())
            rows += QString("<tr><td>%1<td>%2").arg(name.toHtmlEscaped(), value.toHtmlEscaped());
    }
    return "<h2>商品参数</h2><table>" + rows + "</table>";
}

QString descriptionPage(const QString &root, const Product &product)
{
    // A name begins with the brand and the thing; the rest are its merits.
    const qsizetype split = product.name.indexOf(' ', 8);
    // The search starts at index 8, so an early space does not split: "ABCD EFGHIJ KL" parts at
    // index 11 into "ABCD EFGHIJ" and "KL". Without such a space split is -1, left() gives the
    // whole name, and the seller's own words stand in for the merits.
    const QString merits = split < 0 ? product.seller->about : product.name.mid(split + 1);
    QString html = heading(product.name.left(split), merits);
    for (int view = 1; const QString &sentence : product.description()) {
        html += picture(root, product, view);
        // Raises view only after picture() has used it, so the first sentence stands under picture
        // 1 and is headed "01".
        html += QString("<b>0%1</b><p class=point>%2</p>").arg(QString::number(view++), sentence.toHtmlEscaped());
    }
    return document(html + factsTable(product));
}

QString picturePage(const QString &root, const Product &product)
{
    QString html;
    for (int view = 1; view <= Covers::ViewCount; ++view)
        html += picture(root, product, view);
    return document(html);
}

QString textPage(const QStringList &texts)
{
    return texts.isEmpty() ? QString() : document(paragraphs(texts));
}

QStringList blurbOf(const Product &publication, const char *part)
{
    // Read once, at the first call, and then shared by all threads; it must stay constant.
    static const Json blurbs = dataJson("blurbs.json");
    // A publication that names a paper book speaks with that book's title, author and category.
    // The test for an e-book below is then made on the paper book, too.
    const Product &book = publication.paperBook ? *catalogue().item(publication.paperBook).product : publication;
    // Cuts at the first space and then at the first wide bracket: "山海（精装） 全彩" becomes "山海（精装）" and
    // then "山海".
    const QString title = book.name.section(' ', 0, 0).section("（", 0, 0);
    const std::string kind = book.isEbook() ? "books-novel" : book.category->key.toStdString();

    QStringList texts;
    for (const Json &text : listAt(blurbs.at(kind), part))
        texts.append(text.get<QString>().replace("{title}", title).replace("{author}", book.author));
    return texts;
}

static Reply servePage(const Visit &visit, QString (*page)(const QString &root, const Product &product))
{
    const auto item = catalogue().findItem(visit.request.value("pid").toLongLong());
    // An unknown pid and a page function that gives nothing both leave this empty, and so both end
    // as a 404.
    const QString html = item ? page(visit.request.root(), *item->product) : QString();
    return html.isEmpty() ? Reply::failure(404) : Reply::file(html.toUtf8(), "text/html; charset=utf-8");
}

static QString readingSample(const QString &, const Product &book)
{
    // No text means a 404 from servePage(): only publications have a sample.
    if (!book.isPublication())
        return {};
    return document(heading(book.name, book.author) + "<article>" + paragraphs(blurbOf(book, "extract"))
        + "</article><small>试读到此结束</small>");
}

// The lambda captures nothing, as it must to become the plain function pointer that a route holds.
static const Route shared("/m/product.php", [](const Visit &visit) { return servePage(visit, descriptionPage); },
    { required("pid", Kind::Id) });
static const Route sample(
    "/m/read.php", [](const Visit &visit) { return servePage(visit, readingSample); }, { required("pid", Kind::Id) });

}
