/*
 * Lets the player edit the team's description, type and required level. `InitData` fills the
 * widgets from the team given to `Open`, and `SaveBtnDelegate` reads them back, starts the request
 * and closes the popup without waiting for the reply.
 */
#include "social/teams/popups/EditClanInfoPopup.h"

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/InputField.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/popups/PopupManager.h"
#include "social/teams/TeamDisplay.h"
#include "social/teams/TeamManager.h"
#include "social/teams/screen/TeamTerms.h"

namespace brisklane {

DESCRIBE_COMPONENT(EditClanInfoPopup);

namespace {

// Holds the task and nothing of the popup, so a failure can still be shown after the popup has
// closed.
Task<> ReportFailure(Task<bool> saving) {
    const bool saved = co_await saving;
    if (!saved) TextFeedbackManager::ShowToast("strNoLBMsg");
}

}  // namespace

void EditClanInfoPopup::Open(const ClanInfo& team) { PopupManager::Open(eGamePopups::EDIT_CLAN_INFO_POPUP, {team}); }

void EditClanInfoPopup::InitData() {
    const ClanInfo team = Argument<ClanInfo>();
    ShowTeamBadge(*clanBadge, team.ClanBadge);
    clanNameTxt->text = team.ClanName;
    clanDescInputField->SetText(team.ClanDesc);
    terms->Show(team.ClanType, team.RequiredLevel);
}

void EditClanInfoPopup::SaveBtnDelegate() {
    // The name and the badge are only displayed here and aren't part of the request.
    ReportFailure(Teams().EditTeam(clanDescInputField->Text(), terms->ClanType(), terms->RequiredLevel()));
    ClosePopup(true);
}

}  // namespace brisklane
