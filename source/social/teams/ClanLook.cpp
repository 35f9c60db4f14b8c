/*
 * Turns a team's raw data into what screens and reports show: badge sprites, the member count, and
 * the type as a name or a translated text. Sprite paths and text keys are built from fixed
 * prefixes plus the given name, so pictures and language entries must follow that pattern.
 */
#include "social/teams/ClanLook.h"

#include <algorithm>
#include <boost/describe/enum_to_string.hpp>

#include "engine/core/Format.h"
#include "engine/draw/Image.h"
#include "game/texts/LanguageManager.h"
#include "social/teams/TeamManager.h"

namespace brisklane {

using namespace engine;

std::string ClanBadgeName(int number) { return Format("clan_badge_{0}", number); }

Sprite FindClanBadge(const std::string& name) {
    // A slash would point the lookup at another folder than the badges'.
    if (name.find('/') != name.npos) return {};
    return Sprite::Find("Images/ClanLogo/" + name);
}

void ShowClanBadge(Image& image, const std::string& name) {
    if (const Sprite badge = FindClanBadge(name)) image.sprite = badge;
}

std::string MemberCountText(const ClanInfo& clan) {
    return Format("{0}/{1}", clan.MemberCount, TeamManager::MAX_MEMBER_COUNT);
}

std::string ClanTypeName(eClanType type) { return boost::describe::enum_to_string(type, ""); }

std::string ClanTypeText(eClanType type) {
    return LanguageManager::Instance().GetTextFromID("str" + ClanTypeName(type));
}

bool IsNameLongEnough(std::string_view name) {
    constexpr std::ptrdiff_t shortest = 3;
    // Continuation bytes have the form 10xxxxxx and are skipped: "né" has three bytes but counts
    // as two.
    return std::ranges::count_if(name, [](char byte) { return (byte & 0xC0) != 0x80; }) >= shortest;  // of UTF-8
}

TeamInfo Describe(const ClanInfo& clan) {
    return {.Name = clan.ClanName,
            .Badge = clan.ClanBadge,
            .Type = ClanTypeName(clan.ClanType),
            .Members = clan.MemberCount};
}

}  // namespace brisklane
