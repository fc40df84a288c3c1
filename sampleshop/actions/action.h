#pragma once

#include "sampleshop/checks/parameters.h"
#include "sampleshop/http/call.h"
#include "sampleshop/http/reply.h"

namespace sampleshop {

class World;

enum class Method { Get, Post, Either };
enum class Login {
    Optional,
    GuestOrCustomer, // Whose login has lapsed is neither.
    Needed
};
enum class Signature { Needed, Optional };

namespace Path {
constexpr char Api[] = "/index.php";
constexpr char Paycenter[] = "/paycenter.php";
constexpr char Push[] = "/push.php";
}

// One thing that can be asked of the API. Its function runs only when all checks have passed, and has the world to
// itself.
struct Action {
    QString name;
    Method method;
    Parameters parameters;
    Login login;
    Reply (*answer)(World &world, const Call &call);
    Signature signature = Signature::Needed;
    QStringList paths = { Path::Api };
};

// The actions of one file. A static one enters them in the table when the program starts: there is no list of areas.
struct Area {
    Area(std::initializer_list<Action> actions);
};

const Action *findAction(const QString &name);
QStringList actionNames();

}
