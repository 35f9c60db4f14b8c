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

// A life that a team mate gave and that waits to be claimed.
struct LivesInvertoryItemInfo {
    std::string ID;  // the giver's player id
    std::string SenderName;
    Moment ReceivedTime;

    bool operator==(const LivesInvertoryItemInfo&) const = default;
};

// Lets lives come back one after the other and infinite lives run out, also over the time the game was closed. The
// counts themselves are the player's state.
class LivesManager : public SceneSingleton<LivesManager>, public IRefreshData {
public:
    // Heard with every second of a countdown and every change.
    Event<> LivesUIUpdate;
    void UpdateUI() { LivesUIUpdate(); }

    // The time until the next life comes, and until infinite lives end; "" and 0 while nothing runs.
    const std::string& LivesTimeLeft() const { return livesTimeLeft; }
    double LivesTimeLeftInSecs() const { return livesTimeLeftInSecs; }
    const std::string& InfiniteTimeLeft() const { return infiniteTimeLeft; }
    double InfiniteTimeLeftInSecs() const { return infiniteTimeLeftInSecs; }

    int LivesCount() const;
    bool IsLivesFull() const;
    bool IsInfiniteActive() const;
    // The running level was started under infinite lives: it took none and gives none back.
    bool IsInfiniteActiveCached = false;

    // The most lives that come back by themselves. The premium pass raises it.
    static int MaxLives();
    static constexpr int premiumPassLives = 8;

    // Looks which countdowns have to run. To be called when the lives in the player's state have changed.
    void CheckForTimers();

    // Neither takes nor gives anything while the tutorial of the home screens runs.
    void DeductLife();
    void AddSingleLife();
    void CompleteLives();
    void AddInfinityLives(int duration);  // seconds
    // Counts down infinite lives that something else has put into the player's state.
    void AddInfinityLives();

    const std::vector<LivesInvertoryItemInfo>& LivesInventoryList() const { return livesInventoryList; }
    int InventoryLivesCount = -1;  // until the inventory is loaded
    void LoadLivesInventory(std::vector<LivesInvertoryItemInfo> gifts);
    // Claims a gift; `callback` runs once it is the player's.
    void DeleteInventoryItem(const std::string& id, std::function<void()> callback);

    void OnRefreshData() override { Object().Destroy(); }
    void Start() override { CheckForTimers(); }

private:
    Routine FollowTime();
    void ReadTimes();
    void CatchUp(Moment now);
    bool IsCounting() const { return !livesTimeLeft.empty() || !infiniteTimeLeft.empty(); }

    std::string livesTimeLeft;
    double livesTimeLeftInSecs = 0;
    std::string infiniteTimeLeft;
    double infiniteTimeLeftInSecs = 0;
    RoutineHandle countdown;
    std::vector<LivesInvertoryItemInfo> livesInventoryList;
    std::set<std::string> claimedGifts;  // whose answer is due
};
BOOST_DESCRIBE_STRUCT(LivesManager, (Component), ())

}  // namespace brisklane
