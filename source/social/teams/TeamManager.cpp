#include "social/teams/TeamManager.h"

#include <algorithm>

#include "backend/clients/QuvoTeamManager.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Log.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/lives/LivesManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "progression/season_pass/BattlePassManager.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/boards/LeaderboardManager.h"

namespace brisklane {

using namespace engine;

namespace {

QuvoTeamManager& Client() { return QuvoTeamManager::Instance(); }
BackendServiceManager& Account() { return BackendServiceManager::Instance(); }
bool IsReachable() { return Account().IsInternetReachable(); }

template <class Callback, class... Values>
void Answer(const Callback& callback, Values&&... values) {
    if (callback) callback(std::forward<Values>(values)...);
}

std::vector<KeyValue> WriteMetaData(const std::string& badge, const std::string& description, int requiredLevel) {
    return {{"badge", badge}, {"desc", description}, {"requiredLevel", std::to_string(requiredLevel)}};
}

// The games of other players tell it. What can't be is shown as nothing.
void CheckProgress(TeamMemberData& member, int levels) {
    constexpr std::int64_t starsALevel = 3;
    if (member.level <= levels + 1 && member.stars <= starsALevel * member.level - starsALevel) return;
    member.level = 0;
    member.stars = 0;
}

std::vector<ClanMemberInfo> Rank(TeamMembersResponseData answer) {
    const int levels = std::max(LoadedGameConfigurations::Instance().miscellaneousConfigs->MaxLevels, answer.levels);
    std::vector<TeamMemberData>& members = answer.members;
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
    const std::vector<LivesInvertoryItemInfo>& gifts = LivesManager::Instance()->LivesInventoryList();
    const auto gift = std::ranges::find(gifts, id, &LivesInvertoryItemInfo::ID);
    return gift == gifts.end() ? std::string() : gift->SenderName;
}

}  // namespace

// --- teams

void TeamManager::CreateTeam(const std::string& name, const std::string& badge, const std::string& description,
                             eClanType type, int requiredLevel, Done callback) {
    if (!IsReachable()) {
        Fee.Settle(false);
        return Answer(callback, false);
    }
    const CreateTeamRequestData request{name, type == eClanType::Open,
                                        WriteMetaData(badge, description, requiredLevel)};
    isFounding = true;
    Client().CreateTeam(request, [this, callback = std::move(callback)](const std::optional<TeamResponseData>& team) {
        isFounding = false;
        // Only the answer may have been lost.
        if (!team) return GetMyTeam(callback);
        Fee.Settle(true);
        loadsSettled = loadsBegun;
        isDataLoaded = true;
        myClan.emplace(*team).OwnerId = Account().UserId();
        myTeamId = team->id;
        // The team stands, whether the rest can be loaded now or not.
        GetMyTeam([callback](bool) { Answer(callback, true); });
        LeaderboardManager::Instance().InvalidateLoad();
    });
}

void TeamManager::EditTeam(const std::string& description, eClanType type, int requiredLevel, Done callback) {
    if (!IsReachable() || !myClan) return Answer(callback, false);
    const std::string team = myClan->ClanId;
    Client().EditTeam(team, {type == eClanType::Open, WriteMetaData(myClan->ClanBadge, description, requiredLevel)},
                      [this, team, description, type, requiredLevel, callback = std::move(callback)](bool edited) {
                          if (ClanInfo* clan = edited ? Mine(team) : nullptr) {
                              clan->ClanDesc = description;
                              clan->ClanType = type;
                              clan->RequiredLevel = requiredLevel;
                          }
                          Answer(callback, edited);
                      });
}

void TeamManager::GetMyTeam(Done callback) {
    if (!IsReachable()) return Answer(callback, false);
    Client().GetMyTeam([this, load = ++loadsBegun, account = QuvoBackendService::Instance().account,
                        callback = std::move(callback)](const std::optional<UserTeamResponseData>& answer) {
        if (load <= loadsSettled || account != QuvoBackendService::Instance().account)
            return Answer(callback, myClan.has_value());
        if (!answer) return Answer(callback, false);  // a failure tells nothing of the team
        loadsSettled = load;
        isDataLoaded = true;
        if (!answer->team) {
            if (!isFounding) Fee.Settle(false);
            Leave();
            return Answer(callback, false);
        }
        Take(*answer);
        LoadMembers(callback);
    });
}

void TeamManager::Take(const UserTeamResponseData& answer) {
    ClanInfo clan(*answer.team);
    if (const ClanInfo* known = Mine(clan.ClanId)) {  // until these arrive, too
        clan.Members = known->Members;
        clan.OwnerId = known->OwnerId;
        clan.Score = known->Score;
    }
    if (answer.gifting) {
        clan.NextAskLivesTime = answer.gifting->nextRequest.at;
        clan.HelpCount = answer.gifting->helpCount;
        clan.HelpCountResetTime = answer.gifting->helpResets.at;
        KeepGifts(answer.gifting->gifters);
    }
    myClan = std::move(clan);
    myTeamId = myClan->ClanId;
    TakeFeed(answer);
}

void TeamManager::KeepGifts(const std::vector<GiftedLivesData>& gifters) {
    if (!LivesManager::Instance()) return;
    std::vector<LivesInvertoryItemInfo> gifts;
    for (const GiftedLivesData& gifter : claims.With(gifters))
        gifts.push_back({gifter.id, gifter.name, gifter.gifted.at});
    LivesManager::Instance()->LoadLivesInventory(std::move(gifts));
}

void TeamManager::TakeFeed(const UserTeamResponseData& answer) {
    ClearFeed();
    if (answer.gifting)
        for (const LivesRequestData& request : answer.gifting->requesters) {
            if (request.name.empty()) continue;
            const ChatMessageInfo& entry = teamActivities.emplace_back(request);
            if (entry.IsHelpWanted() && request.id != Account().UserId()) ++teamNotificationCount;
        }
    std::ranges::for_each(answer.battlePassRewards, [this](const auto& reward) { TakeGift(reward); });
}

// A member has bought the season pass: the team hears of it, and each of the others may claim a gift once.
void TeamManager::TakeGift(const BattlePassRewardData& reward) {
    BattlePassManager& pass = BattlePassManager::Instance();
    const std::string season = reward.id.substr(0, reward.id.find('#'));
    if (season != pass.EventId()) return;
    BattlePassRewardData bought = reward;
    bought.id += "_active";
    teamActivities.emplace_back(bought, eClanMessageType::BattlePass, season);
    if (pass.CheckClaimedTeamReward(reward.id)) return;
    teamActivities.emplace_back(reward, eClanMessageType::BattlePassReward, season);
    ++teamNotificationCount;
}

void TeamManager::LoadMembers(Done callback) {
    const std::string team = myClan->ClanId;
    GetTeamMembers(team, [this, team, callback = std::move(callback)](auto members) {
        ClanInfo* clan = Mine(team);
        if (clan && members) {
            SetMembers(*clan, std::move(*members));
            // It may be another one, which the player has joined instead.
            if (!isFounding) Fee.Settle(clan->OwnerId == Account().UserId());
        }
        Answer(callback, clan != nullptr);
    });
    LeaderboardManager::Instance().GetTeamScore(team, [this, team](int score) {
        if (ClanInfo* clan = Mine(team)) clan->Score = score;
    });
}

void TeamManager::GetTeam(const std::string& teamId, std::function<void(std::optional<ClanInfo>)> callback) {
    LogInfo("GetTeam {}", teamId);
    if (!IsReachable()) return Answer(callback, std::nullopt);
    Client().GetTeam(teamId, [this, callback = std::move(callback)](const std::optional<TeamResponseData>& answer) {
        if (!answer) return Answer(callback, std::nullopt);
        GetTeamMembers(answer->id, [clan = ClanInfo(*answer), callback](auto members) mutable {
            if (members) SetMembers(clan, std::move(*members));
            Answer(callback, std::move(clan));
        });
    });
}

void TeamManager::GetTeamMembers(const std::string& teamId,
                                 std::function<void(std::optional<std::vector<ClanMemberInfo>>)> callback) {
    if (!IsReachable()) return Answer(callback, std::nullopt);
    Client().GetTeamMembers(teamId, [callback = std::move(callback)](std::optional<TeamMembersResponseData> answer) {
        Answer(callback, answer ? std::optional(Rank(std::move(*answer))) : std::nullopt);
    });
}

void TeamManager::SearchTeam(const std::string& name,
                             std::function<void(std::optional<std::vector<ClanInfo>>)> callback) {
    if (!IsReachable()) return Answer(callback, std::nullopt);
    Client().SearchTeam(name, [callback = std::move(callback)](const std::optional<SearchTeamResponseData>& answer) {
        if (!answer || answer->teams.empty()) return Answer(callback, std::nullopt);
        Answer(callback, std::vector<ClanInfo>(answer->teams.begin(), answer->teams.end()));
    });
}

// --- members

void TeamManager::JoinTeamRequest(const std::string& teamId, std::function<void(bool, const std::string&)> callback) {
    Client().JoinTeamRequest(teamId, [callback = std::move(callback)](bool joined, const std::string& status) {
        Answer(callback, joined, status);
        if (joined) LeaderboardManager::Instance().InvalidateLoad();
    });
}

void TeamManager::GetTeamActivities(const std::string& userId, Done callback) {
    if (!IsReachable()) return Answer(callback, false);
    if (!myClan || myClan->OwnerId != userId) return Answer(callback, true);
    const std::string team = myClan->ClanId;
    Client().GetJoinTeamRequests(
        team, [this, team, callback = std::move(callback)](const std::optional<std::vector<JoinRequestData>>& answer) {
            if (answer && Mine(team))
                for (const JoinRequestData& request : *answer) {
                    if (FindActivity(request.id)) continue;
                    teamActivities.emplace_back(request);
                    ++teamNotificationCount;
                }
            Answer(callback, true);
        });
}

void TeamManager::JoinTeamRequestResponse(const std::string& userId, bool accept, Done callback) {
    if (!myClan) return Answer(callback, false);
    Client().JoinTeamRequestResponse(myClan->ClanId, {userId, accept}, std::move(callback));
    RemoveActivityItem(userId);
    LeaderboardManager::Instance().InvalidateLoad();
}

void TeamManager::LeaveTeam(Done callback) {
    if (!IsReachable() || !myClan) return Answer(callback, false);
    const std::string team = myClan->ClanId;
    Client().LeaveTeam(team, [this, team, callback = std::move(callback)](bool left) {
        // Only the answer may have been lost.
        if (!left) return GetMyTeam([this, team, callback](bool) { Answer(callback, !Mine(team)); });
        loadsSettled = loadsBegun;
        Leave();
        LeaderboardManager::Instance().InvalidateLoad();
        Answer(callback, true);
    });
}

void TeamManager::KickTeamMember(const std::string& userId, Done callback) {
    if (!IsReachable() || !myClan) return Answer(callback, false);
    Client().KickTeamMember(userId, myClan->ClanId, [callback = std::move(callback)](bool kicked) {
        Answer(callback, kicked);
        if (kicked) LeaderboardManager::Instance().InvalidateLoad();
    });
}

void TeamManager::ReplaceUser() { Client().ReplaceUser(); }

// --- gifts

void TeamManager::RequestLives(Done callback) {
    if (!IsReachable() || !myClan) return Answer(callback, false);
    const std::string team = myClan->ClanId;
    Client().RequestLives([this, team, callback = std::move(callback)](std::optional<LivesRequestResponse> answer) {
        if (!answer)  // it may only have been lost
            return GetMyTeam([this, team, callback](bool) {
                const ClanInfo* clan = Mine(team);
                Answer(callback, clan && clan->NextAskLivesTime > Clock::UtcNow());
            });
        ClanInfo* clan = Mine(team);
        if (!clan) return Answer(callback, false);
        clan->NextAskLivesTime = answer->nextRequest.at;
        const auto own = std::ranges::find(teamActivities, Account().UserId(), &ChatMessageInfo::SenderId);
        if (own != teamActivities.end()) teamActivities.erase(own);
        if (answer->request)
            teamActivities.emplace_back(*answer->request).SenderName = LocalDataManager::Instance().UserData.PlayerName;
        Answer(callback, true);
    });
}

void TeamManager::SendLives(const std::string& requestId, Done callback) {
    if (!IsReachable()) return Answer(callback, false);
    Client().SendLives(requestId, [this, requestId, callback = std::move(callback)](bool sent) {
        ChatMessageInfo* request = sent ? FindActivity(requestId) : nullptr;
        if (request && !request->LifeSent) {
            request->LifeSent = true;
            ++request->LivesReceivedCount;
        }
        Answer(callback, sent);
    });
    CountOneLess();
}

void TeamManager::ClaimLife(const std::string& gifterId, const DateTime& giftedAt, Done callback) {
    if (!IsReachable()) return Answer(callback, false);
    claims.Begin({.id = gifterId, .name = GiverName(gifterId), .gifted = giftedAt});
    Client().ClaimLife(gifterId, giftedAt,
                       [this, gifterId, giftedAt, callback = std::move(callback)](std::optional<bool> claimed) {
                           const SavedTogether outcome;  // the life, and that it is no longer claimed
                           if (claimed) claims.Settle(gifterId, giftedAt);
                           Answer(callback, claimed.value_or(false));
                       });
}

// --- what is kept

void TeamManager::RemoveActivityItem(const std::string& messageId) {
    const auto item = std::ranges::find(teamActivities, messageId, &ChatMessageInfo::MessageID);
    if (item == teamActivities.end()) return;
    teamActivities.erase(item);
    CountOneLess();
}

void TeamManager::Reset() {
    loadsSettled = loadsBegun;
    myClan.reset();
    isDataLoaded = false;
    ClearFeed();
}

void TeamManager::Leave() {
    myClan.reset();
    myTeamId = std::string();
    ClearFeed();
}

void TeamManager::ClearFeed() {
    teamActivities.clear();
    teamNotificationCount = 0;
}

void TeamManager::CountOneLess() { teamNotificationCount = std::max(0, teamNotificationCount - 1); }

ClanInfo* TeamManager::Mine(const std::string& teamId) {
    return myClan && myClan->ClanId == teamId ? &*myClan : nullptr;
}

ChatMessageInfo* TeamManager::FindActivity(const std::string& messageId) {
    const auto found = std::ranges::find(teamActivities, messageId, &ChatMessageInfo::MessageID);
    return found == teamActivities.end() ? nullptr : &*found;
}

}  // namespace brisklane
