#pragma once

#include "base/action.h"
#include "ui/entry/text_field.h"

// What a field lets the customer type.
struct TypingRules {
    QString spaceRefusal = {}; // With it no space gets in, and this is said. Without, only a lone one is refused.
    qsizetype longest = std::numeric_limits<int>::max();
    bool cutsToFit = false; // Of a change that is too long, the beginning is taken. Else nothing.
};

// A text field in a thin frame, which turns orange while the field is at fault.
class RimField : public ui::TextField, public ui::TextDelegate {
public:
    static constexpr double Height = 34;

    RimField(QPointF origin, double width, const QString &placeholder, TypingRules rules = {});

    void setFaulty(bool faulty);
    void onBeginEditing(Action<> began) { began_ = std::move(began); }
    void onChange(Action<> changed) { changed_ = std::move(changed); }

private:
    void didBeginEditing(TextField &) override { began_(); }
    bool shouldChangeText(TextField &, int from, int length, const QString &replacement) override;
    void didChangeText(TextField &) override { changed_(); }
    void didPressReturn(TextField &) override { endEditing(); }

    const TypingRules rules_;
    Action<> began_;
    Action<> changed_;
};
