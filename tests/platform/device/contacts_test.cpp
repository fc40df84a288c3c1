/*
 * Runs vCard texts through device::contactsFromVCard and flattens each contact to its name
 * followed by label=value pairs, with a bar between people, so one string shows names, labels,
 * values and order.
 */
#include "device/contacts.h"

#include "support/printing.h"

#include <gtest/gtest.h>

TEST(Contacts, areReadAsPhonesAndDesktopsWriteThem)
{
    // A folded line loses its break and one space, so 小 and 满 join. The quoted-printable =E6=9E=
    // goes on with =97 to give the three bytes of 林.
    const std::pair<const char *, const char *> cases[] = {
        { "\xEF\xBB\xBF"
          "BEGIN:VCARD\r\nFN:林 小\r\n 满\r\nitem1.tel;type=cell:138\r\nEND:VCARD\r\n",
            "林 小满 手机=138" },
        { "BEGIN:VCARD\nN;ENCODING=QUOTED-PRINTABLE:=E6=9E=\n=97;;;\nTEL;WORK:021\nEND:VCARD", "林 工作=021" },
        { "BEGIN:VCARD\nFN:A\\; B\\, C\\\nN:x;y\nTEL;VALUE=uri:tel:+86-1;ext=2\nEND:VCARD", "A; B, C\\ 电话=+86-1" },
        { "BEGIN:VCARD\nEMAIL:a@b\nEND:VCARD\nBEGIN:VCARD\nEND:VCARD\nBEGIN:VCARD\nFN:B\nADR:;;路;市",
            "a@b 电子邮件=a@b|B 地址=路 市" },
        { "TEL:1\nno card\n:\n \nBEGIN:VCARD\nTEL:\nPHOTO:AAA=\nFN:A", "A" },
        { "", "" },
    };
    for (const auto &[file, expected] : cases) {
        QStringList people;
        for (const device::Contact &contact : device::contactsFromVCard(file)) {
            people.append(contact.name);
            for (const device::ContactProperty &property : contact.properties)
                people.last() += ' ' + property.label + '=' + property.value;
        }
        EXPECT_EQ(people.join('|'), expected);
    }
}
