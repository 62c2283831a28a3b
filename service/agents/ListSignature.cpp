#include "ListSignature.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QtEndian>
#include <bit>
#include <openssl/evp.h>
#include <stdexcept>

namespace service {

namespace {

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;

// Constants of OpenPGP, and the date of the key
constexpr int ed25519 = 22;
constexpr int sha256 = 8;
constexpr qint64 made = 1'704'067'200;

const auto byte = [](int value) { return QByteArray(1, char(value)); };

template <class Number>
QByteArray number(qint64 value) {
    QByteArray bytes(sizeof(Number), Qt::Uninitialized);
    qToBigEndian(Number(value), bytes.data());
    return bytes;
}

/// An integer in the format of OpenPGP: its length in bits, then the bytes without leading zeros.
QByteArray integer(QByteArray value) {
    while (value.startsWith('\0'))
        value.remove(0, 1);
    const auto bits =
        value.isEmpty() ? 0 : 8 * (value.size() - 1) + std::bit_width(static_cast<unsigned char>(value[0]));
    return number<quint16>(bits) + value;
}

QByteArray packet(int kind, const QByteArray& body) {
    return byte(0xc0 | kind) + byte(0xff) + number<quint32>(body.size()) + body;
}

Key derived(const QSslKey& secret) {
    const auto seed = QCryptographicHash::hash(secret.toDer(), QCryptographicHash::Sha256);
    return {EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr,
                                         reinterpret_cast<const unsigned char*>(seed.data()),
                                         size_t(seed.size())),
            EVP_PKEY_free};
}

} // namespace

QByteArray ListSignature::key() const {
    QByteArray point(32, Qt::Uninitialized);
    auto size = size_t(point.size());
    if (EVP_PKEY_get_raw_public_key(derived(secret).get(), reinterpret_cast<unsigned char*>(point.data()),
                                    &size) != 1)
        throw std::runtime_error("The key that signs lists can't be made.");
    return byte(4) + number<quint32>(made) + byte(ed25519) +
           QByteArray::fromHex("092b06010401da470f01") + // The identifier of the curve
           integer('\x40' + point);
}

QByteArray ListSignature::identity() const {
    const auto own = key();
    return byte(0x99) + number<quint16>(own.size()) + own;
}

QString ListSignature::fingerprint() const {
    return QString::fromLatin1(QCryptographicHash::hash(identity(), QCryptographicHash::Sha1).toHex())
        .toUpper();
}

QByteArray ListSignature::keyring() const {
    constexpr int certifiesName = 0x13;
    const QByteArray name = "Local service";
    return packet(6, key()) + packet(13, name) +
           signature(certifiesName, identity() + byte(0xb4) + number<quint32>(name.size()) + name);
}

QByteArray ListSignature::signature(int kind, const QByteArray& signedContent) const {
    const auto time = byte(5) + byte(2) + number<quint32>(QDateTime::currentSecsSinceEpoch());
    const auto issuer = byte(9) + byte(16) + QByteArray::fromHex(fingerprint().right(16).toLatin1());
    const auto head =
        byte(4) + byte(kind) + byte(ed25519) + byte(sha256) + number<quint16>(time.size()) + time;
    const auto digest =
        QCryptographicHash::hash(signedContent + head + byte(4) + byte(0xff) + number<quint32>(head.size()),
                                 QCryptographicHash::Sha256);

    QByteArray proof(64, Qt::Uninitialized);
    auto size = size_t(proof.size());
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    if (EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, derived(secret).get()) != 1 ||
        EVP_DigestSign(context.get(), reinterpret_cast<unsigned char*>(proof.data()), &size,
                       reinterpret_cast<const unsigned char*>(digest.data()), size_t(digest.size())) != 1)
        throw std::runtime_error("The list can't be signed.");
    return packet(2, head + number<quint16>(issuer.size()) + issuer + digest.first(2) +
                         integer(proof.first(32)) + integer(proof.last(32)));
}

} // namespace service
