#pragma once

#include "sampleshop/json_fwd.h"

#include <QString>

// Becoming a customer, for actions and web pages alike. Each objection is null if the step has been taken.

namespace sampleshop {

class World;
struct Customer;

QString objectionToPassword(const QString &password);
QString objectionToAccount(World &world, const QString &name, const QString &password);

QString askForActivation(World &world, const QString &mobile, const QString &password); // Sends a code.
QString activate(World &world, const QString &mobile, const QString &code);

// A customer who has registered earns points once for the first login, and once for the first address.
enum class FirstStep { Login, Address };
void addReward(Json &fields, Customer &customer, FirstStep step); // As the reply's "task_msg", if there is one.

}
