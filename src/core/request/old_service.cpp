#include "core/request/old_service.h"

#include "core/request/service_request.h"

VLOldService::~VLOldService()
{
    for (const Ref<ServiceRequest> &request : ServiceRequest::sentBy(*this))
        request->loseSender();
}

void VLOldService::cancelService()
{
    for (const Ref<ServiceRequest> &request : ServiceRequest::sentBy(*this))
        request->end();
}

bool VLOldService::isBusy() const
{
    return !ServiceRequest::sentBy(*this).isEmpty();
}

void VLOldService::forgetReply(const ServiceCall &call)
{
    ServiceRequest::forgetReply(call);
}

void VLOldService::send(Way way, const ServiceCall &call, Receiver receiver)
{
    make<ServiceRequest>(*this, way, call, std::move(receiver))->start();
}
