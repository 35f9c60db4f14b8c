// What all screens show of a team and its members in the same way.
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
// None for a name that no picture has: other players wrote it.
engine::Sprite FindTeamBadge(const std::string& name);
// Without a picture the image keeps what it shows.
void ShowTeamBadge(engine::Image& image, const std::string& name);
std::string MemberCountText(const ClanInfo& team);  // "12/50"
std::string TeamTypeName(eClanType type);           // "Open"
std::string TeamTypeText(eClanType type);           // in the player's language

// A name, or the part of one that is searched for, has at least three letters.
bool IsNameLongEnough(std::string_view name);

// As reports tell it.
TeamInfo Describe(const ClanInfo& team);

}  // namespace brisklane
