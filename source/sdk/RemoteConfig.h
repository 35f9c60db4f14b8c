#pragma once

#include <boost/describe/enum.hpp>
#include <string>

#include "engine/core/Clock.h"
#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

BOOST_DEFINE_ENUM_CLASS(RemoteConfigStatus, Success, Failure, Pending)
BOOST_DEFINE_ENUM_CLASS(RemoteConfigFailure, Invalid, Throttled, Error)

// Values that the app platform gives to groups of players. Ask nothing before the platform has started.
class RemoteConfig {
public:
    struct FetchInfo {
        RemoteConfigStatus Status = RemoteConfigStatus::Success;
        RemoteConfigFailure Failure = RemoteConfigFailure::Invalid;
        Moment ThrottledUntil = {};
    };

    // The one of this device: a simulation.
    static RemoteConfig& Instance();
    virtual ~RemoteConfig() = default;

    // From the server, whatever is cached.
    virtual Task<> Fetch() = 0;
    virtual FetchInfo LastFetch() = 0;
    // What was fetched counts from now on.
    virtual void Activate() = 0;
    // Empty for a value that nobody has set.
    virtual std::string GetText(const std::string& name) = 0;
};

}  // namespace brisklane
