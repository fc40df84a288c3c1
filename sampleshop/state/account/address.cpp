/*
 * Judges an address against the region tree and its phone numbers, and gives the first objection
 * found as text for the customer.
 */
#include "sampleshop/state/account/address.h"

#include "sampleshop/catalogue/regions.h"

#include <QRegularExpression>

namespace sampleshop {

bool isMobileNumber(const QString &text)
{
    // `\z` matches only at the very end, where `$` would let a trailing line break through.
    static const QRegularExpression pattern(R"(^1\d{10}\z)");
    return text.contains(pattern);
}

QString objectionTo(const Address &address, const Regions &regions)
{
    // An unknown id fails like a wrong parent, so the three must form one chain down from the
    // country.
    const auto liesIn = [&](Id id, Id parent) { return regions.find(id) && regions.find(id)->parent == parent; };
    if (!liesIn(address.province, Region::Country) || !liesIn(address.city, address.province)
        || !liesIn(address.town, address.city))
        return "请重新选择所在地区";
    // The telephone counts only when there is no mobile number, and its form is not checked.
    if (address.mobile.isEmpty())
        return address.telephone.isEmpty() ? "手机和固定电话请至少填写一项" : QString();
    return isMobileNumber(address.mobile) ? QString() : "手机号码格式不正确";
}

}
