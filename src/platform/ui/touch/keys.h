#pragma once

#include "base/action.h"
#include "ui/views/view.h"

#include <optional>

class QKeyEvent;

// The desktop's keys do what a finger could: they tap, turn and scroll what is in reach, and nothing else.
namespace ui::Keys {

enum class Role {
    Cancel, // Esc taps it: a cancel, close or back control, or a backdrop that closes at a tap.
    Confirm, // Enter taps it: the only way on.
    Field, // Tab goes there: for a Finder, since text fields need no role.
};

template <std::derived_from<View> T>
T &setRole(T &view, Role role)
{
    view.template attached<QList<Role>>().append(role);
    return view;
}

// For a view whose cancel control is away most of the time. What can be cancelled inside the view comes first.
void onCancel(View &view, Action<> cancel);

// For a view that pages sideways without being a scroll view. Left gives −1, Right 1.
void onTurn(View &view, Action<int> turn);

// A view with controls of its own inside, such as a web page. It is asked before the views around it.
struct Finder {
    virtual ~Finder() = default;
    virtual void findPlaceOf(Role role, Action<std::optional<QPointF>> found) = 0; // In the window. May never answer.
};

// Every press enters here. What is none of these keys, or belongs to a text that is being edited, goes to the focus.
void press(QKeyEvent &event);
void cancel(); // As Esc.

}
