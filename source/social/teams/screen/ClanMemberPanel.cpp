/*
 * Fills one row with a member of a team, for the player's own team as well as for others.
 * `FillDetail` stores the member and the optional `MyClanPanel`, from which the helper methods
 * derive the name, the role and whether a click may offer to remove the member. Without that
 * panel, the row is for display only.
 */
#include "social/teams/screen/ClanMemberPanel.h"

#include <algorithm>
#include <cmath>
#include <fmt/core.h>

#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"
#include "game/utilities/Utility.h"
#include "social/PlayerName.h"
#include "social/RankBadge.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/teams/screen/MyClanPanel.h"

namespace brisklane {

DESCRIBE_COMPONENT(ClanMemberPanel);

namespace {

constexpr const char* unknownName = "<color='#DDDDDD'><i>Unknown</i></color>";

// Shows dashes for 0, which stands for impossible values.
std::string NumberOrDashes(std::int64_t number) { return number > 0 ? std::to_string(number) : "---"; }

}  // namespace

void ClanMemberPanel::FillDetail(const ClanMemberInfo& member, WeakRef<MyClanPanel> panel) {
    info = member;
    myClanPanel = panel;
    const bool isOwn = info.ID == Account().UserId();
    // The player's own row takes its name from the local profile, whatever the backend sent.
    if (isOwn) info.Name = Player().PlayerName;
    // `CanBeRemoved` reads `info` and `myClanPanel`, so both must be set before this.
    Object().Need<Button>().SetEnabled(CanBeRemoved());
    highlighted->SetActive(isOwn);
    rank->Show(info.Rank);
    ShowName();
    memberTypeTxt->text = TypeText();
    // Optional, unlike the other labels: a row may come without it.
    if (helpsTxt) helpsTxt->text = std::to_string(info.WeeklyHelp);
    levelTxt->text = NumberOrDashes(info.Level);
    starsTxt->text = NumberOrDashes(info.TotalStars);
}

void ClanMemberPanel::ShowName() {
    const bool isNameless = info.Name.empty();
    nameTxt->plain->rich = isNameless;  // names come from other players, so only our own text may contain markup
    nameTxt->Show(isNameless ? unknownName : info.Name, isNameless ? "" : info.BattlePassId);
}

std::string ClanMemberPanel::TypeText() const {
    const LanguageManager& texts = LanguageManager::Instance();
    if (info.IsOwner) return fmt::format("<sprite=social/leader> {}", texts.GetTextFromID("strLeader"));
    // Only the team's owner sees how long ago members were active. Others just read that they are
    // members.
    if (!myClanPanel || !myClanPanel->IsOwner()) return texts.GetTextFromID("strMember");
    // Rounds to whole units and cuts off negative values: 89.5 becomes 90, and -3.2 becomes 0.
    const std::int64_t away = std::max<std::int64_t>(0, std::llround(info.LastActivityDuration));
    return texts.GetFormattedText("strActiveAgo", Utility::FormatTime(away, true));
}

// The owner's row is excluded, so owners can't remove themselves.
bool ClanMemberPanel::CanBeRemoved() const { return myClanPanel && myClanPanel->IsOwner() && !info.IsOwner; }

void ClanMemberPanel::ItemClickDelegate() {
    // Checked again, because the panel may be gone or the ownership may have changed since the row
    // was filled.
    if (CanBeRemoved()) myClanPanel->ShowKickButton(info, Object());
}

}  // namespace brisklane
