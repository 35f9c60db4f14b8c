#pragma once

#include <array>
#include <boost/describe/enumerators.hpp>
#include <boost/mp11/list.hpp>
#include <cstddef>
#include <iterator>

namespace engine {

template <class Kind>
constexpr std::size_t countOf = boost::mp11::mp_size<boost::describe::describe_enumerators<Kind>>::value;

// True if the table has one row for each value, in the right order. Use it in a static_assert next to the table.
template <class Kind, class Table>
constexpr bool HasRowForEach(const Table& rows) {
    std::size_t place = 0;
    for (const auto& row : rows)
        if (static_cast<std::size_t>(row.type) != place++) return false;
    return place == countOf<Kind>;
}

}  // namespace engine
