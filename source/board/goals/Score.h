#pragma once

#include <deque>
#include <map>
#include <optional>
#include <string>

#include "board/goals/Points.h"
#include "board/pieces/Square.h"

namespace brisklane {

class LevelManager;
struct WonLevel;

// Points, stars and praise.
class Score {
public:
    explicit Score(LevelManager& level) : level(level) {}

    int points = 0;
    int stars = 0;
    // Since the last time the board rested.
    int singleMoveScore = 0;

    // Adds to the score and shows it there. `color` is a piece's, -1 for none.
    void PopupScore(int value, Vec2 place, int color = -1);
    // The same for what an earlier moment has earned: it counts for no praise now.
    void PayLate(int value, Vec2 place, int color = -1);
    // What the running weekly quest has got there.
    void PopupQuestCount(int value, Vec2 place);
    // The board rests after so many detections with matches: whatever deserves it gets a word of praise.
    void PraiseMove(int combo);
    void CountPowerupBlast() { ++powerupsBlastCount; }
    bool IsGratzWordActive() const { return praising; }
    // The player goes on: no word stands before the board.
    void EndPraise();

    // The level is won: answers its points once `rest` has been added. From now on nothing else earns any; what was
    // promised is paid as it is shown.
    int Close(int rest);
    void PayPromised(int value, Vec2 place);
    void ShowTotal();
    int StarsFor(int reached) const;
    // The stored best of the current level.
    int GetCurrLevelScore() const;
    int GetCurrLevelStars() const;
    void KeepBest(const WonLevel& won) const;

    // A piece has left the board for good, before the level was won.
    void OnItemDestroyed(int color, ItemsTypes type, const Square* square);
    // A power-up has formed on the board.
    void OnPowerupFormed(ItemsTypes type, Vec2 place);
    void OnPowerupComboDetonated();
    int nPowerupsDetonated = 0;
    int nPowerupCombosDetonated = 0;
    std::map<std::string, int> powerupsDetonatedList;

    void Reset();

private:
    void Add(int value, Vec2 place, int color);
    void CheckStars();
    // After the words that came before. Nothing once the level has ended.
    void QueueGratzWord(eGratzWord gratzWord);
    Routine Praise();

    LevelManager& level;
    std::optional<int> total;  // once the level is won
    std::deque<eGratzWord> gratzWordsQueue;
    bool praising = false;
    // Since the last time the board rested.
    int powerupsBlastCount = 0;
};

}  // namespace brisklane
