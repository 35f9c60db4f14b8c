// Boost.Process in its first version. Since Boost 1.88, <boost/process.hpp> has another interface, and Boost 1.81
// doesn't have the new path of the first one yet.
#pragma once

#if __has_include(<boost/process/v1.hpp>)
#include <boost/process/v1.hpp>
namespace bp = boost::process::v1;
#else
#include <boost/process.hpp>
namespace bp = boost::process;
#endif
