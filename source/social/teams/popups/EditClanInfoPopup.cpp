#include "social/teams/popups/EditClanInfoPopup.h"

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/InputField.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/popups/PopupManager.h"
#include "social/teams/ClanLook.h"
#include "social/teams/TeamManager.h"
#include "social/teams/screen/ClanTerms.h"

namespace brisklane {

DESCRIBE_COMPONENT(EditClanInfoPopup);

void EditClanInfoPopup::Open(const ClanInfo& clan) { PopupManager::Open(eGamePopups::EDIT_CLAN_INFO_POPUP, {clan}); }

void EditClanInfoPopup::InitData() {
    const ClanInfo clan = Given<ClanInfo>();
    ShowClanBadge(*clanBadge, clan.ClanBadge);
    clanNameTxt->text = clan.ClanName;
    clanDescInputField->SetText(clan.ClanDesc);
    terms->Show(clan.ClanType, clan.RequiredLevel);
}

void EditClanInfoPopup::SaveBtnDelegate() {
    TeamManager::Instance().EditTeam(clanDescInputField->Text(), terms->ClanType(), terms->RequiredLevel(),
                                     [](bool saved) {
                                         if (!saved) TextFeedbackManager::Tell("strNoLBMsg");
                                     });
    ClosePopup(true);
}

}  // namespace brisklane
