#pragma once

#include "base/value.h"
#include "graphics/text.h"

// One component of a template together with the data that it shows. It reads the value language:
// "local.LITERAL", "cms.PATH", "cms.PATH.local.DEFAULT" and "plugin.NAME:cms.PATH". A key may be a path.
struct CMSComponent {
    // Where a picture comes from. Either may be empty; the named one shows until the other has loaded.
    struct Picture {
        QString name;
        QString url;

        bool operator==(const Picture &) const = default;
    };

    Value compoDic;
    Value data;

    QString text(const QString &key) const; // Empty if it has no value.
    Value dataOf(const QString &key) const; // Of any kind. Here "local." names one of the program's files.

    qint64 integer(const QString &key, qint64 fallback = 0) const;
    double real(const QString &key, double fallback = 0) const;
    QColor color(const QString &key) const; // Invalid if it has none.
    std::optional<graphics::Font> font(const QString &key) const;

    QString link() const; // From "link_url", "link_property" and "sequence".
    Picture picture() const; // From "image_url".
    bool isCollapsed() const; // What "source_depen" names is missing or empty.
};
