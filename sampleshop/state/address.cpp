/*
 * Accepts exactly eleven ASCII digits, the first being 1, and nothing around them.
 */
#include "sampleshop/state/address.h"

#include <QRegularExpression>

namespace sampleshop {

bool isMobileNumber(const QString &text)
{
    static const QRegularExpression pattern(R"(^1\d{10}\z)");
    return text.contains(pattern);
}

}
