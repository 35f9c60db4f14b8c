#pragma once

#include <boost/describe/enum.hpp>
#include <string>

#include "engine/core/Clock.h"
#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

BOOST_DEFINE_ENUM_CLASS(RemoteConfigStatus, Success, Failure, Pending)
BOOST_DEFINE_ENUM_CLASS(RemoteConfigFailure, Invalid, Throttled, Error)

// Values that the app platform assigns to groups of players. Don't call it before the app platform has started.
class RemoteConfig {
public:
    struct FetchInfo {
        RemoteConfigStatus Status = RemoteConfigStatus::Success;
        RemoteConfigFailure Failure = RemoteConfigFailure::Invalid;
        UtcTime ThrottledUntil = {};
    };

    static RemoteConfig& Instance();
    virtual ~RemoteConfig() = default;

    // Loads the values from the server and ignores the cache.
    virtual Task<> Fetch() = 0;
    virtual FetchInfo LastFetch() = 0;
    // Starts using the values that were fetched last.
    virtual void Activate() = 0;
    // Empty if the value isn't set.
    virtual std::string GetText(const std::string& name) = 0;
};

}  // namespace brisklane
