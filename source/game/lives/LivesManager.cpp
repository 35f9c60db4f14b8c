#include "game/lives/LivesManager.h"

#include <algorithm>

#include "engine/scene/Describe.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/neighbours/LiveEvents.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/utilities/Util.h"

namespace brisklane {

DESCRIBE_COMPONENT(LivesManager);

namespace {

constexpr int usualLives = 5;
constexpr int periodsWithoutStamp = 5;

using Duration = std::chrono::duration<double>;

MiscellaneousData& Rules() { return *LoadedGameConfigurations::Instance().miscellaneousConfigs; }
std::chrono::seconds Period() { return std::chrono::seconds(std::max(1, Rules().LiveGenerationTime)); }
UserData& Player() { return LocalDataManager::Instance().UserData; }

std::string Readable(double seconds) {
    return Util::ConvertSecondsToReadableTime(static_cast<std::int64_t>(seconds), true, false);
}

}  // namespace

int LivesManager::LivesCount() const { return Player().Lives.LivesCount; }
bool LivesManager::IsLivesFull() const { return LivesCount() >= Rules().MaxLives; }

void LivesManager::CheckForTimers() {
    countdown.Stop();
    ClearTimes();
    LivesSaveData& lives = Player().Lives;
    lives.Infinite.FollowClock();
    isInfiniteLivesRunning = lives.InfiniteDuration > 0;
    if (isInfiniteLivesRunning)
        countdown = StartRoutine(UpdateInfiniteTimer());
    else if (!IsLivesFull())
        countdown = StartRoutine(
            UpdateLivesTimer(lives.LivesTimeStamp.Get().value_or(Clock::UtcNow() - periodsWithoutStamp * Period())));
    UpdateUI();
}

Routine LivesManager::UpdateLivesTimer(Moment started) {
    for (Moment now = Clock::UtcNow(); now < started + Period(); now = Clock::UtcNow()) {
        started = std::min(started, now);  // the clock may be set back meanwhile
        livesTimeLeftInSecs = Duration(started + Period() - now).count();
        livesTimeLeft = Readable(livesTimeLeftInSecs);
        UpdateUI();
        co_await Seconds(1);
    }
    CatchUp(started, Clock::UtcNow());
    co_await GoOn();
}

// A life for each whole period; what is left over counts towards the next one.
void LivesManager::CatchUp(Moment started, Moment now) {
    LivesSaveData& lives = Player().Lives;
    const Ticks elapsed = now - started;
    const std::int64_t missing = std::int64_t{Rules().MaxLives} - lives.LivesCount;
    if (missing > 0) lives.LivesCount.Add(static_cast<int>(std::min<std::int64_t>(elapsed / Period(), missing)));
    if (IsLivesFull())
        lives.LivesTimeStamp = std::nullopt;
    else
        lives.LivesTimeStamp = now - elapsed % Period();
}

Routine LivesManager::UpdateInfiniteTimer() {
    while (true) {
        Player().Lives.Infinite.FollowClock();
        const Moment end = Player().Lives.Infinite.End();
        const Moment now = Clock::UtcNow();
        if (now >= end) break;
        infiniteTimeLeftInSecs = Duration(end - now).count();
        infiniteTimeLeft = Readable(infiniteTimeLeftInSecs);
        UpdateUI();
        co_await Seconds(1);
    }
    Player().InfinteLivesOver();
    isInfiniteLivesRunning = false;
    co_await GoOn();
}

// Shows that a countdown is over, then starts what is due next.
Routine LivesManager::GoOn() {
    ClearTimes();
    UpdateUI();
    co_await NextFrame();
    UpdateUI();
    co_await Seconds(1);
    CheckForTimers();
}

void LivesManager::ClearTimes() {
    livesTimeLeft.clear();
    infiniteTimeLeft.clear();
    livesTimeLeftInSecs = infiniteTimeLeftInSecs = 0;
}

void LivesManager::DeductLife() {
    if (Player().IsFtueRunning()) return;
    Player().DeductLive();
    CheckForTimers();
}

void LivesManager::AddSingleLife() {
    if (Player().IsFtueRunning()) return;
    // A friend's gift or an advert gives it only once.
    const SavedTogether life;
    Player().AddSingleLife();
    // An old stamp would give the next lost life back at once.
    if (IsLivesFull()) Player().Lives.LivesTimeStamp = std::nullopt;
    CheckForTimers();
}

void LivesManager::CompleteLives() {
    if (IsLivesFull()) return;
    Player().AddAllLives();
    CheckForTimers();
}

void LivesManager::AddInfinityLives(int duration) {
    Player().AddInfinteLives(duration);
    CheckForTimers();
}
void LivesManager::AddInfinityLives() { CheckForTimers(); }

void LivesManager::LoadLivesInventory(std::vector<LivesInvertoryItemInfo> gifts) {
    livesInventoryList = std::move(gifts);
    InventoryLivesCount = static_cast<int>(livesInventoryList.size());
}

void LivesManager::DeleteInventoryItem(const std::string& id, std::function<void()> callback) {
    const auto gift = std::ranges::find(livesInventoryList, id, &LivesInvertoryItemInfo::ID);
    if (gift == livesInventoryList.end() || !claimedGifts.insert(id).second) return;
    Team::Get().ClaimLife(*gift, [self = Ref(this), gift = *gift, callback = std::move(callback)](bool claimed) {
        if (!self || self->claimedGifts.erase(gift.ID) == 0 || !claimed) return;
        auto& list = self->livesInventoryList;
        const auto taken = std::ranges::find(list, gift);
        if (taken != list.end()) {  // it may have been loaded anew meanwhile
            list.erase(taken);
            --self->InventoryLivesCount;
        }
        callback();
    });
}

void LivesManager::Initialize() {
    if (Saved<int>("IsPremiumPassActivated") == 1) SetPremiumPass(true);
}

void LivesManager::SetPremiumPass(bool bought) { Rules().MaxLives = bought ? premiumPassLives : usualLives; }

}  // namespace brisklane
