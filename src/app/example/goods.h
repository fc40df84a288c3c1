/*
 * Holds one item for sale and writes its whole yuan as a price: 25 gives "¥ 25.00".
 */
#pragma once

#include "graphics/image.h"

#include <QList>

struct Goods {
    QString kind; // Names its picture.
    QString colors;
    QString name;
    int yuan;

    QString price() const { return QString("¥ %1.00").arg(yuan); }
    graphics::Image picture() const;
};

const QList<Goods> &allGoods();
