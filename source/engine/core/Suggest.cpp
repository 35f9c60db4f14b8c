/*
 * Picks a hint for a mistyped name: the nearest valid name by edit distance or, if none is close,
 * a list of all names or the most similar ones.
 */
#include "engine/core/Suggest.h"

#include <algorithm>
#include <cctype>
#include <fmt/ranges.h>
#include <numeric>
#include <utility>

namespace engine {
namespace {

std::size_t EditDistance(std::string_view a, std::string_view b) {
    // Before pass i, row[j] is the distance from the first i letters of a to the first j of b, so
    // one row is enough.
    std::vector<std::size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (std::size_t i = 0; i < a.size(); ++i) {
        std::size_t diagonal = std::exchange(row[0], i + 1);
        for (std::size_t j = 0; j < b.size(); ++j) {
            const bool same = std::tolower(a[i]) == std::tolower(b[j]);
            diagonal = std::exchange(row[j + 1], std::min({row[j] + 1, row[j + 1] + 1, diagonal + !same}));
        }
    }
    return row.back();
}

}  // namespace

std::string Suggest(std::string_view wrong, const std::vector<std::string_view>& right) {
    if (right.empty()) return "there are none";
    const auto distance = [wrong](std::string_view name) {
        // At equal distance, false sorts first, so a name with the same first letter wins.
        return std::pair(EditDistance(wrong, name), !name.starts_with(wrong.substr(0, 1)));
    };
    const std::string_view nearest = *std::ranges::min_element(right, {}, distance);
    // Six letters allow 1 + 6 / 3 = 3 edits.
    if (EditDistance(wrong, nearest) <= 1 + wrong.size() / 3) return fmt::format("did you mean {}?", nearest);
    constexpr int mostListed = 12, fewListed = 4;
    if (right.size() <= mostListed) return fmt::format("there are {}", fmt::join(right, ", "));
    std::vector<std::string_view> similar(fewListed);
    std::ranges::partial_sort_copy(right, similar, {}, distance, distance);
    return fmt::format("there are {}, …", fmt::join(similar, ", "));
}

}  // namespace engine
