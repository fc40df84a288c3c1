#pragma once

#include <QString>

// Replies give money as texts in yuan. It is added up in whole cents, so that no sum loses any.
qint64 centsOf(QStringView yuan, qint64 times = 1); // Lenient as realOf(). Absurd amounts are capped: sums stay safe.
QString yuanOf(qint64 cents); // "59.00"
