/*
 * Turns what a customer types into products, and suggests what else to type. Keywords and
 * catalogue texts are folded alike; a keyword also passes through a pinyin table and a list of
 * synonyms before the products are weighed against its words. Popular searches are run through
 * that same search and in turn feed the vocabulary behind suggestions. The tables are built on
 * first use and then kept, with pointers into the catalogue, so its products must stay where they
 * are.
 */
#include "sampleshop/search/words.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/data_files.h"
#include "sampleshop/json.h"

#include <QRegularExpression>

namespace sampleshop {

namespace {

constexpr int LongestKeyword = 60;
constexpr int MostRelated = 6;
constexpr int MostSuggestions = 10;

QStringList wordsOf(const QString &text)
{
    return text.normalized(QString::NormalizationForm_KC).toCaseFolded().simplified().split(' ', Qt::SkipEmptyParts);
}

QString folded(const QString &text)
{
    return wordsOf(text).join(QString());
}

const QMap<QString, QString> &wordsByPinyin()
{
    static const auto all = [] {
        QMap<QString, QString> words;
        const Json table = dataJson("pinyin.json");
        for (const auto &[pinyin, word] : table.items())
            words.insert(QString::fromStdString(pinyin), word.get<QString>());
        return words;
    }();
    return all;
}

// "erji", "er ji" and "lanya erji" are all understood.
QString inCharacters(const QString &keyword)
{
    QStringList words = wordsOf(keyword);
    for (QString &word : words)
        word = wordsByPinyin().value(word, word);
    // The whole keyword, without blanks, goes first: "er ji" is looked up as "erji", which the
    // loop over single words can't do.
    return wordsByPinyin().value(folded(keyword), words.join(' '));
}

// What customers call things, and what the catalogue does.
QString inCatalogueWords(QString keyword)
{
    static const std::pair<QString, QString> synonyms[]
        = { { "裙子", "裙" }, { "裤子", "裤" }, { "鞋子", "鞋" }, { "杯子", "杯" }, { "橙子", "橙" }, { "包包", "包" },
              { "茶叶", "茗茶" }, { "书籍", "图书" }, { "音响", "音箱" }, { "行李箱", "旅行箱" },
              { "尿不湿", "纸尿裤" }, { "笔记本电脑", "笔记本" }, { "100%", "纯" } };
    // Replaces inside words too, so 100%棉 becomes 纯棉. The keyword must be folded by now, or a
    // full-width １００％ would slip through.
    for (const auto &[everyday, listed] : synonyms)
        keyword.replace(everyday, listed);
    return keyword;
}

// The texts of a product, folded once. The kinds of goods take turns, so that no list opens with eight coats.
struct Entry {
    const Product *product;
    QString name;
    QString category;
    QString makers;
    QString department; // Its top category.
    QString seller;
};

const QList<Entry> &entries()
{
    static const QList<Entry> all = [] {
        QList<Entry> entries;
        QHash<const Category *, int> counts;
        QHash<const Product *, int> turns;
        for (const Product &product : catalogue().products) {
            // A product's turn is how many of its category came before it. Coat, coat, mug get the
            // turns 0, 1, 0, and the stable sort below makes that coat, mug, coat.
            turns[&product] = counts[product.category]++;
            // The slash keeps a search from matching across the end of the brand and the start of
            // the author.
            entries.append({ &product, folded(product.name), folded(product.category->name),
                folded(product.brand->name + '/' + product.author), folded(product.category->top().name),
                folded(product.seller->name) });
        }
        std::ranges::stable_sort(entries, {}, [&](const Entry &entry) { return turns[entry.product]; });
        return entries;
    }();
    return all;
}

bool namesSubcategory(QStringView piece)
{
    return std::ranges::any_of(entries(), [&](const Entry &entry) { return entry.category == piece; });
}

// 0 if the product doesn't have it.
int weightOfPiece(const Entry &entry, QStringView piece)
{
    constexpr int InCategory = 4, InName = 2;
    const bool isInName = entry.name.contains(piece) || entry.makers.contains(piece);
    // A piece in the category counts 4, in name or makers 2, in both 6. The seller or department
    // below gives only 1.
    if (const int weight = InCategory * entry.category.contains(piece) + InName * isInName)
        return weight;
    // Who asks for 手机 or 鞋 doesn't want all of 手机数码 or 鞋靴箱包.
    const bool mayNameDepartment = piece.size() > 1 || piece == u"男" || piece == u"女";
    return entry.seller == piece || (mayNameDepartment && entry.department.contains(piece) && !namesSubcategory(piece));
}

// Latin words and numbers stay whole, and most characters alone would be found nearly everywhere.
bool canSplit(QStringView word, qsizetype at)
{
    static const QString shortWords = "男女包鞋裙裤灯锅杯伞枕霜茶书";
    const auto canStandAlone = [](QStringView piece) { return piece.size() > 1 || shortWords.contains(piece); };
    // Needs 0 < at < word.size(), as it reads the characters on both sides. "iphone6" stays whole;
    // 女鞋 may become 女 and 鞋, but 手机 isn't split, as 手 isn't among the short words.
    const bool isInsideLatin = word[at - 1].unicode() < 0x80 && word[at].unicode() < 0x80;
    return !isInsideLatin && canStandAlone(word.first(at)) && canStandAlone(word.sliced(at));
}

// A word that isn't there as a whole may be there in pieces: its longest beginning, and the rest.
int weightOfWord(const Entry &entry, QStringView word)
{
    if (const int weight = weightOfPiece(entry, word))
        return weight;
    // For 无线耳机 against 无线蓝牙耳机, the cut before 机 is refused, then 无线 matches and the rest, 耳机, is
    // weighed in its turn. The first beginning that matches decides: if its rest is missing, no
    // shorter one is tried. A word found in pieces counts 1, however well the pieces match.
    for (qsizetype at = word.size() - 1; at > 0; --at) {
        if (canSplit(word, at) && weightOfPiece(entry, word.first(at)))
            return weightOfWord(entry, word.sliced(at)) ? 1 : 0;
    }
    return 0;
}

int weightOf(const Entry &entry, const QStringList &words)
{
    // Starts at 1 because 0 means no match: without words, every product gets 1 and is found. With
    // words, a single missing one rules the product out; weights 6 and 2 give 9.
    int sum = 1;
    for (const QString &word : words) {
        const int weight = weightOfWord(entry, word);
        if (weight == 0)
            return 0;
        sum += weight;
    }
    return sum;
}

// All that a customer may have begun to type, the most likely first.
const QStringList &vocabulary()
{
    static const QStringList all = [] {
        static const QRegularExpression titleEnd("[ （]");
        QStringList texts;
        for (const Phrase &phrase : popularSearches())
            texts.append(phrase.text);
        for (const Category &category : catalogue().categories)
            texts.append(category.name);
        for (const Product &product : catalogue().products) {
            texts.append(product.brand->name);
            if (product.isPublication())
                texts << product.author << product.name.section(titleEnd, 0, 0);
        }
        texts.removeDuplicates();
        return texts;
    }();
    return all;
}

// The typed words with one more, taken from what they find.
QStringList refinementsOf(const QString &typed, const Products &found)
{
    QStringList traits, categories, brands;
    for (const Product *product : found) {
        traits += product->traitValues();
        categories += product->category->name;
        brands += product->brand->name;
    }
    QStringList refinements;
    for (const QString &word : categories + traits + brands) {
        // Skips words that add nothing: 蓝牙耳机 or 耳 after 耳机. An empty word is skipped as well,
        // since any text contains it.
        if (!folded(word).contains(folded(typed)) && !folded(typed).contains(folded(word)))
            refinements.append(typed.simplified() + ' ' + word);
    }
    return refinements;
}

}

Products findProducts(const QString &keyword)
{
    const QStringList words = wordsOf(inCatalogueWords(inCharacters(keyword.left(LongestKeyword))));
    // Equal keys stay in order of insertion, so products of equal weight keep the turns given in
    // entries().
    std::multimap<int, const Product *, std::greater<>> byWeight;
    for (const Entry &entry : entries()) {
        if (const int weight = weightOf(entry, words))
            byWeight.emplace(weight, entry.product);
    }
    Products found;
    for (const auto &[weight, product] : byWeight)
        found.append(product);
    return found;
}

const Seller *findMerchant(const QString &keyword)
{
    const QString beginning = folded(keyword);
    for (const Seller &seller : catalogue().sellers) {
        // Without the lower limit, an empty keyword would match the first seller with a logo,
        // since any name starts with an empty text.
        if (!seller.logo.isEmpty() && beginning.size() > 1 && folded(seller.name).startsWith(beginning))
            return &seller;
    }
    return nullptr;
}

const QList<Phrase> &popularSearches()
{
    static const QList<Phrase> all = [] {
        QList<Phrase> phrases;
        for (const Json &line : dataJson("searches.json")) {
            const auto text = line.get<QString>();
            // findProducts() mustn't come to depend on this list: it runs while the list is being
            // initialised, and a call back into it would be undefined.
            phrases.append({ text, findProducts(text) });
        }
        return phrases;
    }();
    return all;
}

QList<Phrase> searchesAbout(const Products &products, const QString &exceptKeyword)
{
    const QSet<const Product *> given(products.begin(), products.end());
    std::multimap<double, Phrase, std::greater<>> byLikeness;
    for (const Phrase &phrase : popularSearches()) {
        const double shared = std::ranges::count_if(phrase.found, [&](auto *each) { return given.contains(each); });
        // Squaring favours phrases whose finds are mostly among the given ones: 3 shared of 4 give
        // 2.25, 4 shared of 10 only 1.6. As shared is above 0 here, the division is never by zero.
        if (shared > 0 && folded(phrase.text) != folded(exceptKeyword))
            byLikeness.emplace(shared * shared / phrase.found.size(), phrase);
    }
    QList<Phrase> phrases;
    for (const auto &[likeness, phrase] : byLikeness)
        phrases.append(phrase);
    return phrases.mid(0, MostRelated);
}

QList<Phrase> suggestionsFor(const QString &typed)
{
    const QString beginning = folded(typed);
    if (beginning.isEmpty())
        return {};
    QStringList texts = vocabulary();
    texts.removeIf([&](const QString &text) { return !folded(text).contains(beginning); });
    // Texts that start with the typed one move ahead of those that merely contain it; within both
    // groups the vocabulary's order stays.
    std::ranges::stable_partition(texts, [&](const QString &text) { return folded(text).startsWith(beginning); });

    for (const auto &[pinyin, word] : wordsByPinyin().asKeyValueRange()) {
        if (beginning.size() > 1 && pinyin.startsWith(beginning))
            texts.append(word);
    }

    // One character is completed, not refined.
    if (beginning.size() > 1)
        texts += refinementsOf(wordsByPinyin().value(beginning, typed), findProducts(typed));
    texts.removeDuplicates();

    QList<Phrase> phrases;
    for (const QString &text : texts) {
        const Products found = findProducts(text);
        // Two texts that find the same products, in whatever order, are one suggestion, and the
        // earlier text wins.
        const bool isNew = std::ranges::none_of(
            phrases, [&](const Phrase &other) { return std::ranges::is_permutation(other.found, found); });
        if (!found.isEmpty() && isNew)
            phrases.append({ text, found });
        if (phrases.size() == MostSuggestions)
            break;
    }
    return phrases;
}

}
