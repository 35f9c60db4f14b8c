/*
 * Defines the panels that show a leaderboard, and the rows in them. Wake makes a panel listen to
 * its table, Enabled draws it when it appears, and a Changed event redraws it only while it is
 * active, so a hidden panel catches up on its next Enabled. LeaderboardPanel::Show does the shared
 * drawing; subclasses choose the table and the row type. The panels here start no requests, but
 * read what LeaderboardManager holds.
 */
#pragma once

#include <string>

#include "engine/core/Task.h"
#include "engine/draw/Image.h"
#include "engine/ui/RecyclingList.h"
#include "game/texts/TextBrisklane.h"
#include "social/PlayerName.h"
#include "social/RankBadge.h"
#include "social/boards/LeaderboardManager.h"

namespace brisklane {

// The player's own progress, shown below the invitation to connect with the social network.
class GARankPanel : public Component {
public:
    WeakRef<Label> playerNameText, levelText, starsText;

    void Enabled() override { UpdateUI(); }
    void UpdateUI();
};
BOOST_DESCRIBE_STRUCT(GARankPanel, (Component), (playerNameText, levelText, starsText))

// Shows a player's profile picture on the image of its object, or a silhouette until the picture has been loaded.
class FriendPicture : public Component {
public:
    void Show(const std::string& facebookId);

private:
    static Task<> Load(WeakRef<FriendPicture> picture, std::string facebookId);
    // The id asked for last, not necessarily the one whose picture is on the image; empty before
    // the first call.
    std::string shown;
};
BOOST_DESCRIBE_STRUCT(FriendPicture, (Component), ())

class LBRankPanel : public Component {
public:
    void UpdateWithData(const LeaderboardUserData& data);
    void ViewClanDelegate();

    WeakRef<SceneObject> highlighted;
    WeakRef<RankBadge> place;
    WeakRef<PlayerName> userName;
    WeakRef<Label> clanName;
    WeakRef<SceneObject> leaguePanel;
    WeakRef<Label> leagueTrophies, levelNumber, stars;
    WeakRef<FriendPicture> fbImage;  // only on the board of friends

private:
    // Empty until the first UpdateWithData; ViewClanDelegate reads the team from here.
    LeaderboardUserData shown;
};
BOOST_DESCRIBE_STRUCT(LBRankPanel, (Component),
                      (highlighted, place, userName, clanName, leaguePanel, leagueTrophies, levelNumber, stars, fbImage,
                       ViewClanDelegate))

class ClanLBRankPanel : public Component {
public:
    void UpdateWithData(const ClanLeaderboardItemInfo& data);
    void ViewClanDelegate();

    WeakRef<SceneObject> highlighted;
    WeakRef<RankBadge> place;
    WeakRef<Image> badgeImg;
    WeakRef<Label> clanNameTxt, scoreTxt;

private:
    ClanLeaderboardItemInfo shown;
};
BOOST_DESCRIBE_STRUCT(ClanLBRankPanel, (Component),
                      (highlighted, place, badgeImg, clanNameTxt, scoreTxt, ViewClanDelegate))

// A leaderboard on the screen: its rows, or a message if there are none. Updates itself while it is visible.
class LeaderboardPanel : public Component {
public:
    WeakRef<TextBrisklane> msgObj;
    WeakRef<RecyclingList> rankObj;
    // Must carry the row component that UpdateLB names in Show, such as LBRankPanel, because the
    // list callback looks it up with Need.
    Template rankpanelPrefab;

    virtual void UpdateLB() = 0;
    void Enabled() override { UpdateLB(); }

protected:
    template <class Row>
    void ListenTo(LeaderboardTable<Row>& board) {
        // The panel is handed over as a weak reference too, since the plain `this` in the handler
        // does not keep it alive.
        board.Changed.Add(WeakRef<WeakRefTarget>(this), [this] {
            if (IsActive()) UpdateLB();
        });
    }
    template <class RowPanel, class Row>
    bool Show(const LeaderboardTable<Row>& board) {
        const bool hasRows = board.HasRows();
        rankObj->Object().SetActive(hasRows);
        msgObj->Object().SetActive(!hasRows);
        if (!hasRows) {
            // After an invalidation, rows still held are hidden behind strLoading, unless the last
            // request had failed. A table that is done but empty gets strNoLBMsg.
            msgObj->SetStringId(board.IsDone() ? "strNoLBMsg" : "strLoading");
            return false;
        }
        const int count = static_cast<int>(board.Rows.size());
        // The exchange returns the old value, so Begin runs on the first call with rows and
        // SetCount on later ones. The callback keeps a reference to the first `board`, so a panel
        // must pass the same, long-lived table each time.
        if (std::exchange(hasList, true))
            rankObj->SetCount(count);
        else
            rankObj->Begin(rankpanelPrefab, count, [&board](SceneObject& row, int index) {
                row.Need<RowPanel>().UpdateWithData(board.Rows[static_cast<std::size_t>(index)]);
            });
        return true;
    }

private:
    bool hasList = false;
};
BOOST_DESCRIBE_STRUCT(LeaderboardPanel, (Component), (msgObj, rankObj, rankpanelPrefab))

// Also shows the player's own place below the rows, because it may be far down the board.
class PlayersPanel : public LeaderboardPanel {
public:
    WeakRef<LBRankPanel> selfRankObj;

    void Wake() override { ListenTo(Players()); }
    void UpdateLB() override;

private:
    // Must return the same table on each call, since Wake listens to it and the list stays bound
    // to it.
    virtual PlayerLeaderboard& Players() const = 0;
};
BOOST_DESCRIBE_STRUCT(PlayersPanel, (LeaderboardPanel), (selfRankObj))

class LBWorldPanel : public PlayersPanel {
    PlayerLeaderboard& Players() const override { return LeaderboardManager::Instance().World; }
};
BOOST_DESCRIBE_STRUCT(LBWorldPanel, (PlayersPanel), ())

class LBCountryPanel : public PlayersPanel {
    PlayerLeaderboard& Players() const override { return LeaderboardManager::Instance().Country; }
};
BOOST_DESCRIBE_STRUCT(LBCountryPanel, (PlayersPanel), ())

class ClanLBPanel : public LeaderboardPanel {
public:
    void Wake() override { ListenTo(LeaderboardManager::Instance().Teams); }
    void UpdateLB() override;
};
BOOST_DESCRIBE_STRUCT(ClanLBPanel, (LeaderboardPanel), ())

}  // namespace brisklane
