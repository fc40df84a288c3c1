#pragma once

#include "core/request/old_service.h"

// One request, from its first signing to its one reply. It has all that a second sending needs, so requests of one
// service can't be mixed up. It is kept from start() to end(), and nothing reaches it afterwards.
class ServiceRequest : public Object {
public:
    ServiceRequest(
        const VLOldService &sender, VLOldService::Way way, const ServiceCall &call, VLOldService::Receiver receiver);

    static QList<Ref<ServiceRequest>> sentBy(const VLOldService &sender); // Those under way.
    static void forgetReply(const ServiceCall &call); // Nor is one kept that is under way.

    void start();
    void end();
    void loseSender();

private:
    void send();
    void didRespond(const net::Response &response);
    void didRead(const VLModel &reply, const QByteArray &body);
    void signAgain(const VLModel &refusal);
    void sendAgain();
    void timeDidRespond(const net::Response &response);
    void deliver(const VLModel &reply);

    const VLOldService *sender_;
    const VLOldService::Way way_;
    const ServiceCall call_;
    const VLOldService::Receiver receiver_;
    const QString host_; // Where it was first sent …
    const qint64 customer_; // … and for whom. 0 for a guest.
    QString cachePath_; // As it was when the request went out.
    net::Pending transfer_;
};
