#pragma once

#include "kit/dialogs/choice.h"
#include "kit/waiting/covers.h"
#include "ui/controls/button.h"
#include "ui/screens/view_controller.h"

#include <optional>

class FixedTable;

// A narrow screen that slides in from the right, under a bar of its own. It may push others of its kind.
namespace SidePanel {

inline constexpr double Width = 270;
inline constexpr double BarHeight = 44;

struct Bar {
    QString title;
    Choice right = {};
    QString backImage = "btn_back_check";
    Choice back = {}; // Otherwise that picture, which pops a pushed screen and closes the panel of the first.
};

// For viewDidLoad(): the bar, and `body` in all the room below it. Gives the right button, if there is one.
Ref<ui::Button> setUp(ui::ViewController &screen, const Ref<ui::View> &body, const Bar &bar);

void slideIn(const Ref<ui::ViewController> &screen, Action<> closed = {}); // `closed` comes however it closes.
void close(Action<> then = {});
bool holds(const ui::ViewController &screen); // A pushed screen can ask this while its view loads.

// A spinner, during which the panel can't be closed: whoever opened it would miss the outcome.
Waiting lockingSpinner();

// One of several choices: white with a red mark when it is the chosen one.
struct TickRow {
    enum Mark { Tick, Radio };

    double height = 44;
    bool isTicked = false;
    Action<> tapped = {};
    Action<> deleted = {};
    Mark mark = Tick;
    double markLeft = 8;
    std::optional<double> markTop = {}; // Otherwise halfway down.
    double lineLeft = 0;
    bool isDimmed = false;
};
ui::View &addTickRow(FixedTable &table, const TickRow &row); // Gives the place for its words.

}
