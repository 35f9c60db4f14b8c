/*
 * Creates random identifiers with a fast generator, and secrets with OpenSSL's cryptographic one,
 * so the two must not be swapped.
 */
#include "engine/core/Guid.h"

#include <array>
#include <boost/uuid/random_generator.hpp>
#include <boost/uuid/uuid_io.hpp>
#include <fmt/ranges.h>
#include <openssl/rand.h>

#include "engine/core/Exception.h"

namespace engine {

std::string NewGuid() {
    // One generator per thread needs no lock and is seeded once.
    thread_local boost::uuids::random_generator_mt19937 random;
    return to_string(random());
}

std::string NewSecret() {
    std::array<unsigned char, 32> bytes;
    if (RAND_bytes(bytes.data(), bytes.size()) != 1) throw Exception("Can't get random bytes from the system");
    // Two digits per byte keep leading zeros, so the length stays 64.
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

}  // namespace engine
