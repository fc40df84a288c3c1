#pragma once

#include "graphics/text.h"

#include <QMarginsF>

// How templates write rectangles, colours and the like. What is malformed gives the plainest answer.
namespace TempleteEngine {

QStringList nodesOfBraceString(const QString &text); // "{1,2}" gives "1" and "2"; an empty text gives none.
QList<double> numbersOfBraceString(const QString &text); // Within what a page can sensibly hold.

QRectF combineRectForString(const QString &text); // "{x,y,width,height}"
QMarginsF getEdgeInsets(const QString &text); // "{top,left,bottom,right}"
QColor combineColorForString(const QString &text); // "{r,g,b,1}", "#rgb", or "[one;other]" by chance. Else invalid.
std::optional<graphics::Font> combineFontForString(const QString &text); // "{14}" or "{14,b}"

Qt::Alignment getAlignmentFormAlignString(const QString &word); // Of a text: left unless it says otherwise.
Qt::Alignment getContentAlignment(const QString &horizontal, const QString &vertical); // Centred unless they do.
graphics::LineBreak getBreakmodeFormClipString(const QString &word);

}
