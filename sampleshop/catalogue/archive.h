#pragma once

#include <QByteArray>
#include <QList>

namespace sampleshop {

struct ArchivedFile {
    QByteArray name; // Taken as it is, so that a test can make a wicked archive.
    QByteArray bytes;
};

QByteArray zipOf(const QList<ArchivedFile> &files);

}
