#pragma once

#include <boost/describe/class.hpp>
#include <optional>
#include <string>
#include <vector>

#include "backend/wire/KeyValue.h"
#include "engine/core/DateTime.h"
#include "engine/core/Json.h"

// Requests and replies for teams and their gifts. `seasonPass` is the id of the season pass that a player has
// activated, if any.
namespace brisklane {

// --- requests. The metadata of a team consists of "badge", "desc" and "requiredLevel", in this order.

struct CreateTeamRequestData {
    std::optional<std::string> name;
    bool isPublic = false;  // false for a closed team, whose owner decides who can join
    std::optional<std::vector<KeyValue>> metadata;

    static constexpr engine::JsonKey jsonKeys[] = {{"isPublic", "public"}};
};
BOOST_DESCRIBE_STRUCT(CreateTeamRequestData, (), (name, isPublic, metadata))

struct EditTeamRequestData {
    bool isPublic = false;
    std::optional<std::vector<KeyValue>> metadata;

    static constexpr engine::JsonKey jsonKeys[] = {{"isPublic", "public"}};
};
BOOST_DESCRIBE_STRUCT(EditTeamRequestData, (), (isPublic, metadata))

struct JoinRequestReponseRequestData {
    std::optional<std::string> requesterId;
    bool accept = false;
};
BOOST_DESCRIBE_STRUCT(JoinRequestReponseRequestData, (), (requesterId, accept))

struct ClaimLifeRequestData {
    std::optional<std::string> gifterId;
    engine::DateTime gifted;  // the same time as in `GiftedLivesData`
};
BOOST_DESCRIBE_STRUCT(ClaimLifeRequestData, (), (gifterId, gifted))

struct ReplaceUserRequestData {
    std::optional<std::string> idToken;  // the token of the account that the player has left
};
BOOST_DESCRIBE_STRUCT(ReplaceUserRequestData, (), (idToken))

// Sent instead if the team doesn't move. Earlier servers refuse it, and change nothing.
struct FormerGuestRequestData {
    std::string guestToken;
};
BOOST_DESCRIBE_STRUCT(FormerGuestRequestData, (), (guestToken))

// --- teams

struct TeamRoleData {
    std::string id;  // "default-owner" for the owner of the team
};
BOOST_DESCRIBE_STRUCT(TeamRoleData, (), (id))

struct TeamConfigurationData {
    int maxMembers = 0;
};
BOOST_DESCRIBE_STRUCT(TeamConfigurationData, (), (maxMembers))

struct TeamMemberData {
    std::string id;
    std::string name;
    std::optional<std::string> seasonPass;
    std::optional<TeamRoleData> role;
    engine::DateTime joinedAt;
    engine::DateTime lastOnline;
    int helpCount = 0;  // in the last seven days
    int level = 0;
    int stars = 0;
};
BOOST_DESCRIBE_STRUCT(TeamMemberData, (), (id, name, seasonPass, role, joinedAt, lastOnline, helpCount, level, stars))

struct TeamResponseData {
    std::string id;
    std::string name;
    int memberCount = 0;
    bool isPublic = false;
    int helpCount = 0;  // in the last seven days
    std::optional<TeamConfigurationData> configuration;
    std::vector<TeamMemberData> members;
    std::vector<KeyValue> metadata;

    static constexpr engine::JsonKey jsonKeys[] = {{"isPublic", "public"}};

    bool HadMetaDataKey(std::string_view key) const { return FindMetaData(metadata, key); }
    std::string GetMetaDataValue(std::string_view key) const {
        const std::string* value = FindMetaData(metadata, key);
        return value ? *value : std::string();
    }
};
BOOST_DESCRIBE_STRUCT(TeamResponseData, (),
                      (id, name, memberCount, isPublic, helpCount, configuration, members, metadata))

struct SearchTeamResponseData {
    std::vector<TeamResponseData> teams;
    std::string cursor;
};
BOOST_DESCRIBE_STRUCT(SearchTeamResponseData, (), (teams, cursor))

struct TeamMembersResponseData {
    std::vector<TeamMemberData> members;
    std::string cursor;
    int levels = 0;  // in the newest game data
};
BOOST_DESCRIBE_STRUCT(TeamMembersResponseData, (), (members, cursor, levels))

struct JoinRequestData {
    std::string id;
    std::string name;
    std::optional<std::string> seasonPass;
    engine::DateTime requestedAt;
};
BOOST_DESCRIBE_STRUCT(JoinRequestData, (), (id, name, seasonPass, requestedAt))

// --- gifts of lives

struct GiftedLivesData {
    std::string id;  // the giver's id
    std::string name;
    std::optional<std::string> seasonPass;
    engine::DateTime gifted;
};
BOOST_DESCRIBE_STRUCT(GiftedLivesData, (), (id, name, seasonPass, gifted))

struct LivesRequestData {
    std::string id;
    std::string name;
    std::optional<std::string> seasonPass;
    engine::DateTime requested;
    int helpCount = 0;    // the number of lives received
    bool helped = false;  // true if the player has sent one of them
};
BOOST_DESCRIBE_STRUCT(LivesRequestData, (), (id, name, seasonPass, requested, helpCount, helped))

struct GiftingInfoData {
    engine::DateTime nextRequest;  // the player can't ask for lives before this time
    engine::DateTime helpResets;
    int helpCount = 0;                     // lives that the player has sent since the last reset
    std::vector<GiftedLivesData> gifters;  // the gifts that the player can claim
    std::vector<LivesRequestData> requesters;
    int maxRequestHelpCount = 0;
};
BOOST_DESCRIBE_STRUCT(GiftingInfoData, (),
                      (nextRequest, helpResets, helpCount, gifters, requesters, maxRequestHelpCount))

struct LivesRequestResponse {
    engine::DateTime nextRequest;
    std::optional<LivesRequestData> request;
};
BOOST_DESCRIBE_STRUCT(LivesRequestResponse, (), (nextRequest, request))

// --- the team chest

struct TeamChestRewardData {
    std::string type;  // "Coin" or the name of a booster
    int quantity = 0;
};
BOOST_DESCRIBE_STRUCT(TeamChestRewardData, (), (type, quantity))

struct TeamChestMemberData {
    std::string id;
    std::string name;
    int stars = 0;
};
BOOST_DESCRIBE_STRUCT(TeamChestMemberData, (), (id, name, stars))

// For players without a team, only the first two members are set.
struct TeamChestData {
    std::string id;
    engine::DateTime end;
    std::string team;
    std::string teamName;
    int target = 0;
    int stars = 0;
    std::vector<TeamChestRewardData> rewards;
    std::vector<TeamChestMemberData> members;  // sorted by stars
};
BOOST_DESCRIBE_STRUCT(TeamChestData, (), (id, end, team, teamName, target, stars, rewards, members))

struct TeamChestStarsRequestData {
    std::string id;
    std::string team;
    int stars = 0;
};
BOOST_DESCRIBE_STRUCT(TeamChestStarsRequestData, (), (id, team, stars))

// --- the player's own team

struct TeamUser {
    std::string id;
};
BOOST_DESCRIBE_STRUCT(TeamUser, (), (id))

struct BattlePassRewardData {
    std::string id;  // begins with the season pass and "#"
    std::string name;
    engine::DateTime createdAt;
};
BOOST_DESCRIBE_STRUCT(BattlePassRewardData, (), (id, name, createdAt))

struct UserTeamResponseData {
    std::optional<TeamUser> user;
    std::optional<TeamResponseData> team;
    std::optional<GiftingInfoData> gifting;
    std::vector<BattlePassRewardData> battlePassRewards;
    std::vector<TeamChestData> chests;  // this week's is the last one; empty if the server has no team chests
};
BOOST_DESCRIBE_STRUCT(UserTeamResponseData, (), (user, team, gifting, battlePassRewards, chests))

}  // namespace brisklane
