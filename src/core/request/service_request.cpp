#include "core/request/service_request.h"

#include "base/configuration.h"
#include "base/debug.h"
#include "base/files.h"
#include "base/notices.h"
#include "base/program.h"
#include "core/request/identity.h"
#include "core/session/user_info.h"
#include "core/support/links.h"
#include "net/reach.h"
#include "ui/views/window.h"

namespace {

using Build = std::function<std::shared_ptr<VLModel>(const Value &)>;

// Replies with code 94 or 95 in a row, over all services. A server that accepts no signature must not be flooded.
constexpr int MostRefusals = 10;
int exceptionCount = 0;

QList<Ref<ServiceRequest>> &underWay()
{
    static auto *const requests = [] {
        Program::atFinish(Program::Stage::Screens, [] { std::exchange(underWay(), {}); });
        return new QList<Ref<ServiceRequest>>;
    }();
    return *requests;
}

net::Request httpRequest(const QString &address, const ServiceCall &call = {})
{
    net::Request request { .url = address, .body = call.body, .form = call.form };
    request.headers = { { "User-Agent", "Velora-iOS" }, { "Accept-Language", "zh-cn" }, { "Accept-Encoding", "gzip" } };
    if (call.form.isEmpty())
        request.headers.prepend({ "Content-Type", "application/x-www-form-urlencoded" });
    request.timeout = Configuration::value("request_timeout").real();
    return request;
}

qint64 customerOfSession()
{
    return integerOf(VLUserInfo::sharedUserInfo().custId);
}

// A digest as the name: no parameter can lead out of the folder, and nobody is served the reply of another
// customer or server.
QString cachePath(const ServiceCall &call)
{
    if (!call.needCache)
        return {};
    const VLUserInfo &session = VLUserInfo::sharedUserInfo();
    const QString customer = customerOfSession() != 0 ? session.custId : session.tokenId;
    const QString key
        = QStringList { Client::apiHost(), customer, call.url, call.action, formBody(call.params) }.join('\n');
    return Files::caches() + "/Velora/dataCache/" + Utilities::md5(key) + "_cache.json";
}

std::shared_ptr<VLModel> failure(const Build &build, int code)
{
    auto reply = build({});
    reply->hasError = true;
    reply->errorCode = code;
    return reply;
}

std::shared_ptr<VLModel> fromDictionary(const Build &build, const Value &dictionary)
{
    const int code = int(dictionary["errorCode"].integer());
    auto reply = code == 0 ? build(dictionary) : failure(build, code);
    reply->dictOriginalData = dictionary;
    if (reply->errorMsg.isNull())
        reply->errorMsg = dictionary["errorMsg"].text();
    return reply;
}

std::shared_ptr<VLModel> fromBody(const Build &build, const QByteArray &body)
{
    const Value data = Value::fromJson(body);
    if (data.isDictionary())
        return fromDictionary(build, data);
    if (data.isList()) {
        auto reply = build(data);
        reply->arrayOriginalData = data;
        return reply;
    }
    auto reply = failure(build, ErrorCode::Unreadable);
    reply->errorMsg = "未知数据格式";
    if (body.isValidUtf8())
        reply->rawDataString = body.isEmpty() ? QString("") : QString::fromUtf8(body);
    return reply;
}

// On a worker.
std::shared_ptr<VLModel> readReply(
    const Build &build, const net::Response &response, const QString &cachePath, bool isOffline)
{
    if (response.isOk()) {
        auto reply = fromBody(build, response.body);
        reply->originalURL = response.url;
        return reply;
    }
    if (!cachePath.isNull()) {
        if (const Value stored = Value::fromJson(Files::read(cachePath)); stored.isDictionary())
            return fromDictionary(build, stored);
    }
    auto reply = failure(build, isOffline ? ErrorCode::NoNetwork : ErrorCode::NetworkFailed);
    reply->error = response.failure;
    return reply;
}

bool demandsUpdate(const VLModel &reply)
{
    const QString exempt = Configuration::value("alternative_service").text();
    return reply.errorCode == ErrorCode::TooOld
        && VLFunction::valueForKeyOfURL("action", reply.originalURL) == "get_timestamp"
        && (exempt.isEmpty() || !reply.originalURL.startsWith(exempt));
}

}

ServiceRequest::ServiceRequest(
    const VLOldService &sender, VLOldService::Way way, const ServiceCall &call, VLOldService::Receiver receiver)
    : sender_(&sender)
    , way_(way)
    , call_(call)
    , receiver_(std::move(receiver))
    , host_(Client::apiHost())
    , customer_(customerOfSession())
{
}

QList<Ref<ServiceRequest>> ServiceRequest::sentBy(const VLOldService &sender)
{
    QList<Ref<ServiceRequest>> requests;
    std::ranges::copy_if(std::as_const(underWay()), std::back_inserter(requests),
        [&](const auto &request) { return request->sender_ == &sender; });
    return requests;
}

void ServiceRequest::forgetReply(const ServiceCall &call)
{
    const QString path = cachePath(call);
    for (const Ref<ServiceRequest> &request : underWay()) {
        if (request->cachePath_ == path)
            request->cachePath_.clear();
    }
    Files::removeLater(path);
}

void ServiceRequest::start()
{
    underWay().append(this);
    send();
}

void ServiceRequest::end()
{
    ui::StatusBar::setBusy(false);
    underWay().removeOne(this);
}

void ServiceRequest::loseSender()
{
    sender_ = nullptr;
    if (receiver_.isAwaited)
        end();
}

void ServiceRequest::send()
{
    const QString address = signedAddress(call_);
    net::Request request = httpRequest(address, call_);
    request.method = way_ == VLOldService::Way::Post ? "POST" : "GET";
    request.isRead = way_ == VLOldService::Way::Read;
    // The query stays out of it: it holds the token, and at times a password.
    debugLine(QString("Requesting(%1) URL:\n%2?action=%3")
                  .arg(request.method, address.section('?', 0, 0), VLFunction::valueForKeyOfURL("action", address)));
    cachePath_ = cachePath(call_);
    ui::StatusBar::setBusy(true);
    transfer_ = net::send(request, { this, &ServiceRequest::didRespond });
}

void ServiceRequest::didRespond(const net::Response &response)
{
    // A change that has left may have been made, also if the network has gone since.
    const bool isOffline = response.failure == net::Failure::NoNetwork
        || (way_ == VLOldService::Way::Read && net::reach() == net::Reach::None);
    inBackground([build = receiver_.build, response, path = cachePath(call_),
                     isOffline] { return readReply(build, response, path, isOffline); },
        { this, [this, body = response.body](const std::shared_ptr<VLModel> &reply) { didRead(*reply, body); } });
}

void ServiceRequest::didRead(const VLModel &reply, const QByteArray &body)
{
    const bool isServersDictionary = reply.dictOriginalData && !reply.originalURL.isNull();
    if (!isServersDictionary)
        return deliver(reply);
    if (reply.errorCode == ErrorCode::BadSignature || reply.errorCode == ErrorCode::BadTime)
        return signAgain(reply);

    exceptionCount = 0;
    if (demandsUpdate(reply)) {
        end();
        return notify(forceToUpdateNotice);
    }
    // After a login or logout under way it is open whose reply this is.
    if (call_.needCache && !reply.hasError && cachePath_ == cachePath(call_))
        Files::writeLater(cachePath_, body);
    deliver(reply);
}

void ServiceRequest::signAgain(const VLModel &refusal)
{
    const bool isBadTime = refusal.errorCode == ErrorCode::BadTime;
    debugLine(isBadTime ? "获取到了时间戳错误 errorCode = 95" : "获取到了非法操作 errorCode = 94");
    if (exceptionCount >= MostRefusals)
        return end(); // The callback is dropped uncalled, which is all that shows of it.
    ++exceptionCount;

    if (!call_.url.isNull())
        return deliver(refusal);
    if (!isBadTime)
        return sendAgain();
    net::Request request = httpRequest(unsignedAddress("get_time"));
    request.isRead = true;
    transfer_ = net::send(request, { this, &ServiceRequest::timeDidRespond });
}

// It is signed for the session of this moment. What one customer has asked of one server isn't done for the next.
void ServiceRequest::sendAgain()
{
    const bool isOtherCustomer = customer_ != 0 && customerOfSession() != 0 && customerOfSession() != customer_;
    if (way_ != VLOldService::Way::Read && (isOtherCustomer || Client::apiHost() != host_))
        return deliver(*failure(receiver_.build, ErrorCode::BadSignature));
    send();
}

// Code 95 also refuses a permanent id, and this reply brings the right one.
void ServiceRequest::timeDidRespond(const net::Response &response)
{
    const auto didParse = [this](const Value &reply) {
        debugLine(reply.isDictionary() ? QString("时间戳同步成功 server:%1 delta:0").arg(reply["timestamp"].text())
                                       : QString("ERROR:时间同步失败(网络状况极差)"));
        Client::setupPermanentId(reply);
        sendAgain();
    };
    inBackground([body = response.body] { return Value::fromJson(body); }, { this, didParse });
}

void ServiceRequest::deliver(const VLModel &reply)
{
    end();
    receiver_.deliver(reply);
}
