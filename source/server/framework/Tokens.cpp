#include "server/framework/Tokens.h"

#include <array>
#include <fmt/ranges.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include "engine/core/Exception.h"

namespace server {

std::string NewSecret() {
    std::array<unsigned char, 32> bytes;
    if (RAND_bytes(bytes.data(), bytes.size()) != 1) throw engine::Exception("Can't get random bytes from the system");
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

std::string Digest(std::string_view text) {
    std::array<unsigned char, 32> bytes;
    EVP_Digest(text.data(), text.size(), bytes.data(), nullptr, EVP_sha256(), nullptr);
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

}  // namespace server
