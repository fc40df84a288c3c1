#pragma once

#include "core/session/config_service.h"
#include "features/login/session.h"
#include "services/account/user_service.h"

// What another program asks the client to open.
struct OutsideLink {
    QString link;
    QString unionId = {}; // The sales channel that has sent the customer.

    // From "velora://product//pid=123&unionid=abc", which may be escaped, or from a plain link.
    static OutsideLink from(const QString &address);
};

// The door for addresses from other programs: links to open, and the answers of the wallet and the chat app.
// Whoever sends one names the sender, too, so neither proves anything.
class OutsideLinks : public Object {
public:
    void open(const QString &address, const QString &sender);
    bool isLoggingIn() const { return alipayLoginService_.isBusy(); }

private:
    void openLink(const OutsideLink &outside);
    void walletDidAnswer(const QString &address);
    void alipayLoginDataDidLoad(const VLUserLogin &reply);

    VLConfigService configService_;
    VLUserService alipayLoginService_;
    LoginAttempt alipayLogin_;
};
