#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/texts/LanguageManager.h"
#include "game/timers/CountUpTimer.h"
#include "social/feed/FeedRow.h"

// The rows that only tell something.

namespace brisklane {

// A text, or a sticker: that is a text which begins with "#" and names a picture.
class ChatMessagePanel : public FeedRow {
public:
    void FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) override;
    void UpdatePanel(const ChatMessageInfo& entry) override;

    WeakRef<SceneObject> topPanel;
    WeakRef<Label> playerNameTxt, messageTxt;
    WeakRef<Image> stickerImg;
    WeakRef<CountUpTimer> timer;

private:
    Routine FitHeight();
};
BOOST_DESCRIBE_STRUCT(ChatMessagePanel, (FeedRow), (topPanel, playerNameTxt, messageTxt, stickerImg, timer))

class JoinLeaveClanPanel : public FeedRow {
public:
    void FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) override;
    WeakRef<Label> messageTxt;
};
BOOST_DESCRIBE_STRUCT(JoinLeaveClanPanel, (FeedRow), (messageTxt))

// The team has a new leader.
class ClanAnnouncementPanel : public FeedRow {
public:
    void FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) override;
    WeakRef<Label> messageTxt;
};
BOOST_DESCRIBE_STRUCT(ClanAnnouncementPanel, (FeedRow), (messageTxt))

DESCRIBE_COMPONENT(ChatMessagePanel);
DESCRIBE_COMPONENT(JoinLeaveClanPanel);
DESCRIBE_COMPONENT(ClanAnnouncementPanel);

namespace {

constexpr float lineHeight = 30;
constexpr float heightAroundLines = 130;

// None for a name that no picture has: another player wrote it.
Sprite FindSticker(const std::string& message) {
    if (!message.starts_with('#') || message.find('/') != message.npos) return {};
    return Sprite::Find("Images/Stickers/" + message);
}

}  // namespace

void ChatMessagePanel::FillDetail(const ChatMessageInfo& entry, ClanChatPanel&) {
    playerNameTxt->text = entry.SenderName;
    const Sprite sticker = FindSticker(entry.Message);
    stickerImg->Object().SetActive(static_cast<bool>(sticker));
    if (sticker)
        stickerImg->sprite = sticker;
    else
        messageTxt->text = entry.Message;
    UpdatePanel(entry);
    if (!messageTxt->text.empty()) StartRoutine(FitHeight());
}

void ChatMessagePanel::UpdatePanel(const ChatMessageInfo& entry) {
    const auto age = std::chrono::duration_cast<std::chrono::seconds>(Clock::UtcNow() - entry.SendTime);
    timer->SetTime(age.count(), LanguageManager::Instance().GetTextFromID("strChatMessageTimer"));
}

Routine ChatMessagePanel::FitHeight() {
    co_await EndOfFrame();
    const int lines = messageTxt->LineCount();
    if (lines < 1) co_return;
    AnchoredRect place = topPanel->GetRect();
    place.size.y = lineHeight * static_cast<float>(lines) + heightAroundLines;
    topPanel->SetRect(place);
}

void JoinLeaveClanPanel::FillDetail(const ChatMessageInfo& entry, ClanChatPanel&) {
    const bool joined = entry.MessageType == eClanMessageType::JoinedClan;
    messageTxt->text = LanguageManager::Instance().GetFormattedText(
        joined ? "strJoinedClanMessage" : "strLeftClanMessage", entry.SenderName);
}

void ClanAnnouncementPanel::FillDetail(const ChatMessageInfo& entry, ClanChatPanel&) {
    const std::string leader = entry.Message.substr(entry.Message.rfind('#') + 1);  // all of it without one
    messageTxt->text = LanguageManager::Instance().GetFormattedText("strLeaderChangeMsg", leader);
}

}  // namespace brisklane
