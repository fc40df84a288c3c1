#include "features/security/views/rim_field.h"

#include "kit/overlays/toast.h"
#include "kit/palette.h"

RimField::RimField(QPointF origin, double width, const QString &placeholder, TypingRules rules)
    : TextField({ origin, QSizeF(width, Height) })
    , rules_(std::move(rules))
{
    setPlaceholder(placeholder);
    setFont(12);
    setTextColor(Palette::ink);
    setBackground(Palette::white);
    setInset({ 10, 0, 10, 0 });
    setReturnKey(ReturnKey::Done);
    setDelegate(this);
    setFaulty(false);
}

void RimField::setFaulty(bool faulty)
{
    setBorder(0.5, faulty ? Palette::orange : Palette::soft);
}

bool RimField::shouldChangeText(TextField &, int from, int length, const QString &replacement)
{
    if (!rules_.spaceRefusal.isEmpty() && replacement.contains(' ')) {
        VLToast::showToast(rules_.spaceRefusal);
        return false;
    }
    const qsizetype room = rules_.longest - (text().size() - length);
    if (replacement.size() > room && rules_.cutsToFit && room > 0)
        setText(text().replace(from, length, replacement.first(room)));
    return replacement != " " && replacement.size() <= room;
}
