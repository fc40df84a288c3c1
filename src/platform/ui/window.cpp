/*
 * Makes the one window on first use, white and as large as the stage, and puts it there once.
 */
#include "ui/window.h"

#include "ui/stage.h"

namespace ui {

Window &window()
{
    static Window &window = []() -> Window & {
        auto &window = singleInstance<Window>();
        window.setFrame(stage().bounds());
        window.setBackground(Qt::white);
        stage().put(&window, Stage::Level::Window);
        return window;
    }();
    return window;
}

}
