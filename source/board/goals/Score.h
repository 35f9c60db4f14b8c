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
    // Points since the board last settled.
    int singleMoveScore = 0;

    // Adds points to the score, and shows them at `place` in the colour of a piece. -1 means no colour.
    void PopupScore(int value, Vec2 place, int color = -1);
    // Like `PopupScore`, but for points from an earlier move. They don't count for praise.
    void AddLatePoints(int value, Vec2 place, int color = -1);
    void PopupQuestCount(int value, Vec2 place);
    // Shows a word of praise if the move deserves it. Call this when the board has settled. `combo` is the number of
    // successful searches for matches.
    void PraiseMove(int combo);
    void CountPowerupBlast() { ++blastsThisMove; }
    bool IsGratzWordActive() const { return praising; }
    // Hides all words of praise. Called when the player touches the board.
    void EndPraise();

    // Call this when the level is won. Returns the final score, which includes `rest`. From then on, only
    // `AddBonusPoints` adds points, up to this final score.
    int Close(int rest);
    void AddBonusPoints(int value, Vec2 place);
    void ShowTotal();
    int StarsFor(int reached) const;
    // The player's best results in the current level.
    int GetCurrLevelScore() const;
    int GetCurrLevelStars() const;
    void SaveBestResult(const WonLevel& won) const;

    // Counts a piece that was destroyed before the level was won.
    void OnItemDestroyed(int color, ItemsTypes type, const Square* square);
    void OnPowerupFormed(ItemsTypes type, Vec2 place);
    void OnPowerupComboDetonated();
    int nPowerupsDetonated = 0;
    int nPowerupCombosDetonated = 0;
    std::map<std::string, int> powerupsDetonatedList;

    void Reset();

private:
    void Add(int value, Vec2 place, int color);
    void CheckStars();
    // Shows a word of praise, after those that are already waiting. Does nothing if the level has ended.
    void QueueGratzWord(eGratzWord gratzWord);
    void PopupGratzWord(eGratzWord gratzWord);
    Routine CheckGratzWordQueue(double delay);

    LevelManager& level;
    std::optional<int> total;  // the final score, set when the level is won
    std::deque<eGratzWord> gratzWordsQueue;
    bool praising = false;
    int blastsThisMove = 0;
};

}  // namespace brisklane
