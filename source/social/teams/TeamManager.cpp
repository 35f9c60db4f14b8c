#include "social/teams/TeamManager.h"

#include <algorithm>

#include "backend/clients/QuvoTeamManager.h"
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

template <class Callback, class... Values>
void CallIfSet(const Callback& callback, Values&&... values) {
    if (callback) callback(std::forward<Values>(values)...);
}

std::vector<KeyValue> WriteMetaData(const std::string& badge, const std::string& description, int requiredLevel) {
    return {{"badge", badge}, {"desc", description}, {"requiredLevel", std::to_string(requiredLevel)}};
}

// Clears an impossible level or number of stars, because the member's own game reports them.
void CheckProgress(TeamMemberData& member, int levels) {
    if (member.level <= levels + 1 && member.stars <= MaxStarsAt(member.level)) return;
    member.level = 0;
    member.stars = 0;
}

std::vector<ClanMemberInfo> Rank(TeamMembersResponseData response) {
    const int levels = std::max(Miscellaneous().MaxLevels, response.levels);
    std::vector<TeamMemberData>& members = response.members;
    for (TeamMemberData& member : members) CheckProgress(member, levels);
    std::ranges::stable_sort(members, std::greater(),
                             [](const TeamMemberData& member) { return std::pair(member.level, member.stars); });
    std::vector<ClanMemberInfo> ranked;
    for (const TeamMemberData& member : members) ranked.emplace_back(static_cast<int>(ranked.size()) + 1, member);
    return ranked;
}

void SetMembers(ClanInfo& clan, std::vector<ClanMemberInfo> members) {
    const auto owner = std::ranges::find(members, true, &ClanMemberInfo::IsOwner);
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

// If a request is already under way, `callback` waits for its reply.
void TeamManager::GetMyTeam(Done callback) {
    if (!Account().IsInternetReachable()) return CallIfSet(callback, false);
    waiting.push_back(std::move(callback));
    if (waiting.size() == 1) Load();
}

void TeamManager::Load() {
    TeamClient().GetMyTeam([this, wanted = state.StopToken()](const std::optional<UserTeamResponseData>& response) {
        if (wanted.stop_requested()) return;
        if (!response) {  // a failure says nothing about the team
            Session().RetryLater();
            return NotifyWaiting(false);
        }
        isDataLoaded = true;
        if (response->gifting) UpdateGifts(response->gifting->gifters);  // also those from a former team
        if (!response->team) {
            Leave();
            TheTeamChest().Apply(*response);
            SettleFee(false);
            return NotifyWaiting(false);
        }
        Apply(*response);
        LoadMembers();
    });
}

void TeamManager::LoadMembers() {
    const std::string team = myClan->ClanId;
    GetTeamMembers(team, [this, wanted = state.StopToken()](auto members) {
        if (wanted.stop_requested()) return;
        if (members) {
            SetMembers(*myClan, std::move(*members));
            // If the player doesn't own the team, it isn't the founded one: the player has joined another team instead.
            SettleFee(myClan->OwnerId == Account().UserId());
        }
        NotifyWaiting(true);
    });
    LeaderboardManager::Instance().GetTeamScore(team, [this, team](int score) {
        if (ClanInfo* clan = FindMyClan(team)) clan->Score = score;
    });
}

void TeamManager::NotifyWaiting(bool hasTeam) {
    for (const Done& callback : std::exchange(waiting, {}))
        CatchAndLog("callback for the player's team", [&] { CallIfSet(callback, hasTeam); });
}

// Call this when the player's team may have changed. Ignores replies to earlier requests, and loads the team again if
// somebody is waiting for it.
void TeamManager::Changed() {
    state.End();
    if (!waiting.empty()) Load();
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

void TeamManager::Leave() {
    myClan.reset();
    myTeamId = std::string();
    feed.Clear();
}

void TeamManager::Reset() {
    state.End();
    myClan.reset();
    isDataLoaded = false;
    feed.Clear();
    NotifyWaiting(false);
}

ClanInfo* TeamManager::FindMyClan(const std::string& teamId) {
    return myClan && myClan->ClanId == teamId ? &*myClan : nullptr;
}

// --- founding and editing the team

void TeamManager::Initialize() {
    Session().Retry.Add([this] {
        if (Fee.IsCharged() || (IsMember() && !myClan)) GetMyTeam({});
    });
}

void TeamManager::CreateTeam(const std::string& name, const std::string& badge, const std::string& description,
                             eClanType type, int requiredLevel, Done callback) {
    if (!Account().IsInternetReachable()) {
        Fee.Settle(false);
        return CallIfSet(callback, false);
    }
    const CreateTeamRequestData request{name, type == eClanType::Open,
                                        WriteMetaData(badge, description, requiredLevel)};
    isFounding = true;
    TeamClient().CreateTeam(request, [this,
                                      callback = std::move(callback)](const std::optional<TeamResponseData>& team) {
        isFounding = false;
        Changed();
        if (team) {
            Fee.Settle(true);
            isDataLoaded = true;
            myClan.emplace(*team).OwnerId = Account().UserId();
            myTeamId = team->id;
        }
        // The team exists, even if the rest can't be loaded now. Without a reply, look for the team: only the reply may
        // have been lost.
        GetMyTeam([callback, isCreated = team.has_value()](bool found) { CallIfSet(callback, isCreated || found); });
    });
}

// Does nothing while the backend is founding the team, because other replies can't tell yet whether it exists.
void TeamManager::SettleFee(bool founded) {
    if (!isFounding && Fee.Settle(founded) && !founded) TextFeedbackManager::ShowToast("strTeamFeeBack");
}

void TeamManager::EditTeam(const std::string& description, eClanType type, int requiredLevel, Done callback) {
    if (!Account().IsInternetReachable() || !myClan) return CallIfSet(callback, false);
    const std::string team = myClan->ClanId;
    TeamClient().EditTeam(team, {type == eClanType::Open, WriteMetaData(myClan->ClanBadge, description, requiredLevel)},
                          [this, team, description, type, requiredLevel, callback = std::move(callback)](bool edited) {
                              if (ClanInfo* clan = edited ? FindMyClan(team) : nullptr) {
                                  clan->ClanDesc = description;
                                  clan->ClanType = type;
                                  clan->RequiredLevel = requiredLevel;
                              }
                              CallIfSet(callback, edited);
                          });
}

// --- other teams

void TeamManager::GetTeam(const std::string& teamId, std::function<void(std::optional<ClanInfo>)> callback) {
    LogInfo("GetTeam {}", teamId);
    if (!Account().IsInternetReachable()) return CallIfSet(callback, std::nullopt);
    TeamClient().GetTeam(teamId,
                         [this, callback = std::move(callback)](const std::optional<TeamResponseData>& response) {
                             if (!response) return CallIfSet(callback, std::nullopt);
                             GetTeamMembers(response->id, [clan = ClanInfo(*response), callback](auto members) mutable {
                                 if (members) SetMembers(clan, std::move(*members));
                                 CallIfSet(callback, std::move(clan));
                             });
                         });
}

void TeamManager::GetTeamMembers(const std::string& teamId,
                                 std::function<void(std::optional<std::vector<ClanMemberInfo>>)> callback) {
    if (!Account().IsInternetReachable()) return CallIfSet(callback, std::nullopt);
    TeamClient().GetTeamMembers(
        teamId, [callback = std::move(callback)](std::optional<TeamMembersResponseData> response) {
            CallIfSet(callback, response ? std::optional(Rank(std::move(*response))) : std::nullopt);
        });
}

void TeamManager::SearchTeam(const std::string& name,
                             std::function<void(std::optional<std::vector<ClanInfo>>)> callback) {
    if (!Account().IsInternetReachable()) return CallIfSet(callback, std::nullopt);
    TeamClient().SearchTeam(
        name, [callback = std::move(callback)](const std::optional<SearchTeamResponseData>& response) {
            if (!response || response->teams.empty()) return CallIfSet(callback, std::nullopt);
            CallIfSet(callback, std::vector<ClanInfo>(response->teams.begin(), response->teams.end()));
        });
}

// --- members

void TeamManager::JoinTeamRequest(const std::string& teamId, std::function<void(bool, const std::string&)> callback) {
    TeamClient().JoinTeamRequest(teamId,
                                 [this, callback = std::move(callback)](bool joined, const std::string& status) {
                                     Changed();
                                     CallIfSet(callback, joined, status);
                                 });
}

void TeamManager::JoinTeam(const std::string& teamId, Done callback) {
    JoinTeamRequest(teamId, [this, teamId, callback = std::move(callback)](bool, const std::string& status) {
        // Check the player's team, because only the reply may have been lost.
        GetMyTeam([this, teamId, callback, mustLeaveFirst = status == "Conflict"](bool) {
            if (FindMyClan(teamId) || !myClan || !mustLeaveFirst)
                return CallIfSet(callback, FindMyClan(teamId) != nullptr);
            LeaveTeam([this, teamId, callback](bool left) {
                left ? JoinTeam(teamId, callback) : CallIfSet(callback, false);
            });
        });
    });
}

void TeamManager::GetTeamActivities(const std::string& userId, Done callback) {
    if (!Account().IsInternetReachable()) return CallIfSet(callback, false);
    if (!myClan || myClan->OwnerId != userId) return CallIfSet(callback, true);
    const std::string team = myClan->ClanId;
    TeamClient().GetJoinTeamRequests(team, [this, team, callback = std::move(callback)](
                                               const std::optional<std::vector<JoinRequestData>>& response) {
        if (response && FindMyClan(team)) feed.Add(*response);
        CallIfSet(callback, true);
    });
}

void TeamManager::JoinTeamRequestResponse(const std::string& userId, bool accept,
                                          std::function<void(bool, const std::string&)> callback) {
    if (!myClan) return CallIfSet(callback, false, "");
    TeamClient().JoinTeamRequestResponse(myClan->ClanId, {userId, accept},
                                         [this, callback = std::move(callback)](bool taken, const std::string& status) {
                                             Changed();
                                             CallIfSet(callback, taken, status);
                                         });
    feed.Remove(userId);
}

void TeamManager::LeaveTeam(Done callback) {
    if (!Account().IsInternetReachable() || !myClan) return CallIfSet(callback, false);
    const std::string team = myClan->ClanId;
    TeamClient().LeaveTeam(team, [this, team, callback = std::move(callback)](bool left) {
        Changed();
        // Check the player's team, because only the reply may have been lost.
        if (!left) return GetMyTeam([this, team, callback](bool) { CallIfSet(callback, !FindMyClan(team)); });
        Leave();
        GetMyTeam({});  // for the chest of players without a team
        CallIfSet(callback, true);
    });
}

void TeamManager::KickTeamMember(const std::string& userId, Done callback) {
    if (!Account().IsInternetReachable() || !myClan) return CallIfSet(callback, false);
    TeamClient().KickTeamMember(userId, myClan->ClanId, [this, callback = std::move(callback)](bool kicked) {
        Changed();
        CallIfSet(callback, kicked);
    });
}

// --- gifts

void TeamManager::RequestLives(Done callback) {
    if (!Account().IsInternetReachable() || !myClan) return CallIfSet(callback, false);
    const std::string team = myClan->ClanId;
    TeamClient().RequestLives(
        [this, team, callback = std::move(callback)](std::optional<LivesRequestResponse> response) {
            Changed();
            if (!response)  // only the reply may have been lost
                return GetMyTeam([this, team, callback](bool) {
                    const ClanInfo* clan = FindMyClan(team);
                    CallIfSet(callback, clan && clan->NextAskLivesTime > Clock::UtcNow());
                });
            ClanInfo* clan = FindMyClan(team);
            if (!clan) return CallIfSet(callback, false);
            clan->NextAskLivesTime = ToDevice(response->nextRequest).at;
            feed.ReplaceOwnRequest(response->request);
            CallIfSet(callback, true);
        });
}

void TeamManager::SendLives(const std::string& requestId, Done callback) {
    if (!Account().IsInternetReachable()) return CallIfSet(callback, false);
    const int thanks = Miscellaneous().ClanConfigsData.LivesHelpReward;
    TeamClient().SendLives(requestId, thanks, [this, requestId, callback = std::move(callback)](bool sent) {
        const bool isGiven = sent || TeamClient().IsSendingLives(requestId);  // a life on its way will arrive
        ChatMessageInfo* request = isGiven ? feed.Find(requestId) : nullptr;
        if (request && !request->LifeSent) {
            request->LifeSent = true;
            ++request->LivesReceivedCount;
        }
        CallIfSet(callback, sent);
    });
    feed.DecrementWaiting();
}

void TeamManager::ClaimLife(const std::string& gifterId, const DateTime& giftedAt, Done callback) {
    if (!Account().IsInternetReachable()) return CallIfSet(callback, false);
    claims.Begin({.id = gifterId, .name = GiverName(gifterId), .gifted = giftedAt});
    TeamClient().ClaimLife(gifterId, giftedAt,
                           [this, gifterId, giftedAt, callback = std::move(callback)](std::optional<bool> claimed) {
                               const SaveTransaction outcome;  // saves the life together with the settled claim
                               if (claimed) claims.Settle(gifterId, giftedAt);
                               CallIfSet(callback, claimed.value_or(false));
                           });
}

}  // namespace brisklane
