/*
 * Fills the mailboxes and the shared announcements from the data, turning ages in hours into times
 * before now. Customers are looked up by name, so they must be in the world first; an unknown one
 * ends the program.
 */
#include "sampleshop/state/account/messages.h"

#include "sampleshop/data_files.h"
#include "sampleshop/json.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

void addMessages(World &world)
{
    const Json data = dataJson("messages.json");
    const auto mailboxOf = [&](const Json &line) -> Mailbox & {
        Customer *customer = world.findCustomer(textAt(line, "to"));
        if (!customer)
            qFatal("A message is for nobody: %s", line.dump().c_str());
        return customer->mailbox;
    };
    for (const Json &line : listAt(data, "messages")) {
        // A line without "to" is for everybody. Lines are appended as they come, so the data must
        // list the oldest first.
        QList<Message> &list = line.contains("to") ? mailboxOf(line).messages : world.announcements;
        list.append({ numberAt(line, "id"), world.now() - numberAt(line, "hours") * Hour, textAt(line, "title"),
            textAt(line, "content"), textAt(line, "link") });
    }
    for (const Json &line : listAt(data, "restocked"))
        mailboxOf(line).restocked += idsAt(line, "products");
    for (const Json &line : listAt(data, "unread")) {
        mailboxOf(line).unread.append({ MessageType(numberAt(line, "type")), numberAt(line, "id"),
            numberAt(line, "relation"), textAt(line, "link") });
    }
}

}
