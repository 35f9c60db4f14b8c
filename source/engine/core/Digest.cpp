/*
 * Computes digests with OpenSSL's one-shot EVP_Digest and writes them as hexadecimal or Base64
 * text. Both Base64 functions share one helper, and the URL-safe variant then replaces characters
 * in its result. A failure in OpenSSL is thrown as a std::runtime_error.
 */
#include "engine/core/Digest.h"

#include <algorithm>
#include <fmt/core.h>
#include <openssl/evp.h>
#include <stdexcept>

namespace engine {

std::string Sha1(std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_sha1(), nullptr))
        throw std::runtime_error("Can't compute a SHA-1 digest");
    std::string text;
    for (unsigned int index = 0; index < size; ++index) text += fmt::format("{:02x}", digest[index]);
    return text;
}

namespace {

std::string DigestInBase64(std::string_view bytes, const EVP_MD* kind) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, kind, nullptr))
        throw std::runtime_error("Can't compute a digest");
    // EVP_EncodeBlock also writes a terminating zero, hence the extra byte: 16 bytes of MD5 need
    // 24 characters plus 1. The resize to the returned length drops it again.
    std::string text(4 * ((size + 2) / 3) + 1, '\0');
    text.resize(static_cast<std::size_t>(
        EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), digest, static_cast<int>(size))));
    return text;
}

}  // namespace

std::string Md5Text(std::string_view bytes) { return DigestInBase64(bytes, EVP_md5()); }

std::string Sha256UrlText(std::string_view bytes) {
    std::string text = DigestInBase64(bytes, EVP_sha256());
    std::ranges::replace(text, '+', '-');
    std::ranges::replace(text, '/', '_');
    // 32 bytes leave a remainder of 2 when divided by 3, so there is one "=" at index 43 to cut
    // at.
    text.resize(text.find('='));
    return text;
}

}  // namespace engine
