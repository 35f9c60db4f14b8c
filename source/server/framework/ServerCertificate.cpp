/*
 * Provides a self-signed certificate and its key for TLS, both kept as PEM text. `LoadOrCreate`
 * reuses the pair in a folder if `IsUsable` accepts it, and otherwise lets `Make` create one and
 * `Write` save it. `Enter` parses the texts again and hands them to an OpenSSL context. OpenSSL
 * objects live only within single calls here, owned by `Owned`.
 */
#include "server/framework/ServerCertificate.h"

#include <fmt/core.h>
#include <memory>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <sys/stat.h>

#include "engine/core/Exception.h"
#include "engine/data/Files.h"

namespace server {

using namespace engine;

namespace {

// A certificate is replaced this long before it expires, but only when `LoadOrCreate` is called.
constexpr int daysLeftAtLeast = 30;
constexpr const char *certificateName = "services.pem", *keyName = "services.key";

// Lets `unique_ptr` release each OpenSSL type with its own function.
struct Free {
    void operator()(EVP_PKEY* key) const { EVP_PKEY_free(key); }
    void operator()(X509* certificate) const { X509_free(certificate); }
    void operator()(X509_EXTENSION* extension) const { X509_EXTENSION_free(extension); }
    void operator()(BIO* memory) const { BIO_free(memory); }
};
template <class T>
using Owned = std::unique_ptr<T, Free>;

// Returns null if the text isn't a certificate in PEM format. The BIO reads from `text` without
// copying it, so `text` must outlive it.
Owned<X509> ReadCertificate(const std::string& text) {
    const Owned<BIO> memory(BIO_new_mem_buf(text.data(), static_cast<int>(text.size())));
    return Owned<X509>(PEM_read_bio_X509(memory.get(), nullptr, nullptr, nullptr));
}
Owned<EVP_PKEY> ReadKey(const std::string& text) {
    const Owned<BIO> memory(BIO_new_mem_buf(text.data(), static_cast<int>(text.size())));
    return Owned<EVP_PKEY>(PEM_read_bio_PrivateKey(memory.get(), nullptr, nullptr, nullptr));
}

// The bytes belong to the BIO, so they are copied before it is freed.
std::string Text(const Owned<BIO>& memory) {
    char* bytes = nullptr;
    const long length = BIO_get_mem_data(memory.get(), &bytes);
    return std::string(bytes, static_cast<std::size_t>(length));
}

// `value` uses the syntax of OpenSSL's configuration files, such as "DNS:localhost". The
// certificate gets a copy of the extension, so this one is still freed here.
void Extend(X509& certificate, int kind, const std::string& value) {
    const Owned<X509_EXTENSION> extension(X509V3_EXT_conf_nid(nullptr, nullptr, kind, value.c_str()));
    if (!extension || !X509_add_ext(&certificate, extension.get(), -1))
        throw ArgumentException("Can't put this into a certificate: " + value);
}

// Files that are damaged or don't belong together are treated like missing ones.
bool IsUsable(const std::string& certificate, const std::string& key) {
    const Owned<X509> read = ReadCertificate(certificate);
    const Owned<EVP_PKEY> readKey = ReadKey(key);
    if (!read || !readKey || !X509_check_private_key(read.get(), readKey.get())) return false;
    int days = 0, seconds = 0;
    // The comparison gives 0 for an unreadable date, which also fails. Only whole days count: 29
    // days and 23 hours are too few. An expired certificate has negative days.
    return X509_cmp_current_time(X509_get0_notBefore(read.get())) < 0 &&
           ASN1_TIME_diff(&days, &seconds, nullptr, X509_get0_notAfter(read.get())) && days >= daysLeftAtLeast;
}

}  // namespace

ServerCertificate::ServerCertificate(std::string certificate, std::string key)
    : certificate(std::move(certificate)), key(std::move(key)) {}

ServerCertificate ServerCertificate::Make(const std::string& names, const Dates& dates) {
    const Owned<EVP_PKEY> key(EVP_EC_gen("P-256"));
    const Owned<X509> certificate(X509_new());
    // The value 2 stands for version 3, which extensions need.
    X509_set_version(certificate.get(), 2);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate.get()), 1);
    if (!ASN1_TIME_set_string_X509(X509_getm_notBefore(certificate.get()), dates.from) ||
        !ASN1_TIME_set_string_X509(X509_getm_notAfter(certificate.get()), dates.to))
        throw ArgumentException(
            fmt::format("Can't create a certificate that is valid from {} to {}", dates.from, dates.to));
    X509_set_pubkey(certificate.get(), key.get());
    X509_NAME* name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("Local services"), -1,
                               -1, 0);
    // Issuer and subject are the same, because the certificate is signed with its own key.
    X509_set_issuer_name(certificate.get(), name);
    Extend(*certificate, NID_basic_constraints, "critical,CA:TRUE");
    Extend(*certificate, NID_subject_alt_name, names);
    const Owned<BIO> signedText(BIO_new(BIO_s_mem())), keyText(BIO_new(BIO_s_mem()));
    // The signature covers all fields, so it must come after the last change. The key is written
    // without encryption, since no cipher is given.
    if (!X509_sign(certificate.get(), key.get(), EVP_sha256()) ||
        !PEM_write_bio_X509(signedText.get(), certificate.get()) ||
        !PEM_write_bio_PrivateKey(keyText.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr))
        throw Exception("Can't create a certificate");
    return {Text(signedText), Text(keyText)};
}

ServerCertificate ServerCertificate::LoadOrCreate(const std::filesystem::path& folder, const std::string& names) {
    const auto certificate = ReadFile(folder / certificateName), key = ReadFile(folder / keyName);
    // `names` isn't compared with a certificate that is already there. It only matters for a new
    // one.
    if (certificate && key && IsUsable(*certificate, *key)) return {*certificate, *key};
    ServerCertificate made = Make(names);
    made.Write(folder);
    return made;
}

void ServerCertificate::Write(const std::filesystem::path& folder) const {
    // New files get no permissions for the group and others while this mask is set. It applies to
    // the whole process, so it only surrounds the writing of the key.
    const mode_t before = umask(0077);
    ReplaceFile(folder / keyName, key);
    umask(before);
    // If the process stops between the two files, the new key doesn't fit the old certificate.
    // `IsUsable` then rejects the pair, and a new one is made.
    ReplaceFile(folder / certificateName, certificate);
}

void ServerCertificate::Enter(ssl_ctx_st& context) const {
    // The context takes its own references, so the temporary objects may be freed. With the
    // certificate set first, OpenSSL also rejects a key that doesn't match it. Unreadable texts
    // give null and fail here, too.
    if (SSL_CTX_use_certificate(&context, ReadCertificate(certificate).get()) != 1 ||
        SSL_CTX_use_PrivateKey(&context, ReadKey(key).get()) != 1)
        throw Exception("Can't use the certificate of the game server");
}

}  // namespace server
