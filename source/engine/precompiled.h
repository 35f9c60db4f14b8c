// Headers of the standard library and of other libraries that many source files use. Don't add our own headers, because
// they change too often.
#pragma once

// Leave out Bessel functions and the like, which g++ would instantiate for each file.
#include <cstddef>
#undef _GLIBCXX_USE_STD_SPEC_FUNCS

#include <algorithm>
#include <any>
#include <array>
#include <atomic>
#include <bitset>
#include <boost/describe.hpp>
#include <boost/mp11.hpp>
#include <charconv>
#include <chrono>
#include <cmath>
#include <coroutine>
#include <cstdint>
#include <deque>
#include <exception>
#include <filesystem>
#include <fmt/core.h>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <span>
#include <stop_token>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <variant>
#include <vector>

#ifndef __clang__
// These headers need functions of all kinds of strings. g++ would instantiate them for each file, unless constants have
// already needed them here. This saves 40 ms per file.
template <class Char>
constexpr bool UseStrings() {
    std::basic_string<Char> text(2, Char()), copy(text.data(), text.size());
    text.resize(20);
    text += copy;
    text.insert(0, copy);
    return std::basic_string<Char>(text.begin(), text.end()) == text;
}
static_assert(UseStrings<char>() && UseStrings<wchar_t>() && UseStrings<char8_t>() && UseStrings<char16_t>() &&
              UseStrings<char32_t>());
#endif
