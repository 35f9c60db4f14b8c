#pragma once

#include <boost/describe/class.hpp>
#include <stop_token>

#include "engine/core/Json.h"
#include "engine/core/Task.h"
#include "foundation/network/HttpRequester.h"

namespace brisklane {

struct UserLocationData {
    bool IsGdprRegion = false;  // the law requires that players are asked
    bool IsUSRegion = false;

    static constexpr JsonKey jsonKeys[] = {{"IsGdprRegion", "is_gdpr"}, {"IsUSRegion", "is_us"}};
};
BOOST_DESCRIBE_STRUCT(UserLocationData, (), (IsGdprRegion, IsUSRegion))

// Asks the game server for the player's region. Throws if the reply is invalid.
Task<UserLocationData> RequestUserLocationData(std::shared_ptr<IHttpRequester> requester, std::stop_token stop);

}  // namespace brisklane
