#include "social/teams/screen/ClanListPanel.h"

#include "engine/scene/Describe.h"
#include "game/texts/TextBrisklane.h"
#include "social/teams/TeamManager.h"
#include "social/teams/screen/ClanListItemPanel.h"
#include "social/teams/screen/ClanRows.h"

namespace brisklane {

DESCRIBE_COMPONENT(ClanListPanel);

void ClanListPanel::UpdatePanel() {
    if (hasClans || isAsking) return;
    isAsking = true;
    statusTxt->SetStringId("strLoading");
    statusTxt->Object().SetActive(true);
    TeamManager::Instance().SearchTeam("", [self = Ref(this)](std::optional<std::vector<ClanInfo>> clans) {
        if (!self) return;
        self->isAsking = false;
        self->hasClans = clans.has_value();
        self->statusTxt->SetStringId("strSearchClanNoResult");
        self->statusTxt->Object().SetActive(!clans);
        if (clans) ShowRows<ClanListItemPanel>(*self->listContents, self->clanListItemPanelPrefab, std::move(*clans));
    });
}

void ClanListPanel::RefreshDelegate() {
    hasClans = false;
    listContents->SetCount(0);
    UpdatePanel();
}

}  // namespace brisklane
