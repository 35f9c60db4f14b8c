#pragma once

#include <map>
#include <string>

#include "engine/core/Task.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneObject.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

using namespace engine;

class TeamChatOptions;
class CountDownTimer;
class FeedRow;

// The feed of the player's team, with the newest entries last: requests for lives, requests to join, and gifts.
class ClanChatPanel : public Component {
public:
    void UpdatePanel();
    void UpdateChatList();
    // Loads the team again after a refusal or a new member, and updates the feed if it is still open.
    static Task<> ReloadTeam(WeakRef<ClanChatPanel> feed);
    void DeleteChatItem(const std::string& id);
    // Clears the feed at the next update.
    void DeleteList() { clearAllItems = true; }

    void AskLivesBtnDelegate();
    void InviteFriend();

    WeakRef<Image> clanBadge;
    WeakRef<Label> clanNameTxt, onlineMemberCountTxt;
    WeakRef<ScrollView> chatScrollRect;
    WeakRef<SceneObject> chatListContents;
    WeakRef<TeamChatOptions> options;
    WeakRef<SceneObject> askLivesBtn, askLivesDisabledBtn;
    WeakRef<CountDownTimer> askLivesTimer;
    WeakRef<SceneObject> emptyFeed, inviteBtn;

    Template selfChatMsgPanelPrefab, otherChatMsgPanelPrefab, requestLifePanelPrefab, joinRequestPanelPrefab,
        joinLeaveClanPanelPrefab, announcementPanelPrefab, battlePassActivePanelPrefab, battlePassRewardPanelPrefab;

    void Enabled() override;

private:
    struct Row {
        WeakRef<FeedRow> panel;
        eClanMessageType type;
    };

    void ClearListItems();
    void ShowTeam(const ClanInfo& team);
    void ShowAskLives(UtcTime nextTime);
    void AskLifeWaitTimeUp();
    static Task<> LoadEntries(WeakRef<ClanChatPanel> feed);
    void GiveJoinBonus();
    const Template* TemplateFor(const ChatMessageInfo& entry) const;
    bool ShowEntry(const ChatMessageInfo& entry);
    Routine ScrollAfterLayout();

    std::string shownTeam;
    bool clearAllItems = false;
    std::map<std::string, Row> rows;  // by entry id
};
BOOST_DESCRIBE_STRUCT(ClanChatPanel, (Component),
                      (clanBadge, clanNameTxt, onlineMemberCountTxt, chatScrollRect, chatListContents, options,
                       askLivesBtn, askLivesDisabledBtn, askLivesTimer, emptyFeed, inviteBtn, selfChatMsgPanelPrefab,
                       otherChatMsgPanelPrefab, requestLifePanelPrefab, joinRequestPanelPrefab,
                       joinLeaveClanPanelPrefab, announcementPanelPrefab, battlePassActivePanelPrefab,
                       battlePassRewardPanelPrefab, AskLivesBtnDelegate, InviteFriend))

}  // namespace brisklane
