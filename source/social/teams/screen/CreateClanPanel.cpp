/*
 * Runs the form on which the player pays to found a team. CreateBtnDelegate checks the name and
 * charges the fee, then Create sends the request and waits. On success it reports the purchase,
 * opens the new team's panel and empties the form. The form may be destroyed during the wait, so
 * Create tests its weak reference before each later use.
 */
#include <boost/algorithm/string/trim.hpp>
#include <string>

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/reports/TeamAction.h"
#include "engine/core/Random.h"
#include "engine/draw/Image.h"
#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"
#include "engine/ui/InputField.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/NumberText.h"
#include "game/texts/TextBrisklane.h"
#include "meta_shell/MainUI.h"
#include "meta_shell/dialogs/GetUserNamePopup.h"
#include "social/teams/TeamDisplay.h"
#include "social/teams/TeamManager.h"
#include "social/teams/popups/SelectClanBadgePopup.h"
#include "social/teams/screen/ClanScreen.h"
#include "social/teams/screen/TeamTerms.h"

namespace brisklane {

class CreateClanPanel : public Component {
public:
    void SetClanBadge(const std::string& name);
    void BrowseClanBadgeBtnDelegate();
    void CreateBtnDelegate();

    WeakRef<InputField> clanNameInputField, clanDescInputField;
    WeakRef<Image> clanBadge;
    WeakRef<TeamTerms> terms;
    WeakRef<TextBrisklane> createBtnTxt;

    void Start() override;

private:
    static Task<> Create(WeakRef<CreateClanPanel> panel, std::string name);
    void Clear();

    std::string badgeName;
    bool isCreating = false;
};
BOOST_DESCRIBE_STRUCT(CreateClanPanel, (Component),
                      (clanNameInputField, clanDescInputField, clanBadge, terms, createBtnTxt,
                       BrowseClanBadgeBtnDelegate, CreateBtnDelegate))

DESCRIBE_COMPONENT(CreateClanPanel);

namespace {

int Cost() { return TeamRules().CreateCost; }

void Report(const TeamInfo& team) {
    CustomAnalyticsEvent::LogItemBuyAnalytics(Cost(), ItemMap{{"team_creation", 1}}, "create_team");
    ReportTeamAction(team, "created");
}

void ShowFailure() {
    const bool isKnown = !Teams().Fee.IsCharged();  // if unknown, the team or a refund follows later
    TextFeedbackManager::ShowToast(isKnown ? "strNoLBMsg" : "strTeamFeeWaits");
}

}  // namespace

void CreateClanPanel::Start() {
    createBtnTxt->LoadFormattedString(NumberText(Cost()));
    // Starts with a random badge, so the player can found a team without browsing for one.
    SetClanBadge(TeamBadgeName(Random::Effects().Range(1, teamBadges + 1)));
}

void CreateClanPanel::SetClanBadge(const std::string& name) {
    // An unknown name leaves the earlier badge in place, so the picture and badgeName don't drift
    // apart.
    if (!FindTeamBadge(name)) return;
    badgeName = name;
    ShowTeamBadge(*clanBadge, name);
}

void CreateClanPanel::BrowseClanBadgeBtnDelegate() {
    SelectClanBadgePopup::Open([self = WeakRef(this)](const std::string& name) {
        if (self) self->SetClanBadge(name);
    });
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
}

void CreateClanPanel::CreateBtnDelegate() {
    // Spaces at either end don't count towards the minimum length, and the trimmed name is the one
    // that is sent.
    const std::string name = boost::trim_copy(clanNameInputField->Text());
    if (!IsNameLongEnough(name)) return TextFeedbackManager::ShowToast("strClanNameAtleastThreeChar");
    if (isCreating) return;
    // Charge comes after the other checks, so a short name or a second tap during a request costs
    // nothing. If the fee can't be charged, the player is taken to the shop.
    if (!Teams().Fee.Charge(Cost())) return MainUI::Instance()->RiderctToScreen(eGameScreens::SHOP);
    Create(this, name);
}

Task<> CreateClanPanel::Create(WeakRef<CreateClanPanel> panel, std::string name) {
    panel->isCreating = true;
    // Type and badge are copied before the wait, because the report needs the values that were
    // sent, even if the player changes the form or it is destroyed meanwhile.
    const eClanType type = panel->terms->ClanType();
    const std::string badge = panel->badgeName;
    const bool created =
        AWAIT(Teams().CreateTeam(name, badge, panel->clanDescInputField->Text(), type, panel->terms->RequiredLevel()));
    // Reset before the result is examined. Otherwise a failed attempt would leave the button
    // without effect.
    if (panel) panel->isCreating = false;
    if (!created) co_return ShowFailure();
    Report({.Name = name, .Badge = badge, .Type = TeamTypeName(type), .Members = 1});
    // Doesn't depend on the form, so the new team appears even if the form is gone.
    if (ClanScreen::Instance()) ClanScreen::Instance()->EnableClanPanel(true);
    if (panel) panel->Clear();
    GetUserNamePopup::OpenForGuest();
}

void CreateClanPanel::Clear() {
    clanNameInputField->SetText("");
    clanDescInputField->SetText("");
    // The badge isn't reset: the next team starts with the one chosen last.
    terms->Show(eClanType::Open, 0);
}

}  // namespace brisklane
