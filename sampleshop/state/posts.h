#pragma once

#include "sampleshop/units.h"

#include <QStringList>

namespace sampleshop {

struct Topic {
    Id id = 0;
    QString name;
    QString about;
    QString keyword; // What a search for its goods asks for.
};

// What a customer shows on the discover pages.
struct Post {
    Id topic = 0;
    Id customer = 0; // 0 for those that the shop opens with.
    QString author;
    QString avatar; // A path, like the photos.
    Time written = 0;
    QString text;
    QStringList photos;
    Id product = 0; // What it is about, if that is known.
    int likes = 0;
};

const QList<Topic> &topics(); // The first is the standing one.
const Topic *findTopic(Id id);
QList<Post> openingPosts(Time now); // The newest first.

}
