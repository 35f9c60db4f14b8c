/*
 * Keeps the game's copy of the player's team in step with the backend. GetMyTeam starts Load,
 * which fills myClan, the feed, the chest and the gifts. Actions that may change the team send
 * their request and then call Changed, which discards loads already under way; several load again
 * if no reply came, to see whether the backend acted. The team can change during a wait, so code
 * looks it up again by id with FindMyClan. A founding fee stays charged until CreateTeam or a
 * later load settles it.
 */
#include "social/teams/TeamManager.h"

#include <algorithm>

#include "backend/session/QuvoBackendService.h"
#include "engine/core/Log.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/lives/LivesManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/timers/ServerTime.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/boards/LeaderboardManager.h"
#include "social/boards/LeaderboardRows.h"
#include "social/feed/ClanChestEventManager.h"

namespace brisklane {

namespace {

std::vector<KeyValue> WriteMetaData(const std::string& badge, const std::string& description, int requiredLevel) {
    return {{"badge", badge}, {"desc", description}, {"requiredLevel", std::to_string(requiredLevel)}};
}

// Clears an impossible level or number of stars, because the member's own game reports them.
void CheckProgress(TeamMemberData& member, int levels) {
    // One level past the last is allowed: with 100 levels, 101 passes and 102 is cleared. Too many
    // stars for the level clear both values as well.
    if (member.level <= levels + 1 && member.stars <= MaxStarsAt(member.level)) return;
    member.level = 0;
    member.stars = 0;
}

std::vector<ClanMemberInfo> Rank(TeamMembersResponseData response) {
    // The larger number counts, so that members who have more levels than this game knows aren't
    // cleared.
    const int levels = std::max(Miscellaneous().MaxLevels, response.levels);
    std::vector<TeamMemberData>& members = response.members;
    for (TeamMemberData& member : members) CheckProgress(member, levels);
    // Sorts by level, then by stars, highest first: level 50 with 120 stars, level 50 with 90,
    // level 49 with 140. This must follow CheckProgress, so that cleared members move to the end.
    // Equal members keep the backend's order but still get different ranks.
    std::ranges::stable_sort(members, std::greater(),
                             [](const TeamMemberData& member) { return std::pair(member.level, member.stars); });
    std::vector<ClanMemberInfo> ranked;
    for (const TeamMemberData& member : members) ranked.emplace_back(static_cast<int>(ranked.size()) + 1, member);
    return ranked;
}

void SetMembers(ClanInfo& clan, std::vector<ClanMemberInfo> members) {
    const auto owner = std::ranges::find(members, true, &ClanMemberInfo::IsOwner);
    // If no member is marked as owner, the known OwnerId stays.
    if (owner != members.end()) clan.OwnerId = owner->ID;
    clan.Members = std::move(members);
}

std::string GiverName(const std::string& id) {
    if (!LivesManager::Instance()) return {};
    const std::vector<LivesInvertoryItemInfo>& gifts = Lives().LivesInventoryList();
    const auto gift = std::ranges::find(gifts, id, &LivesInvertoryItemInfo::ID);
    return gift == gifts.end() ? std::string() : gift->SenderName;
}

}  // namespace

// --- the player's team

// If a request is already under way, waits for its reply.
Task<bool> TeamManager::GetMyTeam() {
    // False can also mean that nothing could be loaded, so callers must not take it as proof that
    // the player has no team.
    if (!Account().IsInternetReachable()) return FinishedTask(false);
    if (loading) return loading->GetTask();
    // Take the task before calling Load, because FinishLoading empties loading.
    const Task<bool> hasTeam = loading.emplace().GetTask();
    Load();  // may finish at once
    return hasTeam;
}

Task<> TeamManager::Load() {
    // Changed and Reset end this state. A stopped Load returns without calling FinishLoading,
    // because Changed has started another Load for those who wait and Reset has already answered
    // them.
    const std::stop_token wanted = state.StopToken();
    const std::optional<UserTeamResponseData> response = AWAIT(TeamClient().GetMyTeam());
    if (wanted.stop_requested()) co_return;
    if (!response) {  // a failure says nothing about the team
        Session().RetryLater();
        co_return FinishLoading(false);
    }
    isDataLoaded = true;
    if (response->gifting) UpdateGifts(response->gifting->gifters);  // also those from a former team
    if (!response->team) {
        Leave();
        TheTeamChest().Apply(*response);
        SettleFee(false);
        co_return FinishLoading(false);
    }
    Apply(*response);
    const std::string team = myClan->ClanId;
    // Not awaited, so a slow leaderboard doesn't hold up the team. The score is filled in when it
    // arrives.
    LoadScore(team);
    std::optional<std::vector<ClanMemberInfo>> members = AWAIT(GetTeamMembers(team));
    // Check again after the second wait: the team may have been dropped, and the next lines
    // dereference myClan.
    if (wanted.stop_requested()) co_return;
    // Without the members the owner is unknown, so a charged fee stays open for a later load. The
    // team itself still counts as loaded.
    if (members) {
        SetMembers(*myClan, std::move(*members));
        // If the player doesn't own the team, it isn't the founded one: the player has joined another team instead.
        SettleFee(myClan->OwnerId == Account().UserId());
    }
    FinishLoading(true);
}

Task<> TeamManager::LoadScore(std::string team) {
    const std::optional<int> score = AWAIT(LeaderboardManager::Instance().GetTeamScore(team));
    ClanInfo* clan = FindMyClan(team);
    if (clan && score) clan->Score = *score;
}

void TeamManager::FinishLoading(bool hasTeam) {
    // Empty loading before setting the result, because a waiting caller may continue at once and
    // call GetMyTeam, which must then start a new load.
    if (const auto finished = std::exchange(loading, std::nullopt)) finished->SetResult(hasTeam);
}

// Call this when the player's team may have changed. Ignores replies to earlier requests, and loads the team again if
// somebody is waiting for it.
void TeamManager::Changed() {
    state.End();
    // The pending task is kept, so those who wait for the stopped load get the result of this one.
    if (loading) Load();
    LeaderboardManager::Instance().InvalidateLoad();
}

void TeamManager::Apply(const UserTeamResponseData& response) {
    ClanInfo clan(*response.team);
    if (const ClanInfo* known = FindMyClan(clan.ClanId)) {  // keep these until they have been loaded again
        clan.Members = known->Members;
        clan.OwnerId = known->OwnerId;
        clan.Score = known->Score;
    }
    if (response.gifting) {
        // Converted to the device's clock, because RequestLives compares it with Clock::UtcNow.
        clan.NextAskLivesTime = ToDevice(response.gifting->nextRequest).at;
        clan.HelpCount = response.gifting->helpCount;
        clan.HelpCountResetTime = ToDevice(response.gifting->helpResets).at;
    }
    myClan = std::move(clan);
    myTeamId = myClan->ClanId;
    feed.Apply(response);
    TheTeamChest().Apply(response);
}

void TeamManager::UpdateGifts(const std::vector<GiftedLivesData>& gifters) {
    if (!LivesManager::Instance()) return;
    std::vector<LivesInvertoryItemInfo> gifts;
    for (const GiftedLivesData& gifter : claims.With(gifters))
        gifts.push_back({gifter.id, gifter.name, gifter.gifted.at});
    Lives().LoadLivesInventory(std::move(gifts));
}

// For when the backend has confirmed that the player has no team, so the remembered id goes too.
void TeamManager::Leave() {
    myClan.reset();
    myTeamId = std::string();
    feed.Clear();
}

// Unlike Leave, this keeps myTeamId and marks the data as not loaded. Callers who still wait for a
// load get false.
void TeamManager::Reset() {
    state.End();
    myClan.reset();
    isDataLoaded = false;
    feed.Clear();
    FinishLoading(false);
}

ClanInfo* TeamManager::FindMyClan(const std::string& teamId) {
    // Use the pointer at once. A load that finishes during a wait can replace or drop the team
    // behind it.
    return myClan && myClan->ClanId == teamId ? &*myClan : nullptr;
}

// --- founding and editing the team

void TeamManager::Initialize() {
    Session().Retry.Add([this] {
        // Load again only if something is open: a fee whose outcome is unknown, or a membership
        // whose team hasn't been loaded.
        if (Fee.IsCharged() || (IsMember() && !myClan)) GetMyTeam();
    });
}

Task<bool> TeamManager::CreateTeam(std::string name, std::string badge, std::string description, eClanType type,
                                   int requiredLevel) {
    if (!Account().IsInternetReachable()) {
        Fee.Settle(false);
        co_return false;
    }
    isFounding = true;
    const std::optional<TeamResponseData> team = AWAIT(
        TeamClient().CreateTeam({name, type == eClanType::Open, WriteMetaData(badge, description, requiredLevel)}));
    isFounding = false;
    // An earlier load may have been answered before the team existed, and would remove the new
    // team again.
    Changed();
    if (team) {
        Fee.Settle(true);
        isDataLoaded = true;
        // Apply carries this owner over to the loaded team, so the founder is known as the owner
        // even if the members can't be loaded.
        myClan.emplace(*team).OwnerId = Account().UserId();
        myTeamId = team->id;
    }
    // The team exists, even if the rest can't be loaded now. Without a reply, look for the team: only the reply may
    // have been lost.
    const bool found = AWAIT(GetMyTeam());
    co_return team || found;
}

// Does nothing while the backend is founding the team, because other replies can't tell yet whether it exists.
void TeamManager::SettleFee(bool founded) {
    // Settle returns false if no fee was charged, so the toast appears only after a real refund.
    // Ordinary loads of players without a team pass through here silently.
    if (!isFounding && Fee.Settle(founded) && !founded) TextFeedbackManager::ShowToast("strTeamFeeBack");
}

Task<bool> TeamManager::EditTeam(std::string description, eClanType type, int requiredLevel) {
    if (!Account().IsInternetReachable() || !myClan) co_return false;
    const std::string team = myClan->ClanId;
    // The badge can't be edited here, but it is sent along because it shares the metadata with the
    // edited values.
    const bool edited = AWAIT(TeamClient().EditTeam(
        team, {type == eClanType::Open, WriteMetaData(myClan->ClanBadge, description, requiredLevel)}));
    // Update the local copy only if the edit succeeded and the player is still in the same team.
    if (ClanInfo* clan = edited ? FindMyClan(team) : nullptr) {
        clan->ClanDesc = description;
        clan->ClanType = type;
        clan->RequiredLevel = requiredLevel;
    }
    co_return edited;
}

// --- other teams

Task<std::optional<ClanInfo>> TeamManager::GetTeam(std::string teamId) {
    LogInfo("GetTeam {}", teamId);
    if (!Account().IsInternetReachable()) co_return std::nullopt;
    const std::optional<TeamResponseData> response = AWAIT(TeamClient().GetTeam(teamId));
    if (!response) co_return std::nullopt;
    ClanInfo clan(*response);
    std::optional<std::vector<ClanMemberInfo>> members = AWAIT(GetTeamMembers(response->id));
    // If only the members fail to load, the team is still returned without them.
    if (members) SetMembers(clan, std::move(*members));
    co_return clan;
}

Task<std::optional<std::vector<ClanMemberInfo>>> TeamManager::GetTeamMembers(std::string teamId) {
    if (!Account().IsInternetReachable()) co_return std::nullopt;
    std::optional<TeamMembersResponseData> response = AWAIT(TeamClient().GetTeamMembers(teamId));
    if (!response) co_return std::nullopt;
    co_return Rank(std::move(*response));
}

Task<std::optional<std::vector<ClanInfo>>> TeamManager::SearchTeam(std::string name) {
    if (!Account().IsInternetReachable()) co_return std::nullopt;
    const std::optional<SearchTeamResponseData> response = AWAIT(TeamClient().SearchTeam(name));
    // No match and no reply give the same result, so callers can't tell them apart.
    if (!response || response->teams.empty()) co_return std::nullopt;
    co_return std::vector<ClanInfo>(response->teams.begin(), response->teams.end());
}

// --- members

Task<JoinReply> TeamManager::JoinTeamRequest(std::string teamId) {
    const JoinReply reply = AWAIT(TeamClient().JoinTeamRequest(teamId));
    Changed();
    co_return reply;
}

Task<bool> TeamManager::JoinTeam(std::string teamId) {
    const JoinReply reply = AWAIT(JoinTeamRequest(teamId));
    AWAIT(GetMyTeam());  // only the reply may have been lost
    if (FindMyClan(teamId)) co_return true;
    // A conflict while another team is loaded means that the player must leave that team first. A
    // member of A who joins B gets "Conflict", leaves A and asks B again. Each further attempt
    // needs a successful LeaveTeam, so other failures end here.
    if (!myClan || reply.status != "Conflict") co_return false;
    const bool left = AWAIT(LeaveTeam());
    if (!left) co_return false;
    co_return AWAIT(JoinTeam(teamId));
}

Task<bool> TeamManager::GetTeamActivities(std::string userId) {
    if (!Account().IsInternetReachable()) co_return false;
    // Join requests are fetched for the owner only. For other members there is nothing to do,
    // which counts as success.
    if (!myClan || myClan->OwnerId != userId) co_return true;
    const std::string team = myClan->ClanId;
    const std::optional<std::vector<JoinRequestData>> requests = AWAIT(TeamClient().GetJoinTeamRequests(team));
    if (requests && FindMyClan(team)) feed.Add(*requests);
    co_return true;
}

Task<JoinReply> TeamManager::JoinTeamRequestResponse(std::string userId, bool accept) {
    if (!myClan) co_return JoinReply();
    // The entry goes before the reply arrives, so that the owner can't answer the same request
    // twice from the feed.
    feed.Remove(userId);
    const JoinReply reply = AWAIT(TeamClient().JoinTeamRequestResponse(myClan->ClanId, {userId, accept}));
    Changed();
    co_return reply;
}

Task<bool> TeamManager::LeaveTeam() {
    if (!Account().IsInternetReachable() || !myClan) co_return false;
    const std::string team = myClan->ClanId;
    const bool left = AWAIT(TeamClient().LeaveTeam(team));
    Changed();
    if (left) {
        Leave();
        GetMyTeam();  // for the chest of players without a team
        co_return true;
    }
    AWAIT(GetMyTeam());  // only the reply may have been lost
    // After the load, membership decides. If the load failed too, myClan is unchanged and the
    // result is false.
    co_return !FindMyClan(team);
}

Task<bool> TeamManager::KickTeamMember(std::string userId) {
    if (!Account().IsInternetReachable() || !myClan) co_return false;
    const bool kicked = AWAIT(TeamClient().KickTeamMember(userId, myClan->ClanId));
    Changed();
    co_return kicked;
}

// --- gifts

Task<bool> TeamManager::RequestLives() {
    if (!Account().IsInternetReachable() || !myClan) co_return false;
    const std::string team = myClan->ClanId;
    const std::optional<LivesRequestResponse> response = AWAIT(TeamClient().RequestLives());
    // A load from before the request would bring back the old waiting time and a feed without the
    // request.
    Changed();
    if (!response) AWAIT(GetMyTeam());  // only the reply may have been lost
    ClanInfo* clan = FindMyClan(team);
    if (!clan) co_return false;
    // Without a reply, the reloaded time decides: if the next request is possible only in two
    // hours, this one is taken as accepted; if the time has passed, it is not.
    if (!response) co_return clan->NextAskLivesTime > Clock::UtcNow();
    clan->NextAskLivesTime = ToDevice(response->nextRequest).at;
    feed.ReplaceOwnRequest(response->request);
    co_return true;
}

Task<bool> TeamManager::SendLives(std::string requestId) {
    if (!Account().IsInternetReachable()) co_return false;
    feed.DecrementWaiting();
    const bool sent = AWAIT(TeamClient().SendLives(requestId, TeamRules().LivesHelpReward));
    const bool isGiven = sent || TeamClient().IsSendingLives(requestId);  // a life on its way will arrive
    // Look the entry up after the wait, because a load may have rebuilt the feed meanwhile.
    ChatMessageInfo* request = isGiven ? feed.Find(requestId) : nullptr;
    // Apply may already have marked the life as sent. Counting it again would turn one life into
    // two.
    if (request && !request->LifeSent) {
        request->LifeSent = true;
        ++request->LivesReceivedCount;
    }
    co_return sent;
}

Task<> TeamManager::ClaimLife(std::string gifterId, DateTime giftedAt, std::function<void(bool)> callback) {
    if (!Account().IsInternetReachable()) co_return callback(false);
    // The name is stored with the claim, because the gift may later have to be listed from this
    // record alone.
    claims.Begin({.id = gifterId, .name = GiverName(gifterId), .gifted = giftedAt});
    const Reply reply = AWAIT(TeamClient().ClaimLife(gifterId, giftedAt));
    const SaveTransaction outcome;  // saves the life together with the settled claim
    // A refusal settles the claim too. Only a missing reply keeps it for another attempt.
    if (reply != Reply::None) claims.Settle(gifterId, giftedAt);
    callback(reply == Reply::Accepted);
}

}  // namespace brisklane
