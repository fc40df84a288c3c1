#pragma once

#include "ui/views/view.h"

namespace ui {

// The whole screen of the phone: the window, and above it what belongs to the system. For the layer itself.
class Stage : public View {
public:
    enum class Level { Window, Keyboard, StatusBar, Banner, Alert };

    Stage();

    // Above the views of its own and of lower levels. removeFromSuperview() takes it away again.
    void put(const Ref<View> &view, Level level);

    static QSizeF sizeWhen(Qt::ScreenOrientation orientation);
    Qt::ScreenOrientation orientation() const;
    void turn(Qt::ScreenOrientation orientation); // Width and height change places: nothing is drawn turned.

    static constexpr auto didTurn = "ui stage did turn"; // A notice without data.

private:
    void didGainSubview(View &view) override;
    void didLoseSubview() override;
};

Stage &stage(); // As large as device::profile() says when it is first asked for.

}
