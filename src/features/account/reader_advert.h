#pragma once

#include "ui/views/view.h"

// A strip above the tab bar that recommends the reader app, until the customer closes it.
class ReaderAdvert : public ui::View {
public:
    ReaderAdvert();

    void showIfWanted(); // On the window.

private:
    void close();
};
