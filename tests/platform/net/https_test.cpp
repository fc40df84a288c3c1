#include "net/http.h"

#include "base/debug.h"
#include "support/local_server.h"
#include "support/waiting.h"

#include <QSslKey>
#include <QSslServer>
#include <gmock/gmock.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

namespace {

constexpr long SecondsOfADay = 24 * 60 * 60;

struct Identity {
    QSslCertificate certificate;
    QSslKey key;
};

QByteArray pemWrittenBy(const std::function<void(BIO *)> &write)
{
    const std::unique_ptr<BIO, decltype(&BIO_free)> memory(BIO_new(BIO_s_mem()), BIO_free);
    write(memory.get());
    char *bytes = nullptr;
    const long size = BIO_get_mem_data(memory.get(), &bytes);
    return { bytes, size };
}

// Signed by itself.
Identity newIdentity(const char *host, int daysLeft)
{
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> owned(X509_new(), X509_free);
    X509 *const certificate = owned.get();
    X509_NAME *const name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uchar *>(host), -1, -1, 0);
    X509_set_issuer_name(certificate, name);
    X509_gmtime_adj(X509_getm_notBefore(certificate), -2 * SecondsOfADay);
    X509_gmtime_adj(X509_getm_notAfter(certificate), daysLeft * SecondsOfADay);
    X509_set_pubkey(certificate, key.get());
    X509_sign(certificate, key.get(), EVP_sha256());

    const auto writeKey = [&](BIO *out) { PEM_write_bio_PrivateKey(out, key.get(), nullptr, nullptr, 0, nullptr, {}); };
    return { QSslCertificate(pemWrittenBy([&](BIO *out) { PEM_write_bio_X509(out, certificate); })),
        QSslKey(pemWrittenBy(writeKey), QSsl::Ec) };
}

void trust(const Identity &identity)
{
    QSslConfiguration all = QSslConfiguration::defaultConfiguration();
    all.setCaCertificates({ identity.certificate });
    QSslConfiguration::setDefaultConfiguration(all);
}

// Gives one answer to everything. It runs while the test waits.
class TlsServer : QSslServer {
public:
    TlsServer(const Identity &identity, const QByteArray &status = "200 OK")
    {
        QSslConfiguration tls = QSslConfiguration::defaultConfiguration();
        tls.setLocalCertificate(identity.certificate);
        tls.setPrivateKey(identity.key);
        tls.setPeerVerifyMode(QSslSocket::VerifyNone);
        setSslConfiguration(tls);
        connect(this, &QTcpServer::pendingConnectionAvailable, this, [this, status] {
            QTcpSocket *const socket = nextPendingConnection();
            connect(socket, &QTcpSocket::readyRead, socket, [this, socket, status] {
                heard += socket->readAll();
                socket->write("HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: 5\r\n\r\nhello");
                socket->disconnectFromHost();
            });
        });
        listen(QHostAddress::LocalHost);
    }

    QString url() const { return QString("https://localhost:%1/?token=7").arg(serverPort()); }

    QByteArray heard;
};

net::Response responseTo(const net::Request &request)
{
    net::Response response;
    const net::Pending pending = net::send(
        request, Action<const net::Response &>::unowned([&](const net::Response &reply) { response = reply; }));
    EXPECT_TRUE(eventually([&] { return !pending; }));
    return response;
}

}

TEST(Https, onlyAServerThatProvesItsNameHearsTheRequest)
{
    const struct {
        const char *host;
        int daysLeft;
        bool isTrusted;
        std::string fault = {}; // Part of what the debug lines say. None: the certificate is good.
    } cases[] = {
        { "localhost", 1, true },
        { "localhost", 1, false, "self-signed" },
        { "shop.example", 1, true, "host name" },
        { "localhost", -1, true, "expired" },
    };
    setVerbose(true);
    for (int index = 0; const auto &[host, daysLeft, isTrusted, fault] : cases) {
        SCOPED_TRACE(index++);
        const Identity identity = newIdentity(host, daysLeft);
        trust(isTrusted ? identity : newIdentity(host, daysLeft));
        for (const bool isRead : { true, false }) {
            TlsServer server(identity);
            testing::internal::CaptureStderr();
            const net::Response response = responseTo({ .url = server.url(), .isRead = isRead });
            EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr(fault));
            const bool isGood = fault.empty();
            const auto refusal = isRead ? net::Failure::Unreachable : net::Failure::NotConnected;
            EXPECT_EQ(response.failure, isGood ? net::Failure::None : refusal);
            EXPECT_EQ(response.body, isGood ? "hello" : "");
            EXPECT_EQ(server.heard.contains("token=7"), isGood);
        }
    }
}

TEST(Https, aRedirectToPlainHttpIsNotFollowed)
{
    const Identity identity = newIdentity("localhost", 1);
    trust(identity);
    LocalServer plain;
    for (const bool isRead : { true, false }) {
        TlsServer server(identity, "307 Moved\r\nLocation: " + plain.url().toUtf8());
        EXPECT_EQ(responseTo({ .url = server.url(), .isRead = isRead }).failure, net::Failure::Unreachable);
        EXPECT_FALSE(server.heard.isEmpty());
    }
    EXPECT_TRUE(plain.requests().isEmpty());
}
