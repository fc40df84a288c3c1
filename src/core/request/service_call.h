#pragma once

#include "net/http.h"

// Values go in as typed and are escaped once, on their way out. A null value leaves its parameter out.
struct Param {
    Param(const QString &key, const QString &value);
    Param(const QString &key, qint64 value);
    template <std::floating_point Real>
    Param(const QString &key, Real value) = delete; // Say how many decimals: pass a text.

    QString key;
    QString value;
};
using Params = QList<Param>;

QString unlessEmpty(const QString &value); // For a parameter that is also left out when it is empty.

// "a=1&b=2": for the body of a POST, or the query of an address that is built by hand.
QByteArray formBody(const Params &params);

// The parameters join the address's own query, in front of any "#". What was there stays as it is.
QString withParams(const QString &address, const Params &params);

// The parameters of a query that somebody else has written, to be sent along with the client's own. Left out are those
// that would replace one of these or a part of the signature.
Params foreignParams(const QString &query, const Params &own);

// All that is needed to sign a request, and to sign it again.
struct ServiceCall {
    QString action = {};
    Params params = {};
    Params tail = {}; // Behind the signature.
    int port = 0; // In place of port 82.
    QString script = {}; // In place of "index.php".
    bool needCache = false; // The customer's last good reply stands in when the network fails.
    QByteArray body = {}; // For asynPost(): formBody(), or bytes …
    QList<net::FormPart> form = {}; // … or a form with files.
    QString url = {}; // A finished address in place of action and parameters: never signed again.
};

QString signedAddress(const ServiceCall &call); // Signed at this second. Empty without an action.
QString unsignedAddress(const QString &action); // For asking the time, which must work while signatures don't.
