#pragma once

namespace ui {

class View;

// Runs layout() and display() of flagged views, parents first, until nothing is flagged any more.
class Settler {
public:
    static void flag(); // Something in the window may need it.
    static void settleStage();
    static void settle(View &view);
    static void layOut(View &view); // Without display().
    static bool isDisplaying(const View &view);

private:
    enum class Hooks { Layout, LayoutAndDisplay };

    static void repeat(View &view, Hooks hooks);
    static bool visit(View &view, Hooks hooks); // Whether any hook ran.
};

}
