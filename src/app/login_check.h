#pragma once

#include "services/account/user_service.h"

// Brings the session in line with the reply to any request that needs a login: after a refusal, it signs out.
class LoginCheck : public Object {
public:
    void dataDidLoad(const VLModel &reply);

private:
    void didSignOut(const VLModel &reply);

    VLUserService logoutService_;
};
