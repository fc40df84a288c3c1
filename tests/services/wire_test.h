#pragma once

#include "support/service_test.h"

// For the table of what a service sends. The shop's opinion of these requests is left aside: the table is the truth.
class WireTest : public ServiceTest {
protected:
    // A request is written as its action and own parameters, escaped as they travel, followed by what it has of these:
    //     add_cart&product_id=7 | tail img_size=l | port 8282 | script paycenter.php | POST order_id=7
    // Pass {} as the callback.
    struct Sent {
        std::function<void()> send;
        QString request;
    };

    void expectSent(const QList<Sent> &cases);

private:
    QString requestSentBy(const std::function<void()> &send);
};
