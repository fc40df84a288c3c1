#pragma once

#include <QStringList>

namespace ui {

// Where a navigation comes from, as far as the engine lets that be known.
struct LinkSource {
    enum class Way {
        Program, // load() or loadHtml().
        Page, // A link, form or script of the page that shows.
        Redirect,
        Frame, // Inside a frame, or for the whole page without the page having asked for it.
        NewWindow,
    };

    Way way = Way::Program;

    // The addresses of all that may have sent it: the page, the address that redirected, what the page's frames have
    // loaded. Where the engine leaves a doubt, there are more than `way` suggests; never fewer.
    QStringList senders = {};

    bool staysInFrame = false; // Only a frame is to show something else.
};

}
