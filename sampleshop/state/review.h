#pragma once

#include "sampleshop/catalogue/product.h"

#include <QSet>
#include <optional>

namespace sampleshop {

class World;
struct Customer;

// With the numbers of "filtertype".
enum class Verdict { Any = 1, Good, Middling, Bad };

struct Writer {
    QString name;
    int level = 0; // As a member.
    QString face; // The path of a picture.
};
Writer writerOf(const Customer &customer);

// Paths.
struct Photo {
    QString small;
    QString large;
};

struct Review {
    Id id = 0;
    Id product = 0;
    Id customer = 0; // 0 for the past buyers, of whom the shop knows no more than `writer`.
    Id order = 0; // The package.
    int stars = 5; // 5 is the best. Clients send it so, but read it the other way round.
    QString title;
    QString body;
    Time written = 0;
    Writer writer;
    QList<Photo> photos;

    Verdict verdict() const;
    QList<std::pair<QString, int>> earnings() const; // Points, by what for.
    int points() const;
};

struct ReviewReply {
    Writer writer;
    QString body;
    Time written = 0;
};

// What customers have done with a review since the shop opened.
struct Reactions {
    QSet<Id> voters;
    QList<ReviewReply> replies; // The oldest first.
};

// What somebody has told the shop about the app.
struct Suggestion {
    QString content;
    QString contact;
};

// A product has as many past reviews as its ratings count. They are made up when asked for, the same each time.
QList<Id> reviewsOf(const World &world, const Product &product, Verdict verdict); // The newest first.
std::optional<Review> findReview(const World &world, Id id);
QList<ReviewReply> repliesTo(const World &world, const Review &review); // The newest first.
int votesFor(const World &world, const Review &review);

void addCustomersReviews(World &world); // Those that they have written before the opening.

}
