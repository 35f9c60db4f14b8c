// How all screens present a team and its members.
#pragma once

#include <string>
#include <string_view>

#include "engine/draw/Sprite.h"
#include "game/interfaces/LiveEvents.h"
#include "social/teams/ClanInfo.h"

namespace engine {

class Image;
}

namespace brisklane {

inline constexpr int teamBadges = 19;
std::string TeamBadgeName(int number);  // from 1
// Returns an empty sprite if there is no such badge. Other players choose the name.
engine::Sprite FindTeamBadge(const std::string& name);
// Leaves the image unchanged if there is no such badge.
void ShowTeamBadge(engine::Image& image, const std::string& name);
std::string MemberCountText(const ClanInfo& team);  // "12/50"
std::string TeamTypeName(eClanType type);           // "Open"
std::string TeamTypeText(eClanType type);           // in the player's language

// Names and search texts need at least three letters.
bool IsNameLongEnough(std::string_view name);

// Summarises the team for analytics reports.
TeamInfo Describe(const ClanInfo& team);

}  // namespace brisklane
