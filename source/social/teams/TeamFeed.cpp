/*
 * Builds the feed of the player's team and counts the entries that wait for the player. Apply
 * starts afresh from a backend reply, while join requests come separately through Add and must be
 * added again after an Apply. The count is kept by hand beside the list, so code that adds or
 * settles an entry must adjust it too.
 */
#include "social/teams/TeamFeed.h"

#include <algorithm>

#include "backend/clients/QuvoTeamManager.h"
#include "game/profile/LocalDataManager.h"
#include "progression/season_pass/BattlePassManager.h"
#include "social/accounts/BackendServiceManager.h"

namespace brisklane {
namespace {

const std::string& OwnId() { return Account().UserId(); }

}  // namespace

void TeamFeed::Apply(const UserTeamResponseData& response) {
    Clear();
    if (response.gifting)
        for (const LivesRequestData& request : response.gifting->requesters) {
            if (request.name.empty()) continue;
            ChatMessageInfo& entry = entries.emplace_back(request);
            // The reply may not include a life that is still on its way, so mark it here to keep
            // the player from sending another.
            entry.LifeSent |= TeamClient().IsSendingLives(request.id);
            if (entry.IsHelpWanted() && request.id != OwnId()) ++waiting;
        }
    std::ranges::for_each(response.battlePassRewards, [this](const auto& reward) { AddGift(reward); });
}

// Announces that a member has bought the season pass, and adds a gift unless the player has claimed it already.
void TeamFeed::AddGift(const BattlePassRewardData& reward) {
    BattlePassManager& pass = BattlePassManager::Instance();
    // The season is the part before '#'. Without a '#', the whole id is taken.
    const std::string season = reward.id.substr(0, reward.id.find('#'));
    if (season != pass.EventId()) return;
    BattlePassRewardData bought = reward;
    // Both entries come from one reward, so the suffix gives the announcement an id of its own.
    bought.id += "_active";
    entries.emplace_back(bought, eClanMessageType::BattlePass, season);
    if (pass.CheckClaimedTeamReward(reward.id)) return;
    entries.emplace_back(reward, eClanMessageType::BattlePassReward, season);
    ++waiting;
}

void TeamFeed::Add(const std::vector<JoinRequestData>& requests) {
    for (const JoinRequestData& request : requests) {
        if (Find(request.id)) continue;
        entries.emplace_back(request);
        ++waiting;
    }
}

void TeamFeed::ReplaceOwnRequest(const std::optional<LivesRequestData>& request) {
    const auto earlier = std::ranges::find(entries, OwnId(), &ChatMessageInfo::SenderId);
    if (earlier != entries.end()) entries.erase(earlier);
    // The count stays as it is, because the player's own request never waits for the player.
    if (request) entries.emplace_back(*request).SenderName = Player().PlayerName;
}

void TeamFeed::Remove(const std::string& messageId) {
    const auto entry = std::ranges::find(entries, messageId, &ChatMessageInfo::MessageID);
    if (entry == entries.end()) return;
    entries.erase(entry);
    DecrementWaiting();
}

void TeamFeed::Clear() {
    entries.clear();
    waiting = 0;
}

ChatMessageInfo* TeamFeed::Find(const std::string& messageId) {
    const auto found = std::ranges::find(entries, messageId, &ChatMessageInfo::MessageID);
    // The pointer is valid only until entries changes, so don't keep it across a wait.
    return found == entries.end() ? nullptr : &*found;
}

void TeamFeed::DecrementWaiting() { waiting = std::max(0, waiting - 1); }

}  // namespace brisklane
