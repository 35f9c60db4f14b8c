// What all screens show of a team and its members in the same way.
#pragma once

#include <string>
#include <string_view>

#include "engine/draw/Sprite.h"
#include "game/neighbours/LiveEvents.h"
#include "social/teams/ClanInfo.h"

namespace engine {
class Image;
}

namespace brisklane {

inline constexpr int clanBadges = 19;
std::string ClanBadgeName(int number);  // from 1
// None for a name that no picture has: other players wrote it.
engine::Sprite FindClanBadge(const std::string& name);
// Without a picture the image keeps what it shows.
void ShowClanBadge(engine::Image& image, const std::string& name);
std::string MemberCountText(const ClanInfo& clan);  // "12/50"
std::string ClanTypeName(eClanType type);           // "Open"
std::string ClanTypeText(eClanType type);           // in the player's language

// A name, or the part of one that is searched for, has at least three letters.
bool IsNameLongEnough(std::string_view name);

// As reports tell it.
TeamInfo Describe(const ClanInfo& clan);

}  // namespace brisklane
