/*
 * Writes a team's badge, texts and numbers to the widgets of one panel, replacing all of them on
 * each call.
 */
#include "social/teams/popups/ClanFacts.h"

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "social/teams/ClanLook.h"

namespace brisklane {

DESCRIBE_COMPONENT(ClanFacts);

void ClanFacts::Show(const ClanInfo& clan) {
    ShowClanBadge(*clanBadge, clan.ClanBadge);
    clanDescTxt->text = clan.ClanDesc;
    clanMemberCountTxt->text = MemberCountText(clan);
    clanScoreTxt->text = std::to_string(clan.Score);
    weeklyHelpTxt->text = std::to_string(clan.WeeklyHelp);
    requiredLevelTxt->text = std::to_string(clan.RequiredLevel);
    // `None` means that the type isn't known, so the label is emptied instead of naming a type.
    clanTypeTxt->text = clan.ClanType == eClanType::None ? "" : ClanTypeText(clan.ClanType);
}

}  // namespace brisklane
