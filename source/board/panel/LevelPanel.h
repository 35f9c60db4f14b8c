#pragma once

#include <vector>

#include "board/BoardTypes.h"
#include "board/goals/Collectable.h"
#include "board/panel/ProgressBarScript.h"
#include "engine/draw/Label.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

// Everything around the board: goals, moves, score, stars and short messages.
class LevelPanel : public Component {
public:
    // Seconds that a word of praise is visible, and seconds that the goals take to make room for the coins.
    static constexpr double praiseTime = 0.85;
    static constexpr double swapTime = 0.3;

    struct Numbers {
        int points = 0;
        int stars = 0;
        int coins = 0;
        bool canSkip = false;
    };
    void ShowNumbers(const Numbers& now);
    // Shows the goals of a new board, and labels the counter as moves or time.
    void ShowGoals();
    void CelebrateGoal(int targetIndx);
    void CelebrateStar(int star);
    void ShowPraise(eGratzWord word);
    void HidePraise() { praise->Object().SetActive(false); }
    void ShowCompleteLabel();
    void HideCompleteLabel();
    void SwapGoalsForCoins();

    void FlyToGoal(const Collectable& what, float startDelay, float seconds);
    void FlyCoin(Vec2 from, float seconds);
    void FlyTrail(Vec2 from, Vec2 to, bool bendsRight, float seconds);
    void ShowConversion(Vec2 place);
    void PopupScore(int value, Vec2 place, int color);
    // Shows the progress of a weekly quest that collects this kind.
    void PopupQuestCount(int value, Vec2 place, TargetType kind);
    Vec2 MovesPlace() const;

    WeakRef<SceneObject> goals;
    WeakRef<ClipPlayer> coins;
    WeakRef<SceneObject> coinIcon;
    WeakRef<Label> coinCount;
    WeakRef<Label> movesName;
    WeakRef<SceneObject> movesCount;
    WeakRef<ProgressBarScript> scoreBar;
    // Each star appears when the score reaches it. Its position on the score bar depends on its points.
    std::vector<WeakRef<SceneObject>> stars;
    WeakRef<ClipPlayer> praise;
    WeakRef<Label> praiseText;
    WeakRef<SceneObject> completeLabel;
    WeakRef<SceneObject> skipHint;

private:
    struct Slot {
        WeakRef<SceneObject> object;
        WeakRef<Label> count;
        WeakRef<SceneObject> tick;
        int shown = -1;
        double celebratedUntil = 0;
    };
    void PlaceStars();
    void ShowCounts(const Numbers& now);
    Routine Fireworks();
    SceneObject* PopUp(int value, Vec2 place, const char* form);

    std::vector<Slot> slots;
    int coinsShown = -1;
};
BOOST_DESCRIBE_STRUCT(LevelPanel, (Component),
                      (goals, coins, coinIcon, coinCount, movesName, movesCount, scoreBar, stars, praise, praiseText,
                       completeLabel, skipHint))

}  // namespace brisklane
