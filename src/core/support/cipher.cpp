#include "core/support/cipher.h"

#include <openssl/evp.h>

static constexpr int BlockSize = 16;

QByteArray AES128EncryptWithKey(const QByteArray &data, const QString &key)
{
    const QByteArray keyBytes = key.toUtf8().leftJustified(BlockSize, '\0', true);
    QByteArray encrypted(data.size() + BlockSize, '\0');
    auto *const out = reinterpret_cast<uchar *>(encrypted.data());
    const auto bytes = [](const QByteArray &array) { return reinterpret_cast<const uchar *>(array.constData()); };

    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX *)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int size = 0;
    int lastSize = 0;
    const bool isDone = cipher && EVP_EncryptInit_ex(cipher.get(), EVP_aes_128_ecb(), nullptr, bytes(keyBytes), nullptr)
        && EVP_EncryptUpdate(cipher.get(), out, &size, bytes(data), int(data.size()))
        && EVP_EncryptFinal_ex(cipher.get(), out + size, &lastSize);
    return isDone ? encrypted.left(size + lastSize) : QByteArray();
}

QString AES128EncryptTextWithKey(const QString &text, const QString &key)
{
    const QByteArray encrypted = AES128EncryptWithKey(text.toUtf8(), key);
    return encrypted.isNull() ? QString() : QString::fromLatin1(encrypted.toBase64());
}
