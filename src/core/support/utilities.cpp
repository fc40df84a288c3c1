/*
 * Picks picture sizes by one shared switch and the kind of network, and adds small helpers for
 * labels, ids and sorting. The switch alone changes nothing: both picture functions ask
 * wantsSmallImages(), which also needs a mobile network at that moment. So the same URL may come
 * back changed or unchanged as the network changes.
 */
#include "core/support/utilities.h"

#include "base/clock.h"
#include "base/debug.h"
#include "base/files.h"
#include "base/text.h"
#include "device/profile.h"
#include "net/reach.h"

#include <QRandomGenerator>

namespace Utilities {

static bool isSmallImageMode = false;

static bool wantsSmallImages()
{
    return isSmallImageMode && net::reach() == net::Reach::Mobile;
}

void openSmallImageModelue(bool isOn)
{
    isSmallImageMode = isOn;
}

bool getSmallImageModelue()
{
    return isSmallImageMode;
}

QString chooseImageSize()
{
    if (wantsSmallImages())
        return "s";
    return device::profile().scale > 1 ? "b" : "m";
}

QString replaceBigImageToSmall(const QString &url)
{
    if (!wantsSmallImages())
        return url;
    debugLine("流畅模式");
    // The size mark is looked for in the last path segment only: "x/p_b.jpg" becomes "x/p_s.jpg",
    // and a name without a listed mark leaves the URL as it is.
    const QString name = url.section('/', -1);
    for (const char *size : { "_m.", "_b.", "_l." }) {
        if (name.contains(size))
            return QString(url).replace(name, QString(name).replace(size, "_s."));
    }
    return url;
}

QString promotionTextForType(const QString &type)
{
    // Read and parsed once, at the first call.
    static const Value labels = Value::fromJson(Files::read(Files::resource("promotion_types.json")));
    return labels[type.toUtf8()].text();
}

QString gen_cart_id()
{
    // The upper bound is exclusive, so the number runs from 100 to 999 and has three digits.
    return dateText(Clock::date(), "yyyyMMddHHmmss") + QString::number(QRandomGenerator::global()->bounded(100, 1000));
}

QStringList sortArray(QStringList numbers)
{
    // Compares numbers, not texts, so "9" comes before "10"; equal values keep their order.
    std::ranges::stable_sort(numbers, {}, [](const QString &number) { return integerOf(number); });
    return numbers;
}

}
