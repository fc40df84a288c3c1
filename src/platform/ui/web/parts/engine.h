#pragma once

class QObject;
class QWebEngineProfile;

// What all web pages share. It starts with the first page and ends in Program::finish().
namespace ui::web::Engine {

QWebEngineProfile &profile();

bool canStart(); // Where the system forbids its sandbox, starting it may end the program.

// Deletes the object before the engine ends, unless it has gone by then. The last to come goes first.
void adopt(QObject &object);

// Hands the engine what has changed in net::Cookies, without waiting for their notice.
void updateCookies();

}
