#pragma once

#include "base/clock.h"
#include "ui/entry/parts/key_layout.h"
#include "ui/entry/parts/keyboard.h"

namespace ui {

class KeyCap;

// The keys of the keyboard. A tap reaches whoever has the focus as if it came from the desktop's keys.
class KeyPanel : public View {
public:
    KeyPanel();

    void setStyle(const Keyboard::Style &style);
    void showFirstPage();

private:
    void touchBegan(const Touch &touch) override;
    void touchMoved(const Touch &touch) override;
    void touchEnded(const Touch &touch) override;
    void touchCancelled() override;

    void showPage(KeyPage page);
    KeyLanguage language() const;
    KeyCap *capNear(QPointF point) const;
    void hold(KeyCap *cap);
    void eraseAndRepeat(double seconds);
    void strike(const Key &key);

    Keyboard::Style style_;
    KeyPage page_ = KeyPage::Letters;
    bool isChinese_ = true;
    Weak<KeyCap> held_;
    Timer repeat_;
};

}
