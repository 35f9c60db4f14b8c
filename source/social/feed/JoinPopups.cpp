/*
 * Fills and answers the popups that lead a player into a team. The two join popups close and send
 * the player to the team screen, while SwitchClanPopup compares two teams and runs a callback if
 * the player agrees. Its Open packs the callback and both teams into one Switch, which InitData
 * unpacks to draw them and YesBtnDelegate unpacks again to confirm, so the popup needs no fields
 * for the request.
 */
#include "social/feed/JoinPopups.h"

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"
#include "meta_shell/MainUI.h"
#include "social/teams/TeamDisplay.h"

namespace brisklane {

DESCRIBE_COMPONENT(JoinClanPopup);
DESCRIBE_COMPONENT(JoinClanOpenChestPopup);
DESCRIBE_COMPONENT(SwitchClanPopup);

namespace {

struct Switch {
    std::function<void()> confirmed;
    ClanInfo current, next;
};
BOOST_DESCRIBE_STRUCT(Switch, (), (confirmed, current, next))

}  // namespace

void JoinClanPopup::InitData() {
    bonusTxt->text = LanguageManager::Instance().GetFormattedText("strClanJoinBonus", TeamRules().JoinBonus);
    // Hidden once the profile says that the bonus was given, though the text is filled in either
    // way.
    bonusTxt->Object().SetActive(!Player().UserDataBooleans.JoinClanBonusGiven);
}

void JoinClanPopup::JoinBtnDelegate() {
    ClosePopup(true);
    MainUI::Instance()->RiderctToScreen(eGameScreens::CLAN);
}

void JoinClanOpenChestPopup::JoinBtnDelegate() {
    ClosePopup(true);
    MainUI::Instance()->RiderctToScreen(eGameScreens::CLAN);
}

void SwitchClanPopup::Open(std::function<void()> confirmed, const ClanInfo& current, const ClanInfo& next,
                           PopupOptions options) {
    PopupManager::Open(eGamePopups::SWITCH_CLAN_POPUP, PackArguments(Switch{std::move(confirmed), current, next}),
                       options);
}

void SwitchClanPopup::InitData() {
    const auto [confirmed, current, next] = UnpackArguments<Switch>();
    ShowTeamBadge(*currentClanBadge, current.ClanBadge);
    currentClanNameTxt->text = current.ClanName;
    ShowTeamBadge(*newClanBadge, next.ClanBadge);
    newClanNameTxt->text = next.ClanName;
}

void SwitchClanPopup::YesBtnDelegate() {
    // An empty callback is skipped, and a set one runs before the popup closes.
    if (const auto confirmed = UnpackArguments<Switch>().confirmed) confirmed();
    ClosePopup(true);
}

}  // namespace brisklane
