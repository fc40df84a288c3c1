#pragma once

namespace ui {

// From now on, a link that a web page plays the app for (see device/apps.h) slides that page over the window.
// It closes when it opens any link that is no web address; the application gets that link, as from the app.
// Not on by itself, so that programs without web pages needn't bring the engine along.
void showWebApps();

}
