#include "social/feed/ClanChestEventInfo.h"

#include "engine/core/Exception.h"
#include "engine/core/Log.h"
#include "game/profile/Saved.h"
#include "game/timers/ServerTime.h"

namespace brisklane {
namespace {

constexpr Moment yearOne = std::chrono::sys_days(std::chrono::year(1) / 1 / 1);

struct KnownEvent {
    Saved<std::string> weekId{"ClanChestWeekID"};
    Saved<std::string> clanId{"ClanID"};
    Saved<std::string> clanName{"ClanName"};
    Saved<std::int64_t> end{"ClanChestEventEndDT"};  // ticks since the year 1
    Saved<bool> isHidden{"HideClanChest"};
    Saved<std::string> collectedWeekId{"ClanChestRewardCollectedWeekId"};

    // Stars that no team could be told of yet, and the event for which they were won.
    Saved<std::string> eventOfStars{"ClanChestEventID"};
    Saved<int> waitingStars{"StarsCollectedOffline"};
};

void Keep(const TeamChestData& chest) {
    KnownEvent known;
    const auto change = [](auto& saved, const auto& value) {
        if (saved.Get() != value) saved = value;
    };
    change(known.weekId, chest.id);
    change(known.clanId, chest.teamId);
    change(known.clanName, chest.teamName);
    change(known.end, std::int64_t{(chest.end.at - yearOne).count()});
    if (known.eventOfStars.Get() == chest.id) return;
    known.eventOfStars = chest.id;
    known.waitingStars = 0;
}

}  // namespace

ClanChestEventInfo::ClanChestEventInfo() {
    const KnownEvent known;
    EventWeekId = known.weekId;
    ClanId = known.clanId;
    ClanName = known.clanName;
    HideIcon = known.isHidden;
    isEventRunning = known.end.Get() > 0;
    if (isEventRunning) EventEndDateTime = yearOne + Ticks(known.end.Get());
}

ClanChestEventInfo ClanChestEventInfo::From(const TeamChestData& chest) {
    Keep(chest);
    ClanChestEventInfo event;
    event.EventId = chest.id;
    event.CurrentStars = chest.stars;
    event.TargetStars = chest.target;
    for (const TeamChestRewardData& reward : chest.rewards) event.RewardList.push_back({reward.type, reward.quantity});
    for (const TeamChestMemberData& member : chest.members) {
        ClanMemberInfo& row = event.Members.emplace_back(member.id, member.name);
        row.Rank = static_cast<int>(event.Members.size());
        row.TotalStars = member.stars;
    }
    return event;
}

bool ClanChestEventInfo::IsEventRunning() {
    if (!isEventRunning) return false;
    const auto left = EventEndDateTime - ServerTime::GetServerUTCTime();
    TimeLeft = std::chrono::duration_cast<std::chrono::seconds>(left).count();
    isEventRunning = TimeLeft > 0;
    return isEventRunning;
}

bool ClanChestEventInfo::IsRewardCollected() const {
    return !EventWeekId.empty() && KnownEvent().collectedWeekId.Get() == EventWeekId;
}

void ClanChestEventInfo::SetRewardCollected() { KnownEvent().collectedWeekId = EventWeekId; }

GenericRewardData ClanChestEventInfo::Reward() const {
    GenericRewardData reward;
    for (const auto& [type, quantity] : RewardList) {
        if (type == "Coin") {
            reward.CoinReward = quantity;
            continue;
        }
        try {
            reward.Boosters.push_back({GetBoostTypeFromStr(type), quantity});
        } catch (const FormatException& unknown) {  // a newer game may have it
            LogWarning("Team chest: {}", unknown.what());
        }
    }
    return reward;
}

}  // namespace brisklane
