#pragma once

#include <QColor>
#include <QDebug>
#include <QRectF>

#include <ostream>

// Lets a failed test show Qt's values as words, not as bytes. Every test has this header.

inline void PrintTo(const QString &text, std::ostream *out)
{
    *out << (text.isNull() ? "null" : '"' + text.toStdString() + '"');
}

inline void PrintTo(const QByteArray &bytes, std::ostream *out)
{
    *out << QDebug::toString(bytes).toStdString();
}

inline void PrintTo(const QPointF &value, std::ostream *out)
{
    *out << QDebug::toString(value).toStdString();
}

inline void PrintTo(const QSizeF &value, std::ostream *out)
{
    *out << QDebug::toString(value).toStdString();
}

inline void PrintTo(const QRectF &value, std::ostream *out)
{
    *out << QDebug::toString(value).toStdString();
}

inline void PrintTo(const QColor &value, std::ostream *out)
{
    *out << QDebug::toString(value).toStdString();
}
