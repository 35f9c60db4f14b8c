/*
 * Hashes a text with SHA-256 and writes each of the 32 bytes as two lower-case digits,
 * zero-padded.
 */
#include "server/framework/Tokens.h"

#include <array>
#include <fmt/ranges.h>
#include <openssl/evp.h>

namespace server {

std::string Digest(std::string_view text) {
    std::array<unsigned char, 32> bytes;
    EVP_Digest(text.data(), text.size(), bytes.data(), nullptr, EVP_sha256(), nullptr);
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

}  // namespace server
