#pragma once

#include "base/action.h"

#include <QList>
#include <QString>

// The address book: the vCard file that the setting "device.contacts" names, or else one that comes with the program.
namespace device {

struct ContactProperty {
    enum class Kind { Phone, Mail, Address, Birthday };

    Kind kind;
    QString label; // "手机", "工作"
    QString value; // As it reads.

    bool isText() const { return kind == Kind::Phone || kind == Kind::Mail; } // The others are made of parts.
};

struct Contact {
    QString name;
    QList<ContactProperty> properties;
};

void loadContacts(Action<const QList<Contact> &> loaded); // In the file's order. None if it is missing.

QList<Contact> contactsFromVCard(const QByteArray &file); // Versions 2.1 to 4, in UTF-8. Skips what it can't read.

}
