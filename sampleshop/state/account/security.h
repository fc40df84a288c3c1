#pragma once

#include "sampleshop/units.h"

namespace sampleshop {

// What guards an account, besides its password.
struct Security {
    QString paymentPassword; // Empty: none has been set.
    int wrongProofs = 0; // Codes and payment passwords, in a row.
    int wrongBlindTries = 0; // Of the payment password, in a row, in requests that have no place for a captcha.

    // The code that last passed a check. The next step hands it in again, and only that uses it up.
    struct Checked {
        QString recipient;
        QString code;
        Time time = 0;
    } checked;
};

}
