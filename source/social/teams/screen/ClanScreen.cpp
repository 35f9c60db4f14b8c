/*
 * Decides which one of six panels the team tab shows, and keeps that choice up to date. Selecting
 * the tab leads to UpdatePanels, and so do a connection change, a retry and a return to the game
 * while the tab is active. UpdatePanels tests the feature switch, the player's level and the
 * connection in that order, and loads the team only if all three pass. EnableClanPanel then
 * chooses between the panels for players with and without a team.
 */
#include "social/teams/screen/ClanScreen.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Toggle.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/TextBrisklane.h"
#include "game/utilities/Utility.h"
#include "meta_shell/MainUI.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/feed/ClanChatPanel.h"
#include "social/teams/TeamManager.h"
#include "social/teams/screen/MyClanPanel.h"
#include "social/teams/screen/SearchClanPanel.h"

namespace brisklane {

DESCRIBE_COMPONENT(ClanScreen);

namespace {

bool IsReachable() { return Account().IsInternetReachable(); }

}  // namespace

void ClanScreen::OnScreenSelected() {
    CustomAnalyticsEvent::SetCurrentScreen("screen_home", "ClanScreen");
    Utility::AddScreensInQueue("ClanScreen");
    UpdatePanels();
}

void ClanScreen::UpdatePanels() {
    const ClanConfigs& rules = TeamRules();
    if (!Miscellaneous().FeatureSwitchConfig.ClanEnabled) return ShowOnly(comingSoonPanel);
    if (Player().CurrentMatchThreeLevel < rules.UnlockLevel) {
        unlockClanTxt->LoadFormattedString(rules.UnlockLevel);
        bonusTxt->LoadFormattedString(rules.JoinBonus);
        return ShowOnly(lockPanel);
    }
    if (!IsReachable()) return ShowOnly(noInternetPanel);
    LoadTeam();
}

void ClanScreen::LoadTeam() {
    // A team that is already known is shown at once and refreshed when the request is done. A
    // player who already sees the panel for joining keeps it during the request, so the loading
    // panel doesn't flash.
    if (Teams().MyClan())
        EnableClanPanel(false);
    else if (!noClanPanel->IsActiveSelf())
        ShowOnly(loadingObj);
    Teams().GetMyTeam().WhenDone([self = WeakRef(this)] {
        if (self) self->EnableClanPanel(false);
    });
}

void ClanScreen::ShowOnly(const WeakRef<SceneObject>& panel) {
    // Pass one of these six panels: with any other object, all six would be hidden.
    for (const auto& one : {noClanPanel, inClanPanel, lockPanel, noInternetPanel, comingSoonPanel, loadingObj})
        one->SetActive(one == panel);
}

void ClanScreen::EnableClanPanel(bool activateFirstPanel) {
    if (!Teams().IsDataLoaded()) return ShowOnly(noInternetPanel);
    const bool hasTeam = Teams().MyClan();
    ShowOnly(hasTeam ? inClanPanel : noClanPanel);
    // An inactive MyClanPanel can be skipped, because it updates itself when it is enabled.
    if (hasTeam && myClanPanel->IsActive()) myClanPanel->UpdatePanel();
    if (const auto feed = inClanPanel->GetInChildren<ClanChatPanel>()) feed->UpdatePanel();
    if (activateFirstPanel) (hasTeam ? chatToggle : clanListToggle)->SetOn(true);
    // The team's leader may have removed the player.
    if (!hasTeam && MainUI::Instance()) MainUI::Instance()->UpdateClanNotificationIndicator();
}

void ClanScreen::DisableClanPanel() {
    ShowOnly(noClanPanel);
    searchClanPanel->UpdatePanel();
    if (MainUI::Instance()) MainUI::Instance()->UpdateClanNotificationIndicator();
}

// Unlike ShowOnly, this leaves the other panels as they are.
void ClanScreen::ShowLoading(bool on) { loadingObj->SetActive(on); }

void ClanScreen::Start() {
    Session().Retry.Add(this, &ClanScreen::Refresh);
    NetworkConnectionListener::Instance().InternetAvailabilityChanged.Add(WeakRef<WeakRefTarget>(this),
                                                                          [this](bool) { Refresh(); });
}

void ClanScreen::AppPaused(bool paused) {
    if (!paused) Refresh();
}

void ClanScreen::Refresh() {
    // A hidden screen does nothing here, because OnScreenSelected updates the panels anyway.
    if (Object().IsActive()) UpdatePanels();
}

}  // namespace brisklane
