#include "Certificate.h"

#include <QDateTime>
#include <QDir>
#include <QFile>
#include <QRandomGenerator>
#include <QSslCertificate>
#include <QSslKey>
#include <QTemporaryDir>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <stdexcept>

namespace service {

namespace {

template <auto release>
struct Release {
    template <class T>
    void operator()(T* value) const {
        release(value);
    }
};

void extend(X509* certificate, int kind, const char* value) {
    X509V3_CTX context;
    X509V3_set_ctx(&context, certificate, certificate, nullptr, nullptr, 0);
    const std::unique_ptr<X509_EXTENSION, Release<X509_EXTENSION_free>> extension(
        X509V3_EXT_conf_nid(nullptr, &context, kind, value));
    X509_add_ext(certificate, extension.get(), -1);
}

/// Creates a key and its certificate, as PEM. The certificate is only valid for this computer, and can't be
/// used to sign others, even if the key is stolen.
QByteArray makeIdentity() {
    const std::unique_ptr<EVP_PKEY, Release<EVP_PKEY_free>> key(EVP_EC_gen("P-256"));
    const std::unique_ptr<X509, Release<X509_free>> certificate(X509_new());
    X509_set_version(certificate.get(), X509_VERSION_3);
    const auto number = QRandomGenerator::system()->generate64() >> 1;
    ASN1_INTEGER_set_uint64(X509_get_serialNumber(certificate.get()), number);
    constexpr long day = 24 * 60 * 60;
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -day);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3650 * day);
    const auto title = "Local service " + QByteArray::number(number, 16);
    auto* const name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_UTF8,
                               reinterpret_cast<const unsigned char*>(title.data()), -1, -1, 0);
    X509_set_issuer_name(certificate.get(), name);
    X509_set_pubkey(certificate.get(), key.get());
    extend(certificate.get(), NID_basic_constraints, "critical,CA:FALSE");
    extend(certificate.get(), NID_key_usage, "critical,digitalSignature");
    extend(certificate.get(), NID_ext_key_usage, "serverAuth");
    extend(certificate.get(), NID_subject_alt_name, "DNS:localhost,IP:127.0.0.1");
    extend(certificate.get(), NID_subject_key_identifier, "hash");
    extend(certificate.get(), NID_authority_key_identifier, "keyid:always");
    if (!X509_sign(certificate.get(), key.get(), EVP_sha256()))
        throw std::runtime_error("The service's certificate can't be made.");

    const std::unique_ptr<BIO, Release<BIO_free_all>> text(BIO_new(BIO_s_mem()));
    PEM_write_bio_PKCS8PrivateKey(text.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    PEM_write_bio_X509(text.get(), certificate.get());
    char* data = nullptr;
    const auto size = BIO_get_mem_data(text.get(), &data);
    return QByteArray(data, size);
}

/// Writes to a temporary file and renames it, so that a crash never leaves an incomplete file.
void write(const QString& path, const QByteArray& content, QFile::Permissions permissions) {
    const auto aside = path + ".new";
    QFile::remove(aside);
    QFile file(aside);
    if (!file.open(QFile::WriteOnly | QFile::NewOnly, permissions) || file.write(content) != content.size() ||
        !file.flush() || std::rename(QFile::encodeName(aside).data(), QFile::encodeName(path).data()) != 0)
        throw std::runtime_error("Can't write " + path.toStdString());
}

QByteArray read(const QString& path) {
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

} // namespace

Certificate Certificate::in(const QString& folder) {
    QDir().mkpath(folder);
    // The key and its certificate are in the same file, so that they always match.
    const auto identityFile = folder + "/identity.pem";
    auto identity = read(identityFile);
    auto certificate = QSslCertificate(identity);
    auto key = QSslKey(identity, QSsl::Ec);
    if (certificate.isNull() || key.isNull() || certificate.expiryDate() < QDateTime::currentDateTime()) {
        identity = makeIdentity();
        write(identityFile, identity, QFile::ReadOwner | QFile::WriteOwner);
        certificate = QSslCertificate(identity);
        key = QSslKey(identity, QSsl::Ec);
    }

    Certificate made;
    made.file = folder + "/certificate.pem";
    if (read(made.file) != certificate.toPem())
        write(made.file, certificate.toPem(),
              QFile::ReadOwner | QFile::WriteOwner | QFile::ReadGroup | QFile::ReadOther);
    made.configuration = QSslConfiguration::defaultConfiguration();
    made.configuration.setLocalCertificate(certificate);
    made.configuration.setPrivateKey(key);
    made.configuration.setPeerVerifyMode(QSslSocket::VerifyNone);
    return made;
}

const Certificate& Certificate::temporary() {
    static const QTemporaryDir folder;
    static const auto certificate = in(folder.path());
    return certificate;
}

} // namespace service
