#include "engine/core/Digest.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <stdexcept>

namespace engine {

std::string Sha1(std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_sha1(), nullptr))
        throw std::runtime_error("Can't compute a SHA-1 digest");
    std::string text;
    for (unsigned int index = 0; index < size; ++index)
        fmt::format_to(std::back_inserter(text), "{:02x}", digest[index]);
    return text;
}

std::string Md5Text(std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr))
        throw std::runtime_error("Can't compute an MD5 digest");
    std::string text(4 * ((size + 2) / 3) + 1, '\0');
    text.resize(static_cast<std::size_t>(
        EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), digest, static_cast<int>(size))));
    return text;
}

}  // namespace engine
