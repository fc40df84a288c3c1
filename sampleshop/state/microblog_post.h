#pragma once

#include <QString>

namespace sampleshop {

// What a client has posted on one of the outside microblogs.
struct MicroblogPost {
    QString service; // "sina" or "tencent".
    QString author;
    QString text;
    QByteArray picture; // An uploaded one …
    QString pictureUrl; // … or its address.
};

}
