/*
 * Keeps the cart badges in step: showOnAll() sends one notice, and each badge observes it and
 * redraws itself.
 */
#include "shell/cart_badge.h"

#include "base/notices.h"
#include "kit/palette.h"

static constexpr double Side = 20;
static constexpr auto CountDidChange = "cart count did change";

void CartBadge::showOnAll(const QString &count)
{
    notify(CountDidChange, count);
}

CartBadge::CartBadge(const QString &count)
    : Label({ 0, 0, Side, Side }, {}, 12, Palette::white)
{
    setAlignment(Qt::AlignCenter);
    setBackground(Palette::red);
    setRadius(Side / 2);
    setBorder(1, Palette::white);
    show(count);
    observe(CountDidChange, { this, [this](const Value &count) { show(count.text()); } });
}

void CartBadge::show(const QString &count)
{
    const qint64 number = integerOf(count);
    setHidden(number == 0);
    // "100" shows as "99+"; an empty count reads as 0 and hides the badge.
    setText(number == 0 ? QString("0") : number > 99 ? QString("99+") : count);
    const QPointF centre = position();
    // Never narrower than high, so one digit sits in a circle. Changing the width could shift the
    // centre, hence it is put back.
    setWidth(std::max(Side, textSize(text(), font()).width() + 4));
    setPosition(centre);
}
