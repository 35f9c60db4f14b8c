#include "social/teams/screen/ClanListPanel.h"

#include "engine/scene/Describe.h"
#include "game/texts/TextBrisklane.h"
#include "social/teams/TeamManager.h"
#include "social/teams/screen/ClanListItemPanel.h"
#include "social/teams/screen/TeamRows.h"

namespace brisklane {

DESCRIBE_COMPONENT(ClanListPanel);

void ClanListPanel::UpdatePanel() {
    if (hasTeams || isAsking) return;
    isAsking = true;
    statusTxt->SetStringId("strLoading");
    statusTxt->Object().SetActive(true);
    TeamManager::Instance().SearchTeam("", [self = Ref(this)](std::optional<std::vector<ClanInfo>> teams) {
        if (!self) return;
        self->isAsking = false;
        self->hasTeams = teams.has_value();
        self->statusTxt->SetStringId("strSearchClanNoResult");
        self->statusTxt->Object().SetActive(!teams);
        if (teams) ShowRows<ClanListItemPanel>(*self->listContents, self->clanListItemPanelPrefab, std::move(*teams));
    });
}

void ClanListPanel::RefreshDelegate() {
    hasTeams = false;
    listContents->SetCount(0);
    UpdatePanel();
}

}  // namespace brisklane
