#pragma once

#include <string>
#include <string_view>

namespace engine {

// Returns 40 lower-case hexadecimal digits. Use it to identify content, not to protect secrets.
std::string Sha1(std::string_view bytes);

// Returns the digest in Base64, as in the header Content-MD5. It detects transfer errors, not tampering.
std::string Md5Text(std::string_view bytes);

// Returns the SHA-256 digest in URL-safe Base64 without padding: 43 characters. It can protect secrets.
std::string Sha256UrlText(std::string_view bytes);

}  // namespace engine
