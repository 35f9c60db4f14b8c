// The rows that only tell something.
#pragma once

#include "social/feed/FeedRow.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace brisklane {

class CountUpTimer;

// A text, or a sticker: that is a text which begins with "#" and names a picture.
class ChatMessagePanel : public FeedRow {
public:
    void FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) override;
    void UpdatePanel(const ChatMessageInfo& entry) override;

    Ref<SceneObject> topPanel;
    Ref<Label> playerNameTxt, messageTxt;
    Ref<Image> stickerImg;
    Ref<CountUpTimer> timer;

private:
    Routine FitHeight();
};
BOOST_DESCRIBE_STRUCT(ChatMessagePanel, (FeedRow), (topPanel, playerNameTxt, messageTxt, stickerImg, timer))

class JoinLeaveClanPanel : public FeedRow {
public:
    void FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) override;
    Ref<Label> messageTxt;
};
BOOST_DESCRIBE_STRUCT(JoinLeaveClanPanel, (FeedRow), (messageTxt))

// The team has a new leader.
class ClanAnnouncementPanel : public FeedRow {
public:
    void FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) override;
    Ref<Label> messageTxt;
};
BOOST_DESCRIBE_STRUCT(ClanAnnouncementPanel, (FeedRow), (messageTxt))

}  // namespace brisklane
