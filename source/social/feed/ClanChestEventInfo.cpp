/*
 * Holds one week's team chest and answers whether it is running, full, collected or missed. An
 * object is built either from the server's data or from the few values that `Save` keeps in the
 * profile. Collected and missed weeks are recorded in the profile by week id and not in the
 * object, so every copy of a chest sees the same answer.
 */
#include "social/feed/ClanChestEventInfo.h"

#include <fmt/core.h>

#include "game/profile/Saved.h"
#include "game/profile/SavedList.h"
#include "game/rewards/GrantReward.h"
#include "game/timers/ServerTime.h"

namespace brisklane {
namespace {

constexpr UtcTime yearOne = std::chrono::sys_days(std::chrono::year(1) / 1 / 1);
constexpr std::size_t rememberedWeeks = 10;

struct SavedEvent {
    Saved<std::string> weekId{"ClanChestWeekID"};
    Saved<std::string> clanId{"ClanID"};
    Saved<std::string> clanName{"ClanName"};
    Saved<std::int64_t> end{"ClanChestEventEndDT"};  // ticks since the year 1
    Saved<bool> isHidden{"HideClanChest"};
    Saved<std::string> collectedWeekId{"ClanChestRewardCollectedWeekId"};  // the last one
    SavedList collectedWeeks{"ClanChestCollectedWeeks"};
    Saved<std::string> failedWeekId{"ClanChestFailedWeekId"};  // the last one that the player has seen
};

}  // namespace

ClanChestEventInfo::ClanChestEventInfo() {
    const SavedEvent known;
    EventWeekId = known.weekId;
    ClanId = known.clanId;
    ClanName = known.clanName;
    HideIcon = known.isHidden;
    // 0 stands for no end time. The optional then stays empty, and `IsEventRunning` returns false.
    if (known.end.Get() > 0) EventEndDateTime = yearOne + Ticks(known.end.Get());
}

ClanChestEventInfo::ClanChestEventInfo(const TeamChestData& chest)
    : EventEndDateTime(chest.end.at),
      EventWeekId(chest.id),
      EventId(chest.id),
      ClanId(chest.team),
      ClanName(chest.teamName),
      CurrentStars(chest.stars),
      TargetStars(chest.target),
      HideIcon(SavedEvent().isHidden) {
    for (const auto& [type, quantity] : chest.rewards) RewardList.push_back({type, quantity});
    for (const auto& [id, name, stars] : chest.members) {
        ClanMemberInfo& member = Members.emplace_back(id, name);
        // The size is read after the insertion, so the first member gets rank 1. The ranks follow
        // the order in which the server lists the members.
        member.Rank = static_cast<int>(Members.size());
        member.TotalStars = stars;
    }
}

void ClanChestEventInfo::Save() const {
    SavedEvent known;
    known.weekId = EventWeekId;
    known.clanId = ClanId;
    known.clanName = ClanName;
    known.end = EventEndDateTime ? (*EventEndDateTime - yearOne).count() : 0;
}

bool ClanChestEventInfo::IsEventRunning() {
    if (!EventEndDateTime) return false;
    // `ServerTime` would be too slow: it stops while the device sleeps.
    const auto left = ToDevice({*EventEndDateTime, DateTime::Zone::Utc}).at - Clock::UtcNow();
    // The cast drops fractions, so an event with 0.9 seconds left has a `TimeLeft` of 0 and is
    // already over.
    TimeLeft = std::chrono::duration_cast<std::chrono::seconds>(left).count();
    if (TimeLeft <= 0) EventEndDateTime.reset();
    return EventEndDateTime.has_value();
}

bool ClanChestEventInfo::IsRewardCollected() const {
    const SavedEvent known;
    // Either record is enough. The list also covers weeks before the last collected one, which
    // matters when several chests are opened one after another.
    return !EventWeekId.empty() &&
           (known.collectedWeekId.Get() == EventWeekId || known.collectedWeeks.Contains(EventWeekId));
}

void ClanChestEventInfo::SetRewardCollected() {
    SavedEvent known;
    known.collectedWeekId = EventWeekId;
    known.collectedWeeks.Add(EventWeekId);
    // Keeps the list short: adding an eleventh week removes the one at the front.
    if (const auto weeks = known.collectedWeeks.Items(); weeks.size() > rememberedWeeks)
        known.collectedWeeks.Remove(weeks.front());
}

bool ClanChestEventInfo::IsFailureNew() {
    // An event loaded from the profile has no target, so the first check keeps it from being
    // reported as a failure. `IsEventRunning` may clear the end time, which is why this method
    // isn't const.
    return TargetStars > 0 && !IsEventRunning() && !IsTargetAchieved() && !IsRewardCollected() &&
           SavedEvent().failedWeekId.Get() != EventWeekId;
}

void ClanChestEventInfo::SetFailureSeen() { SavedEvent().failedWeekId = EventWeekId; }

GenericRewardData ClanChestEventInfo::Reward() const {
    GenericRewardData reward;
    for (const auto& [type, quantity] : RewardList) AddNamed(reward, type, quantity);
    return reward;
}

std::string ClanChestEventInfo::ProgressText() const { return fmt::format("{}/{}", CurrentStars, TargetStars); }

}  // namespace brisklane
