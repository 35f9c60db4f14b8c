/*
 * Searches for teams by name and lists them. SearchBtnDelegate stores the text in lastSearchText
 * and starts Search, which shows the reply only if that text is still the current one.
 */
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
    // Also makes Search drop the reply to a request that is still running.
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
    Search(this, text);
}

Task<> SearchClanPanel::Search(WeakRef<SearchClanPanel> panel, std::string text) {
    std::optional<std::vector<ClanInfo>> teams = AWAIT(Teams().SearchTeam(text));
    // If the player searches for "abc" and then "abcd", a late reply for "abc" is ignored and
    // can't replace the newer results.
    if (!panel || panel->lastSearchText != text) co_return;
    if (!teams) {
        panel->lastSearchText.clear();  // let the player repeat the search
        co_return panel->ShowStatus("strSearchClanNoResult");
    }
    panel->ShowStatus("");
    // Must follow ShowStatus, which turns the icon on even for an empty id.
    panel->searchIcon->SetActive(false);
    ShowRows<ClanListItemPanel>(*panel->listContents, panel->clanListItemPanelPrefab, std::move(*teams));
}

void SearchClanPanel::ShowStatus(const std::string& textId) {
    searchIcon->SetActive(true);
    statusTxt->Object().SetActive(!textId.empty());
    if (!textId.empty()) statusTxt->SetStringId(textId);
}

}  // namespace brisklane
