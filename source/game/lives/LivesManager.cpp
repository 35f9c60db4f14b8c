/*
 * Works out from the saved stamp and the clock how many lives have come back and how long the
 * countdowns have left, so the result doesn't depend on the game having been open. CheckForTimers
 * recomputes the times, raises the UI event and starts a routine that repeats this once per
 * second. Gifts from teammates are kept apart: a granted claim removes the gift from the list and
 * leaves the rest to the callback.
 */
#include "game/lives/LivesManager.h"

#include <algorithm>

#include "engine/scene/Describe.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/interfaces/LiveEvents.h"
#include "game/interfaces/SeasonPass.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/utilities/Utility.h"

namespace brisklane {

DESCRIBE_COMPONENT(LivesManager);

namespace {

// Missing lives without a stamp count as five full periods: with 7 missing, 5 are added at once
// and the countdown for the next one starts now.
constexpr int periodsWithoutStamp = 5;

using Duration = std::chrono::duration<double>;

// At least one second, because RestoreLives divides by it.
std::chrono::seconds Period() { return std::chrono::seconds(std::max(1, Miscellaneous().LiveGenerationTime)); }

std::string Readable(double seconds) {
    return Util::ConvertSecondsToReadableTime(static_cast<std::int64_t>(seconds), true, false);
}

}  // namespace

int LivesManager::MaxLives() {
    const int lives = Miscellaneous().MaxLives;
    return SeasonPass::Get().IsPremiumPassActivated() ? std::max(premiumPassLives, lives) : lives;
}
int LivesManager::LivesCount() const { return Player().Lives.LivesCount; }
bool LivesManager::IsLivesFull() const { return LivesCount() >= MaxLives(); }
bool LivesManager::IsInfiniteActive() const { return Player().Lives.Infinite.Update(); }

void LivesManager::CheckForTimers() {
    countdown.Stop();
    UpdateTimes();
    UpdateUI();
    countdown = StartRoutine(CountDown());
}

Routine LivesManager::CountDown() {
    while (true) {
        co_await Seconds(1);
        // Taken before the update, so that the tick in which a countdown ends still reaches the
        // UI. Otherwise its last text would stay.
        const bool wasCounting = IsCounting();
        const int lives = LivesCount();
        UpdateTimes();
        if (wasCounting || IsCounting() || LivesCount() != lives) UpdateUI();
    }
}

void LivesManager::UpdateTimes() {
    const UtcTime now = Clock::UtcNow();
    const bool isInfinite = IsInfiniteActive();
    // Must come before the stamp is read below, because it moves the stamp. During infinite lives
    // the stamp is left alone, so that time counts once they have ended.
    if (!isInfinite) RestoreLives(now);
    const LivesSaveData& lives = Player().Lives;
    const std::optional<UtcTime> started = isInfinite ? PastTime() : lives.LivesTimeStamp.Get();
    infiniteTimeLeftInSecs = isInfinite ? Duration(lives.Infinite.End() - now).count() : 0;
    infiniteTimeLeft = isInfinite ? Readable(infiniteTimeLeftInSecs) : "";
    livesTimeLeftInSecs = started ? Duration(*started + Period() - now).count() : 0;
    livesTimeLeft = started ? Readable(livesTimeLeftInSecs) : "";
}

// Adds a life for each full period. The remaining time counts towards the next life. If no life is missing, stops the
// countdown, because it would otherwise restore the next lost life at once.
void LivesManager::RestoreLives(UtcTime now) {
    LivesSaveData& lives = Player().Lives;
    const std::optional<UtcTime> started = lives.LivesTimeStamp.Get();
    const std::int64_t missing = std::int64_t{MaxLives()} - lives.LivesCount;
    if (missing <= 0) {
        if (started) lives.LivesTimeStamp = std::nullopt;
        return;
    }
    const Ticks elapsed = started ? now - *started : periodsWithoutStamp * Period();
    if (started && elapsed < Period()) return;
    const SaveTransaction back;
    // With a period of 600 s, 1500 s elapsed and 3 lives missing, this adds 2, and the new stamp
    // lies 300 s back. The minimum is taken in 64 bits, so a very old stamp can't overflow the
    // int.
    lives.LivesCount.Add(static_cast<int>(std::min<std::int64_t>(elapsed / Period(), missing)));
    lives.LivesTimeStamp = IsLivesFull() ? PastTime() : PastTime(now - elapsed % Period());
}

void LivesManager::DeductLife() {
    if (Player().IsFtueRunning()) return;
    Player().DeductLive();
    CheckForTimers();
}

void LivesManager::AddSingleLife() {
    if (Player().IsFtueRunning()) return;
    // Save now, because the player can't get this life again from the gift or the ad.
    const SaveTransaction life;
    Player().AddSingleLife();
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
    // The insertion comes last, so an unknown id isn't recorded. While the reply is pending,
    // further calls with this id do nothing.
    if (gift == livesInventoryList.end() || !claimedGifts.insert(id).second) return;
    Team::Get().ClaimLife(*gift, [self = WeakRef(this), gift = *gift, callback = std::move(callback)](bool claimed) {
        // Erases before looking at the answer, so that a refused gift can be claimed again. A
        // second reply finds no entry and is ignored.
        if (!self || self->claimedGifts.erase(gift.ID) == 0 || !claimed) return;
        auto& list = self->livesInventoryList;
        // Compares the whole gift, because the same giver may have sent another one since.
        const auto taken = std::ranges::find(list, gift);
        if (taken != list.end()) {  // the list may have been reloaded
            list.erase(taken);
            --self->InventoryLivesCount;
        }
        callback();
    });
}

}  // namespace brisklane
