#include "social/feed/ClanChestEventInfo.h"

#include "game/profile/Saved.h"
#include "game/rewards/GrantReward.h"
#include "game/timers/ServerTime.h"

namespace brisklane {
namespace {

constexpr UtcTime yearOne = std::chrono::sys_days(std::chrono::year(1) / 1 / 1);

struct SavedEvent {
    Saved<std::string> weekId{"ClanChestWeekID"};
    Saved<std::string> clanId{"ClanID"};
    Saved<std::string> clanName{"ClanName"};
    Saved<std::int64_t> end{"ClanChestEventEndDT"};  // ticks since the year 1
    Saved<bool> isHidden{"HideClanChest"};
    Saved<std::string> collectedWeekId{"ClanChestRewardCollectedWeekId"};
};

}  // namespace

ClanChestEventInfo::ClanChestEventInfo() {
    const SavedEvent known;
    EventWeekId = known.weekId;
    ClanId = known.clanId;
    ClanName = known.clanName;
    HideIcon = known.isHidden;
    if (known.end.Get() > 0) EventEndDateTime = yearOne + Ticks(known.end.Get());
}

bool ClanChestEventInfo::IsEventRunning() {
    if (!EventEndDateTime) return false;
    const auto left = *EventEndDateTime - ServerTime::GetServerUTCTime();
    TimeLeft = std::chrono::duration_cast<std::chrono::seconds>(left).count();
    if (TimeLeft <= 0) EventEndDateTime.reset();
    return EventEndDateTime.has_value();
}

bool ClanChestEventInfo::IsRewardCollected() const {
    return !EventWeekId.empty() && SavedEvent().collectedWeekId.Get() == EventWeekId;
}

void ClanChestEventInfo::SetRewardCollected() { SavedEvent().collectedWeekId = EventWeekId; }

GenericRewardData ClanChestEventInfo::Reward() const {
    GenericRewardData reward;
    for (const auto& [type, quantity] : RewardList) AddNamed(reward, type, quantity);
    return reward;
}

}  // namespace brisklane
