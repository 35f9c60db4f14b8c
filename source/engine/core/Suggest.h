#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Returns "did you mean …?" with the most similar name, or a list of valid names.
std::string Suggest(std::string_view wrong, const std::vector<std::string_view>& right);

}  // namespace engine
