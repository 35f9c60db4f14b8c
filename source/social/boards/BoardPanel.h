/*
 * Shows leaderboards as recycled lists that follow their data. Each panel subscribes to its board
 * in `Wake` through `Follow`, and `UpdateLB` then draws the board's present state through `Show`,
 * both when the panel is enabled and when the board changes. The boards belong to
 * `LeaderboardManager`; the panels only hold references to them.
 */
#pragma once

#include <boost/describe/class.hpp>

#include "engine/ui/RecyclingList.h"
#include "game/texts/TextBrisklane.h"
#include "social/boards/LBRankPanel.h"
#include "social/boards/LeaderboardManager.h"

namespace brisklane {

// A board on the screen: its rows, or a word on why there are none. It follows the answers while it is shown.
class BoardPanel : public Component {
public:
    Ref<TextBrisklane> msgObj;
    Ref<RecyclingList> rankObj;
    Template rankpanelPrefab;

    virtual void UpdateLB() = 0;
    void Enabled() override { UpdateLB(); }

protected:
    template <class Row>
    void Follow(Board<Row>& board) {
        board.Changed.Add(Ref<Referable>(this), [this] {
            // A hidden panel can skip the change, because `Enabled` draws the latest state when it
            // is shown again.
            if (IsActive()) UpdateLB();
        });
    }
    // Answers whether there are rows.
    template <class RowPanel, class Row>
    bool Show(const Board<Row>& board) {
        // A board that isn't there yet shows "strLoading", and one that has arrived without rows
        // shows "strNoLBMsg".
        const bool hasRows = board.IsThere() && !board.Rows.empty();
        rankObj->Object().SetActive(hasRows);
        msgObj->Object().SetActive(!hasRows);
        if (!hasRows) {
            msgObj->SetStringId(board.IsThere() ? "strNoLBMsg" : "strLoading");
            return false;
        }
        const int count = static_cast<int>(board.Rows.size());
        // The list is set up once, when there are rows for the first time. If 20 rows come first
        // and 18 later, the first call runs `Begin` with 20 and the second only `SetCount` with
        // 18.
        if (std::exchange(hasList, true))
            rankObj->SetCount(count);
        else
            rankObj->Begin(rankpanelPrefab, count, [&board](SceneObject& row, int index) {
                row.Get<RowPanel>()->UpdateWithData(board.Rows[static_cast<std::size_t>(index)]);
            });
        return true;
    }

private:
    bool hasList = false;
};
BOOST_DESCRIBE_STRUCT(BoardPanel, (Component), (msgObj, rankObj, rankpanelPrefab))

// Below the rows the player's own place, which may be far down.
class PlayersPanel : public BoardPanel {
public:
    Ref<LBRankPanel> selfRankObj;

    void Wake() override { Follow(Players()); }
    void UpdateLB() override;

private:
    // Must return the same board each time, because `Wake` subscribes to it and `UpdateLB` draws
    // it.
    virtual PlayerBoard& Players() const = 0;
};
BOOST_DESCRIBE_STRUCT(PlayersPanel, (BoardPanel), (selfRankObj))

class LBWorldPanel : public PlayersPanel {
    PlayerBoard& Players() const override { return LeaderboardManager::Instance().World; }
};
BOOST_DESCRIBE_STRUCT(LBWorldPanel, (PlayersPanel), ())

class LBCountryPanel : public PlayersPanel {
    PlayerBoard& Players() const override { return LeaderboardManager::Instance().Country; }
};
BOOST_DESCRIBE_STRUCT(LBCountryPanel, (PlayersPanel), ())

class ClanLBPanel : public BoardPanel {
public:
    void Wake() override { Follow(LeaderboardManager::Instance().Teams); }
    void UpdateLB() override;
};
BOOST_DESCRIBE_STRUCT(ClanLBPanel, (BoardPanel), ())

}  // namespace brisklane
