#pragma once

#include <string>
#include <string_view>

namespace engine {

// 40 lower-case hexadecimal digits. It names content; it is no protection for secrets.
std::string Sha1(std::string_view bytes);

// As the header Content-Md5 has it: in Base64. It finds damage on the way only.
std::string Md5Text(std::string_view bytes);

}  // namespace engine
