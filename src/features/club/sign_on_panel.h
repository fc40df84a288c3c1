#pragma once

#include "ui/controls/button.h"
#include "ui/views/label.h"

class SignOn;

// The three rows that slide in over the club's home.
class SignOnPanel : public ui::View {
public:
    struct Actions {
        Action<> signOn, myTasks, myYuanbao;
    };

    explicit SignOnPanel(const Actions &actions);

    void show(const SignOn &signOn, bool isLoggedIn);
    void startSignonAnimation(const QString &reward, Action<> landed); // It flies from the first row to the total.

private:
    ui::Button &addRow(double top, double bottom, const Ref<ui::Label> &label, const Action<> &tapped);

    const Ref<ui::Label> signOnLabel_ = make<ui::Label>();
    const Ref<ui::Label> yuanbaoLabel_ = make<ui::Label>();
    Ref<ui::Button> signOnRow_;
};
