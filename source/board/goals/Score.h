#pragma once

#include <deque>
#include <map>
#include <optional>
#include <string>

#include "board/goals/Points.h"
#include "board/pieces/Square.h"

namespace brisklane {

struct WonLevel;

class Score {
public:
    explicit Score(LevelManager& level) : level(level) {}

    int points = 0;
    int stars = 0;
    // Points since the last time the board rested.
    int singleMoveScore = 0;

    // Adds points to the score and shows them at this place, in the colour of a piece; -1 for none.
    void PopupScore(int value, Vec2 place, int color = -1);
    // The same for points that an earlier moment has earned: they count for no praise now.
    void PayLate(int value, Vec2 place, int color = -1);
    // Shows what the weekly quest has gained at this place.
    void PopupQuestCount(int value, Vec2 place);
    // The board rests after so many detections with matches: whatever deserves it gets a word of praise.
    void PraiseMove(int combo);
    void CountPowerupBlast() { ++blastsThisMove; }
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
    // A word of praise waits until those before it have gone. None is shown once the level has ended.
    void QueueGratzWord(eGratzWord gratzWord);
    void PopupGratzWord(eGratzWord gratzWord);
    // Shows the next word after a delay in seconds.
    Routine CheckGratzWordQueue(double delay);

    LevelManager& level;
    std::optional<int> total;  // all points of the level, known once it is won
    std::deque<eGratzWord> gratzWordsQueue;
    bool praising = false;
    // Power-ups that have gone off since the last time the board rested.
    int blastsThisMove = 0;
};

}  // namespace brisklane
