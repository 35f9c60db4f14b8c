#include "backend/accounts/ProgressOwner.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "backend/accounts/AccountSearch.h"
#include "backend/accounts/PreviousAccount.h"
#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/accounts/RememberedLinks.h"
#include "backend/identity/DefaultAuthService.h"
#include "backend/profile/ProfileMerge.h"
#include "backend/session/Outbox.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/EnumTable.h"
#include "game/interfaces/Consent.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/DeliveredOrders.h"
#include "game/profile/LocalDataManager.h"
#include "game/profile/OpenOrders.h"
#include "game/profile/SavedList.h"
#include "game/utilities/Utility.h"

namespace brisklane {
namespace {

struct Belongings {
    bool team = false;       // with contests
    bool purchases = false;  // with the player's age and consent
    bool openOrders = false;
};

// The belongings that follow the player when the owner changes. The rest stays with the previous owner.
constexpr struct {
    ProgressOwner type;
    Belongings ifKept, ifReplaced;
} rows[] = {
    {ProgressOwner::Player, {true, true, true}, {true, true, true}},
    {ProgressOwner::Guest, {true, true, true}, {false, true, true}},
    {ProgressOwner::Linked, {true, true, true}, {}},
    {ProgressOwner::Left, {}, {}},
    {ProgressOwner::Refused, {false, true, true}, {false, true, true}},
};
static_assert(HasRowForEach<ProgressOwner>(rows));

// Removes what a new player doesn't get from the previous one.
void RemovePersonalData(CustomDataManager& profile) {
    DeliveredOrders::Forget();
    Player().TotalIAPAmount = 0;
    Player().TotalIAPCount = 0;
    // The season pass. At the start of the game, its manager doesn't exist yet.
    Saved<bool>("IsPremiumPassActivated") = false;
    SavedList("PendingPremiumRewardList").Clear();
    for (const char* answer : {"PlayerSelectedAge", "PlayerAgeEntered", "TermsConditions", "GDPRConsent"})
        profile.DeleteKey(answer);
}

}  // namespace

ProgressOwner FindProgressOwner() {
    if (Session().OwnsProgress()) return ProgressOwner::Player;
    const PreviousAccount& previous = PreviousAccount::Instance();
    if (!previous.OwnsProgress()) return ProgressOwner::Refused;
    if (!RememberedLinks::WasEverLinked(Player().QuvoUserID)) return ProgressOwner::Guest;
    return previous.User().IsAnonymous() ? ProgressOwner::Left : ProgressOwner::Linked;
}

bool IsSwitchUndecided(ProgressOwner owner) {
    return owner != ProgressOwner::Player && owner != ProgressOwner::Refused;
}

void ChangeProgressOwner(const DataContainer* replacement) {
    const QuvoBackendService& session = Session();
    CustomDataManager& profile = *CustomDataManager::Instance();
    PreviousAccount& previous = PreviousAccount::Instance();
    const std::string former = Player().QuvoUserID, account = session.userID;
    const ProgressOwner owner = FindProgressOwner();
    const bool hasSwitched = IsSwitchUndecided(owner);
    const auto& row = rows[static_cast<std::size_t>(owner)];
    const Belongings& follows = replacement ? row.ifReplaced : row.ifKept;
    const bool movesTeam = hasSwitched ? follows.team : previous.MovesTeam;

    if (replacement) {
        const DataContainer discarded = profile.DataContainer();
        profile.LoadData(*replacement);
        RememberedLinks::Keep(discarded);
        if (follows.purchases) DeliveredOrders::TransferFrom(discarded);
    } else if (owner != ProgressOwner::Player) {
        if (!follows.purchases) RemovePersonalData(profile);
        if (owner == ProgressOwner::Refused) RememberRefused(former, profile);
        Outbox::Instance().ChangeAccount(follows.team ? "" : former, account);
    }
    // At the next start, the device takes the answers from the profile, or asks for them.
    if (!follows.purchases) Consent::Get().Reset();
    // An open order has no buyer as long as its buyer's progress is here.
    if (!follows.openOrders) OpenOrders::ChangeBuyer("", former);
    OpenOrders::ChangeBuyer(account, "");

    previous.MovesTeam = movesTeam;
    Player().QuvoUserID = account;
    CustomAnalyticsEvent::SetUserId(account);
    if (!session.authService) return;
    const AuthUser& user = session.authService->User();
    RememberedLinks::RecordAccount(user);
    if (!hasSwitched) return;
    RememberedLinks::Replace(user);
    // The account may have no name and country yet.
    QuvoAuthenticationManager& accounts = AccountLinks();
    if (!replacement) accounts.UpdatePlayerName(Player().PlayerName, Utility::GetCountryCode());
    AccountSearch::NameGuest();
    // "Disconnect" may have hidden the player from friends.
    if (const AuthUserLink* link = user.GetProviderLink(AuthProvider::Facebook)) accounts.LinkSocialID(link->ID);
}

}  // namespace brisklane
