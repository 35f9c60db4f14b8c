#pragma once

#include <array>
#include <boost/describe/enumerators.hpp>
#include <boost/mp11/list.hpp>
#include <cstddef>
#include <iterator>

namespace brisklane {

// How many kinds an enumeration has. The table of these kinds has a row for each, in the order of their numbers.
template <class Kind>
constexpr std::size_t countOf = boost::mp11::mp_size<boost::describe::describe_enumerators<Kind>>::value;

// For a static_assert beside the table: no kind is missing, and none stands in another's place.
template <class Kind, class Table>
constexpr bool HasRowForEach(const Table& rows) {
    std::size_t place = 0;
    for (const auto& row : rows)
        if (static_cast<std::size_t>(row.type) != place++) return false;
    return place == countOf<Kind>;
}

}  // namespace brisklane
