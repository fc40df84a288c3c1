/*
 * Combines reviews that customers wrote, which the world stores, with past ones that are computed
 * from the product's ratings whenever they are needed. A past review is rebuilt from its id alone:
 * the dice are seeded with ids, so list, review, replies and votes must agree from call to call.
 * `reviewsOf` gives ids, `findReview` turns one into a review, and replies and votes add what
 * customers did to what the dice give.
 */
#include "sampleshop/state/review.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/catalogue/covers.h"
#include "sampleshop/catalogue/dice.h"
#include "sampleshop/data_files.h"
#include "sampleshop/json.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

namespace {

// The id of a past review tells its product and its place, the newest being 0.
constexpr Id FirstPastId = 100'000'000;
// Product 123 at place 4 has the id 100,000,000 + 1,230,000 + 4 = 101,230,004. A product must have
// no more than 10,000 past reviews, or its ids would run into the next one's.
constexpr Id IdsPerProduct = 10'000;

constexpr int PraisesPerDrawing = 3;
constexpr int LeastLengthForPoints = 10;

const Json &phrases()
{
    static const Json phrases = dataJson("reviews.json");
    return phrases;
}

QStringList textsOf(const Json &list)
{
    QStringList texts;
    for (const Json &text : list)
        texts.append(text.get<QString>());
    return texts;
}

// The order must be the same on each call, because an id holds only the place in it.
QList<Verdict> pastVerdicts(const Product &product)
{
    const Ratings &ratings = product.ratings;
    QList<Verdict> verdicts = QList<Verdict>(ratings.good, Verdict::Good)
        + QList<Verdict>(ratings.middling, Verdict::Middling) + QList<Verdict>(ratings.bad, Verdict::Bad);
    Dice dice(product.id, "verdicts");
    // Shuffles from the fourth place on. With three or more good ratings, the first three reviews
    // shown are good ones.
    for (int place = PraisesPerDrawing; place < verdicts.size(); ++place)
        verdicts.swapItemsAt(place, dice.between(place, verdicts.size() - 1));
    return verdicts;
}

// Taken in turn, so that neighbours differ. What fits this kind of product comes first.
QString remarkOn(const Product &product, Verdict verdict, qsizetype turn)
{
    const QStringList own = textsOf(listAt(phrases().at("about"), qPrintable(product.drawing.section('-', 1))));
    const bool isGood = verdict == Verdict::Good;
    // The first three remarks of a kind are praise, the rest serve for middling and bad.
    QStringList remarks = isGood ? own.mid(0, PraisesPerDrawing) : own.mid(PraisesPerDrawing);
    QStringList general = textsOf(phrases().at(isGood ? "good" : verdict == Verdict::Bad ? "bad" : "middling"));
    // Draws the general remarks without putting them back, so each comes once before the turn
    // starts over.
    for (Dice dice(product.id, "remarks"); !general.isEmpty();)
        remarks.append(general.takeAt(dice.between(0, general.size() - 1)));
    return remarks[turn % remarks.size()];
}

QString faceOf(Id person)
{
    const auto &products = catalogue().products;
    return Covers::pathOf(products[Dice(person, "face").between(0, products.size() - 1)], "s", 2);
}

Writer pastWriter(Id turn)
{
    static const QStringList names = wordsAt(phrases(), "writers");
    // The same person comes back after all names have had a turn, with the same level and face.
    const Id person = turn % names.size();
    return { names[person], Dice(person, "level").between(0, 3), faceOf(person) };
}

QList<Photo> photosOf(const Item &item, int count)
{
    QList<Photo> photos;
    // Starts at view 2: a count of 3 gives the views 2, 3 and 4.
    for (int view = 2; view < 2 + count; ++view)
        photos.append({ Covers::pathOf(item, "m", view), Covers::pathOf(item, "e", view) });
    return photos;
}

Review pastReview(const Product &product, Id id, Time now)
{
    const int place = id % IdsPerProduct;
    const QList<Verdict> verdicts = pastVerdicts(product);
    const Verdict verdict = verdicts[place];
    // The turn is the number of earlier reviews with the same verdict. After good, good, good,
    // bad, a good one at place 4 has turn 3.
    const QString remark = remarkOn(product, verdict, verdicts.first(place).count(verdict));
    // Each review has a stretch of its own in the product's age. With 100 days and 50 reviews a
    // gap is 2 days, so place 3 lies from 6 to just under 8 days before the day began. Hence
    // places always run from newest to oldest.
    const Time gap = product.ageInDays * Day / verdicts.size();

    Dice dice(id, "review");
    // One good review in five has 4 stars, the others 5. The stars must lead back to the same
    // verdict in `Review::verdict`.
    Review review {
        .id = id,
        .product = product.id,
        .stars = verdict == Verdict::Good ? 5 - (dice.between(0, 4) == 0)
            : verdict == Verdict::Bad     ? dice.between(1, 2)
                                          : 3,
        .title = remark.section('|', 0, 0),
        .body = remark.section('|', 1),
        .written = now - now % Day - place * gap - dice.between(0, gap - 1),
        .writer = pastWriter(product.id + place),
    };
    // An e-book has no parcel to praise and nothing to photograph.
    if (product.isEbook())
        return review;
    if (verdict != Verdict::Bad && dice.between(0, 1))
        review.body += dice.pick(textsOf(phrases().at("parcels")));
    // The newest review always has three photos; of the others about one in four has one to three.
    if (place == 0 || dice.between(0, 3) == 0)
        review.photos = photosOf(dice.pick(Item(product).choices()), place == 0 ? 3 : dice.between(1, 3));
    return review;
}

}

Writer writerOf(const Customer &customer)
{
    return { customer.nickname, customer.level, faceOf(customer.id) };
}

Verdict Review::verdict() const
{
    return stars > 3 ? Verdict::Good : stars == 3 ? Verdict::Middling : Verdict::Bad;
}

QList<std::pair<QString, int>> Review::earnings() const
{
    QList<std::pair<QString, int>> earnings;
    // Only the body counts, not the title. Ten characters and a photo together earn 10 + 20 = 30
    // points.
    if (body.size() >= LeastLengthForPoints)
        earnings.emplaceBack("发表评论", 10);
    if (!photos.isEmpty())
        earnings.emplaceBack("晒图奖励", 20);
    return earnings;
}

int Review::points() const
{
    int sum = 0;
    for (const auto &[reason, points] : earnings())
        sum += points;
    return sum;
}

QList<Id> reviewsOf(const World &world, const Product &product, Verdict verdict)
{
    const auto isWanted = [&](Verdict other) { return verdict == Verdict::Any || verdict == other; };
    QList<Id> ids;
    for (const Review &review : world.reviews) {
        // Prepending turns the stored order round; all customers' reviews come before the past
        // ones.
        if (review.product == product.id && isWanted(review.verdict()))
            ids.prepend(review.id);
    }
    for (Id id = FirstPastId + product.id * IdsPerProduct; const Verdict past : pastVerdicts(product)) {
        if (isWanted(past))
            ids.append(id);
        // Counts on for unwanted verdicts too, as the id must match the place among all.
        ++id;
    }
    return ids;
}

std::optional<Review> findReview(const World &world, Id id)
{
    if (const auto written = std::ranges::find(world.reviews, id, &Review::id); written != world.reviews.end())
        return *written;
    const auto item = catalogue().findItem((id - FirstPastId) / IdsPerProduct);
    // Past reviews belong to whole products, so the id of a variant finds none, nor does a place
    // beyond the number of ratings.
    if (!item || item->variant || id % IdsPerProduct >= item->product->ratings.count())
        return {};
    return pastReview(*item->product, id, world.now());
}

QList<ReviewReply> repliesTo(const World &world, const Review &review)
{
    QList<ReviewReply> replies;
    if (review.customer == 0) {
        Dice dice(review.id, "replies");
        QStringList texts = textsOf(phrases().at("replies"));
        // From -2 to 3 there are six outcomes, and three of them mean no replies. Texts are taken
        // out as used, so none appears twice.
        for (int count = dice.between(-2, 3); replies.size() < count;) {
            // An hour apart, but never later than now, which matters for a very recent review.
            const Time written = std::min(review.written + (replies.size() + 1) * Hour, world.now());
            replies.prepend(
                { pastWriter(dice.between(0, 999)), texts.takeAt(dice.between(0, texts.size() - 1)), written });
        }
    }
    // Customers' replies go in front of the computed ones, the last stored first.
    for (const ReviewReply &reply : world.reactions.value(review.id).replies)
        replies.prepend(reply);
    return replies;
}

int votesFor(const World &world, const Review &review)
{
    // Up to 24 votes that stay the same for a past review; a customer's own starts at none.
    const int past = review.customer == 0 ? Dice(review.id, "votes").between(0, 24) : 0;
    return past + world.reactions.value(review.id).voters.size();
}

// The customers must already be in the world, since each is looked up by name and used at once.
void addCustomersReviews(World &world)
{
    for (const Json &line : phrases().at("own")) {
        const Customer &customer = *world.findCustomer(textAt(line, "customer"));
        const Item item = catalogue().item(numberAt(line, "product"));
        // Put in front here and turned round again by `reviewsOf`, they are listed in the order of
        // the data.
        world.reviews.prepend({
            .id = world.newId(),
            .product = item.id(),
            .customer = customer.id,
            .order = numberAt(line, "order"),
            .stars = int(numberAt(line, "stars")),
            .title = textAt(line, "title"),
            .body = textAt(line, "text"),
            .written = world.now() - numberAt(line, "days") * Day,
            .writer = writerOf(customer),
            .photos = photosOf(item, numberAt(line, "photos")),
        });
    }
}

}
