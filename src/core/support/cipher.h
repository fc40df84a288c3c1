#pragma once

#include <QString>

// AES-128 in ECB mode with PKCS #7 padding. The key is cut or filled with zeros to 16 bytes of UTF-8.
// ECB shows which blocks are equal: use it only where a peer demands it. Null if the cipher fails.
QByteArray AES128EncryptWithKey(const QByteArray &data, const QString &key);
QString AES128EncryptTextWithKey(const QString &text, const QString &key); // As Base64.
