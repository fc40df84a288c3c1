#pragma once

#include "base/action.h"
#include "core/request/model.h"
#include "core/request/service_call.h"

class ServiceRequest;

// A notice, without data: the server no longer serves this version of the client.
inline constexpr auto forceToUpdateNotice = "force to update";

// Base of all services. A plain member of its user: when it goes, no reply arrives any more.
// A request that was sent without anybody to call runs to its end all the same. On the main thread only.
class VLOldService {
public:
    VLOldService() = default;
    VLOldService(const VLOldService &) = delete;
    ~VLOldService();

    void cancelService(); // Silences all requests under way.
    bool isBusy() const; // No longer inside the callback of the last request.

    static QString assembledUrl(const ServiceCall &call) { return signedAddress(call); }

protected:
    // The server knows better than the last good reply, which is not to stand in for this call any more.
    static void forgetReply(const ServiceCall &call);

    // Gets the dictionary or list of a good reply. Runs on a worker, so it captures plain data only.
    // Without one, the text fields of the reply record are filled from the top of the reply.
    template <class Reply>
    using Assemble = std::type_identity_t<std::function<Reply(const Value &)>>;

    // `done` runs at most once, on the main thread. A status outside 200–299 is a network failure.
    // The request goes out once: after a network failure it is open whether the server has acted.
    template <std::derived_from<VLModel> Reply>
    void asynGet(const ServiceCall &call, Action<const Reply &> done, Assemble<Reply> assemble = {})
    {
        send(Way::Get, call, receiverOf(done, std::move(assemble)));
    }
    template <std::derived_from<VLModel> Reply>
    void asynPost(const ServiceCall &call, Action<const Reply &> done, Assemble<Reply> assemble = {})
    {
        send(Way::Post, call, receiverOf(done, std::move(assemble)));
    }
    // A GET that changes nothing. It shares connections, and goes out again if one closes without an answer.
    template <std::derived_from<VLModel> Reply>
    void asynRead(const ServiceCall &call, Action<const Reply &> done, Assemble<Reply> assemble = {})
    {
        send(Way::Read, call, receiverOf(done, std::move(assemble)));
    }

private:
    friend class ServiceRequest;

    enum class Way { Get, Post, Read };

    // All that depends on the type of the reply record.
    struct Receiver {
        std::function<std::shared_ptr<VLModel>(const Value &)> build; // A blank record from an absent value.
        std::function<void(const VLModel &)> deliver;
        bool isAwaited;
    };

    template <class Reply>
    static Receiver receiverOf(const Action<const Reply &> &done, Assemble<Reply> assemble)
    {
        const auto build = [assemble = std::move(assemble)](const Value &data) -> std::shared_ptr<VLModel> {
            auto reply = std::make_shared<Reply>(data && assemble ? assemble(data) : Reply());
            if (!assemble)
                Utilities::setValueForModel(*reply, data);
            return reply;
        };
        return { build, [done](const VLModel &reply) { done(static_cast<const Reply &>(reply)); }, bool(done) };
    }

    void send(Way way, const ServiceCall &call, Receiver receiver);
};
