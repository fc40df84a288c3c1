#pragma once

#include "device/contacts.h"
#include "ui/screens/navigation_controller.h"

namespace ui {

// To be presented: the address book's people, then one person's numbers and addresses. It dismisses itself.
class PeoplePicker : public NavigationController {
public:
    explicit PeoplePicker(Action<const device::ContactProperty &> picked); // Not called after "取消".

private:
    class Page;

    void showPeople(Page &page, const QList<device::Contact> &people);
    void showPerson(const device::Contact &person);
    Ref<Page> makePage(const QString &title);

    const Action<const device::ContactProperty &> picked_;
};

}
