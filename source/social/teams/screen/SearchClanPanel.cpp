#include "social/teams/screen/SearchClanPanel.h"

#include "engine/scene/Describe.h"
#include "engine/ui/InputField.h"
#include "game/texts/TextBrisklane.h"
#include "social/teams/ClanLook.h"
#include "social/teams/TeamManager.h"
#include "social/teams/screen/ClanListItemPanel.h"
#include "social/teams/screen/ClanRows.h"

namespace brisklane {

DESCRIBE_COMPONENT(SearchClanPanel);

void SearchClanPanel::UpdatePanel() {
    clanNameInputField->SetText("");
    lastSearchText.clear();
    listContents->SetCount(0);
    Tell("strSearchClanAtleastThreeChar");
}

void SearchClanPanel::SearchBtnDelegate() {
    const std::string text = clanNameInputField->Text();
    if (!IsNameLongEnough(text)) return Tell("strSearchClanAtleastThreeChar");
    if (text == lastSearchText) return;
    lastSearchText = text;
    listContents->SetCount(0);
    Tell("strLoading");
    TeamManager::Instance().SearchTeam(text, [self = Ref(this), text](std::optional<std::vector<ClanInfo>> clans) {
        if (!self || self->lastSearchText != text) return;
        if (!clans) return self->Tell("strSearchClanNoResult");
        self->Tell("");
        self->searchIcon->SetActive(false);
        ShowRows<ClanListItemPanel>(*self->listContents, self->clanListItemPanelPrefab, std::move(*clans));
    });
}

void SearchClanPanel::Tell(const std::string& textId) {
    searchIcon->SetActive(true);
    statusTxt->Object().SetActive(!textId.empty());
    if (!textId.empty()) statusTxt->SetStringId(textId);
}

}  // namespace brisklane
