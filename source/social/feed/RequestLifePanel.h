/*
 * Declares the feed row for a request for lives, which is drawn and redrawn through UpdatePanel
 * alone.
 */
#pragma once

#include "social/feed/FeedRow.h"

namespace engine {
class Animator;
class Label;
class Slider;
}  // namespace engine

namespace brisklane {

class PlayerName;

// A member asks for lives. Who sends one gets some coins.
class RequestLifePanel : public FeedRow {
public:
    // The first fill and later reloads share one path, so the panel argument isn't needed.
    void FillDetail(const ChatMessageInfo& entry, ClanChatPanel&) override { UpdatePanel(entry); }
    void UpdatePanel(const ChatMessageInfo& entry) override;
    void HelpBtnDelegate();

    Ref<PlayerName> playerName;
    Ref<Slider> livesReceivedBar;
    Ref<Label> lifeReceivedCount;
    Ref<SceneObject> helpBtn, helpDisabledBtn;
    Ref<Label> helpRewardTxt;
    Ref<SceneObject> coinObject;

    void Enabled() override;

private:
    void ShowOutcome(bool sent);
    void Thank(int coins);

    // The MessageID of the entry drawn last, which a tap on the help button acts on.
    std::string requestId;
};
BOOST_DESCRIBE_STRUCT(RequestLifePanel, (FeedRow),
                      (playerName, livesReceivedBar, lifeReceivedCount, helpBtn, helpDisabledBtn, helpRewardTxt,
                       coinObject, HelpBtnDelegate))

}  // namespace brisklane
