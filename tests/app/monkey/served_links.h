#pragma once

#include "sampleshop/sample_shop.h"

#include <QSet>
#include <QStringList>

#include <mutex>

// Reads along in all replies of the shop's API, and keeps the links in them: those that are written out, and those
// that the client makes of an id. It must live until the shop has stopped.
class ServedLinks {
public:
    void listenTo(sampleshop::SampleShop &shop);

    QStringList takeNew(); // Each link comes once.
    QStringList takeRefusals(); // Their words. Asking for a login is none, nor is an empty list.

private:
    void read(const sampleshop::Json &part, const QString &key);

    std::mutex mutex_;
    QSet<QString> known_;
    QStringList new_;
    QStringList refusals_;
};
