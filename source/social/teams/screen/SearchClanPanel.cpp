#include "social/teams/screen/SearchClanPanel.h"

#include "engine/scene/Describe.h"
#include "engine/ui/InputField.h"
#include "game/texts/TextBrisklane.h"
#include "social/teams/TeamDisplay.h"
#include "social/teams/TeamManager.h"
#include "social/teams/screen/ClanListItemPanel.h"
#include "social/teams/screen/TeamRows.h"

namespace brisklane {

DESCRIBE_COMPONENT(SearchClanPanel);

void SearchClanPanel::UpdatePanel() {
    clanNameInputField->SetText("");
    lastSearchText.clear();
    listContents->SetCount(0);
    ShowStatus("strSearchClanAtleastThreeChar");
}

void SearchClanPanel::SearchBtnDelegate() {
    const std::string text = clanNameInputField->Text();
    if (!IsNameLongEnough(text)) return ShowStatus("strSearchClanAtleastThreeChar");
    if (text == lastSearchText) return;
    lastSearchText = text;
    listContents->SetCount(0);
    ShowStatus("strLoading");
    Teams().SearchTeam(text, [self = WeakRef(this), text](std::optional<std::vector<ClanInfo>> teams) {
        if (!self || self->lastSearchText != text) return;
        if (!teams) {
            self->lastSearchText.clear();  // let the player repeat the search
            return self->ShowStatus("strSearchClanNoResult");
        }
        self->ShowStatus("");
        self->searchIcon->SetActive(false);
        ShowRows<ClanListItemPanel>(*self->listContents, self->clanListItemPanelPrefab, std::move(*teams));
    });
}

void SearchClanPanel::ShowStatus(const std::string& textId) {
    searchIcon->SetActive(true);
    statusTxt->Object().SetActive(!textId.empty());
    if (!textId.empty()) statusTxt->SetStringId(textId);
}

}  // namespace brisklane
