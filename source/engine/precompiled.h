// Headers of the standard library and of libraries that many sources use; ours stay out, they change too often.
#pragma once

#include <algorithm>
#include <array>
#include <boost/describe/class.hpp>
#include <chrono>
#include <coroutine>
#include <cstdint>
#include <exception>
#include <fmt/format.h>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <variant>
#include <vector>
