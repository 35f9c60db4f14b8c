#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Event.h"
#include "engine/scene/SceneSingleton.h"
#include "game/IRefreshData.h"

namespace brisklane {

using namespace engine;

// A life from a teammate that the player hasn't claimed yet.
struct LivesInvertoryItemInfo {
    std::string ID;  // the giver's player id
    std::string SenderName;
    UtcTime ReceivedTime;

    bool operator==(const LivesInvertoryItemInfo&) const = default;
};

// Restores lives over time and ends infinite lives, also for the time when the game was closed. The numbers themselves
// are in the player's state.
class LivesManager : public SceneSingleton<LivesManager>, public IRefreshData {
public:
    // Raised every second during a countdown, and after every change.
    Event<> LivesUIUpdate;
    void UpdateUI() { LivesUIUpdate(); }

    // The time until the next life, and until infinite lives end. Empty or 0 if there is no countdown.
    const std::string& LivesTimeLeft() const { return livesTimeLeft; }
    double LivesTimeLeftInSecs() const { return livesTimeLeftInSecs; }
    const std::string& InfiniteTimeLeft() const { return infiniteTimeLeft; }
    double InfiniteTimeLeftInSecs() const { return infiniteTimeLeftInSecs; }

    int LivesCount() const;
    bool IsLivesFull() const;
    bool IsInfiniteActive() const;
    // True if the current level was started with infinite lives. Such a level doesn't cost a life.
    bool IsInfiniteActiveCached = false;

    // Lives are only restored up to this number. The premium pass raises it.
    static int MaxLives();
    static constexpr int premiumPassLives = 8;

    // Starts or stops the countdowns. Call this when the lives in the player's state have changed.
    void CheckForTimers();

    // `DeductLife` and `AddSingleLife` do nothing during the tutorial on the home screens.
    void DeductLife();
    void AddSingleLife();
    void CompleteLives();
    void AddInfinityLives(int duration);  // seconds
    // Starts the countdown for infinite lives that are already in the player's state.
    void AddInfinityLives();

    const std::vector<LivesInvertoryItemInfo>& LivesInventoryList() const { return livesInventoryList; }
    int InventoryLivesCount = -1;  // -1 until the inventory is loaded
    void LoadLivesInventory(std::vector<LivesInvertoryItemInfo> gifts);
    // Claims a life from a teammate. Calls `callback` when the player has received it.
    void DeleteInventoryItem(const std::string& id, std::function<void()> callback);

    void OnRefreshData() override { Object().Destroy(); }
    void Start() override { CheckForTimers(); }
    // Restores lives at once, because the player may tap "Play" before the next second.
    void AppPaused(bool paused) override {
        if (!paused) CheckForTimers();
    }

private:
    Routine CountDown();
    void UpdateTimes();
    void RestoreLives(UtcTime now);
    bool IsCounting() const { return !livesTimeLeft.empty() || !infiniteTimeLeft.empty(); }

    std::string livesTimeLeft;
    double livesTimeLeftInSecs = 0;
    std::string infiniteTimeLeft;
    double infiniteTimeLeftInSecs = 0;
    RoutineHandle countdown;
    std::vector<LivesInvertoryItemInfo> livesInventoryList;
    std::set<std::string> claimedGifts;  // waiting for the server's reply
};
BOOST_DESCRIBE_STRUCT(LivesManager, (Component), ())

inline LivesManager& Lives() { return *LivesManager::Instance(); }

}  // namespace brisklane
