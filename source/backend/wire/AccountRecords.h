/*
 * Holds the bodies of requests that rename a player, delete personal data, or manage social
 * profiles, links and friends. Each struct is followed by a BOOST_DESCRIBE_STRUCT that lists its
 * members for reflection. A new member must be added to that list too, or code that works through
 * the descriptions won't see it.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <optional>
#include <string>
#include <vector>

#include "backend/wire/KeyValue.h"

namespace brisklane {

struct PlayerNameChangeRequestData {
    // Being optional, a name that isn't set differs from an empty one.
    std::optional<std::string> name;
    std::optional<std::string> countryCode;
};
BOOST_DESCRIBE_STRUCT(PlayerNameChangeRequestData, (), (name, countryCode))

// The game only sets `aaid`, to the device's advertising id.
struct GDPRDeleteDataRequest {
    std::optional<std::string> gaid = {};
    std::optional<std::string> aaid = {};
    std::optional<std::string> idfa = {};
};
BOOST_DESCRIBE_STRUCT(GDPRDeleteDataRequest, (), (gaid, aaid, idfa))

struct CreateSocialProfileRequestData {
    std::optional<std::string> name;
    std::optional<std::vector<KeyValue>> metadata = {};
};
BOOST_DESCRIBE_STRUCT(CreateSocialProfileRequestData, (), (name, metadata))

inline constexpr int facebookProvider = 1;

struct LinkSocialIDRequestData {
    std::optional<std::string> id;
    // Stays 0 unless the caller sets it, for example to `facebookProvider`, which is 1.
    int provider = 0;
};
BOOST_DESCRIBE_STRUCT(LinkSocialIDRequestData, (), (id, provider))

struct SocialBefriendRequestData {
    std::optional<std::vector<std::string>> ids;
    int provider = 0;
};
BOOST_DESCRIBE_STRUCT(SocialBefriendRequestData, (), (ids, provider))

struct UnlinkSocialIDRequestData {
    int provider = 0;
};
BOOST_DESCRIBE_STRUCT(UnlinkSocialIDRequestData, (), (provider))

}  // namespace brisklane
