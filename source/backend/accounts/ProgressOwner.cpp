#include "backend/accounts/ProgressOwner.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "backend/accounts/AccountSearch.h"
#include "backend/accounts/PreviousAccount.h"
#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/accounts/RememberedLinks.h"
#include "backend/profile/ProfileMerge.h"
#include "backend/session/Outbox.h"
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
    {ProgressOwner::Lost, {}, {}},
};
static_assert(HasRowForEach<ProgressOwner>(rows));

// Removes what a new player doesn't get from the previous one.
void RemovePersonalData(CustomDataManager& profile) {
    DeliveredOrders::Forget();
    Player().TotalIAPAmount = 0;
    Player().TotalIAPCount = 0;
    // The season pass. At the start of the game, its manager doesn't exist yet.
    Saved<bool>("IsPremiumPassActivated") = false;
    SavedList("UnpaidPremiumRewardList").Add(Saved<std::string>("PendingPremiumRewardList"));
    SavedList("PendingPremiumRewardList").Clear();
    for (const char* answer : {"PlayerSelectedAge", "PlayerAgeEntered", "TermsConditions", "GDPRConsent"})
        profile.DeleteKey(answer);
}

}  // namespace

ProgressOwner OwnerOf(const AuthUser& account) {
    if (!account.IsAnonymous()) return ProgressOwner::Linked;
    if (RememberedLinks::CanReturnTo(account)) return ProgressOwner::Left;
    return RememberedLinks::WasEverLinked(account.ID) ? ProgressOwner::Lost : ProgressOwner::Guest;
}

void ChangeProgressOwner(ProgressOwner owner, const AuthUser& account, const DataContainer* replacement) {
    CustomDataManager& profile = *CustomDataManager::Instance();
    PreviousAccount& previous = PreviousAccount::Instance();
    const std::string former = Player().QuvoUserID;
    const bool hasSwitched = owner != ProgressOwner::Player;
    const auto& row = rows[static_cast<std::size_t>(owner)];
    const Belongings& follows = replacement ? row.ifReplaced : row.ifKept;
    const bool movesTeam = hasSwitched ? follows.team : previous.MovesTeam;
    const bool wasGuest = hasSwitched ? owner == ProgressOwner::Guest : previous.IsGuest;

    if (replacement) {
        const DataContainer discarded = profile.DataContainer();
        profile.LoadData(*replacement);
        RememberedLinks::Keep(discarded, account);
        if (follows.purchases) DeliveredOrders::TransferFrom(discarded);
    } else if (hasSwitched) {
        if (!follows.purchases) RemovePersonalData(profile);
        Outbox::Instance().ChangeAccount(follows.team ? "" : former, account.ID);
    }
    // At the next start, the device takes the answers from the profile, or asks for them. Even a guest may be another
    // person, such as a child.
    if (!follows.purchases || (hasSwitched && replacement)) Consent::Get().Reset();
    // An open order has no buyer as long as its buyer's progress is here.
    if (!follows.openOrders) OpenOrders::ChangeBuyer("", former);

    previous.MovesTeam = movesTeam;
    previous.IsGuest = wasGuest;
    Player().QuvoUserID = account.ID;
    CustomAnalyticsEvent::SetUserId(account.ID);
    RememberedLinks::RecordAccount(account);
    if (!hasSwitched) return;
    RememberedLinks::Replace(account);
    // The account may have no name and country yet.
    QuvoAuthenticationManager& accounts = AccountLinks();
    if (!replacement) accounts.UpdatePlayerName(Player().PlayerName, Utility::GetCountryCode());
    AccountSearch::NameGuest();
    // "Disconnect" may have hidden the player from friends.
    if (const AuthUserLink* link = account.GetProviderLink(AuthProvider::Facebook)) accounts.LinkSocialID(link->ID);
}

void ReplaceRefusedOwner(const AuthUser& account) {
    const std::string refused = Player().QuvoUserID;
    if (refused.empty() || refused == account.ID) return;
    const SaveTransaction once;
    RememberRefused(refused, account.ID, *CustomDataManager::Instance());
    Outbox::Instance().ChangeAccount(refused, account.ID);
    Player().QuvoUserID = account.ID;
    RememberedLinks::RecordAccount(account);
}

}  // namespace brisklane
