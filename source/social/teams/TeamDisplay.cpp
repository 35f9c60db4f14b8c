/*
 * Prepares a team's data for display and for reports: finds the badge sprite, formats the member
 * count, names the type and checks the length of names. The functions keep no state, and the
 * type's enumerator name serves reports and text lookup alike.
 */
#include "social/teams/TeamDisplay.h"

#include <algorithm>
#include <boost/describe/enum_to_string.hpp>
#include <fmt/core.h>

#include "engine/draw/Image.h"
#include "game/texts/LanguageManager.h"
#include "social/teams/TeamManager.h"

namespace brisklane {

using namespace engine;

std::string TeamBadgeName(int number) { return fmt::format("clan_badge_{}", number); }

Sprite FindTeamBadge(const std::string& name) {
    // Names with a slash could reach pictures outside the badge folder, so they count as unknown.
    if (name.find('/') != name.npos) return {};
    return Sprite::Find("Images/ClanLogo/" + name);
}

void ShowTeamBadge(Image& image, const std::string& name) {
    if (const Sprite badge = FindTeamBadge(name)) image.sprite = badge;
}

std::string MemberCountText(const ClanInfo& team) {
    return fmt::format("{}/{}", team.MemberCount, TeamManager::MAX_MEMBER_COUNT);
}

std::string TeamTypeName(eClanType type) { return boost::describe::enum_to_string(type, ""); }

std::string TeamTypeText(eClanType type) {
    // Open gives the key "strOpen". Renaming an enumerator therefore needs a matching text key,
    // and changes the type in reports too.
    return LanguageManager::Instance().GetTextFromID("str" + TeamTypeName(type));
}

bool IsNameLongEnough(std::string_view name) {
    constexpr std::ptrdiff_t shortest = 3;
    // Count letters instead of bytes.
    return std::ranges::count_if(name, [](char byte) { return (byte & 0xC0) != 0x80; }) >= shortest;
}

TeamInfo Describe(const ClanInfo& team) {
    return {.Name = team.ClanName,
            .Badge = team.ClanBadge,
            .Type = TeamTypeName(team.ClanType),
            .Members = team.MemberCount};
}

}  // namespace brisklane
