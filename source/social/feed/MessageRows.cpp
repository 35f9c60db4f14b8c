/*
 * Draws the feed rows that need no answer: text messages and stickers, joins and departures, and a
 * change of leader. Each FillDetail turns an entry into label text or a picture and ignores the
 * panel it is given. A message row also shows its age, which UpdatePanel sets again when the entry
 * is reloaded, and it sizes itself a little later in FitHeight, when its text can be measured.
 */
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/texts/LanguageManager.h"
#include "game/timers/CountUpTimer.h"
#include "social/feed/FeedRow.h"

namespace brisklane {

// A text message or a sticker. Messages that start with "#" name the image of a sticker.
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

// Announces the team's new leader.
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

// Returns an empty sprite if there is no such sticker. Rejects paths, because other players write the message.
Sprite FindSticker(const std::string& message) {
    if (!message.starts_with('#') || message.find('/') != message.npos) return {};
    return Sprite::Find("Images/Stickers/" + message);
}

}  // namespace

void ChatMessagePanel::FillDetail(const ChatMessageInfo& entry, ClanChatPanel&) {
    playerNameTxt->text = entry.SenderName;
    // A message that starts with '#' but matches no image, or that contains a '/', comes back
    // empty here and is shown as plain text.
    const Sprite sticker = FindSticker(entry.Message);
    stickerImg->Object().SetActive(static_cast<bool>(sticker));
    if (sticker)
        stickerImg->sprite = sticker;
    else
        messageTxt->text = entry.Message;
    UpdatePanel(entry);
    if (!messageTxt->text.empty()) StartRoutine(FitHeight());
}

// Only the age is refreshed. It is worked out from the send time on each call, so repeated calls
// don't drift.
void ChatMessagePanel::UpdatePanel(const ChatMessageInfo& entry) {
    const auto age = std::chrono::duration_cast<std::chrono::seconds>(Clock::UtcNow() - entry.SendTime);
    timer->SetTime(age.count(), LanguageManager::Instance().GetTextFromID("strChatMessageTimer"));
}

// Waits for the end of the frame, so that the label has laid out its new text before its lines are
// counted. One line gives a height of 30 * 1 + 130 = 160, three give 220. A count below 1 leaves
// the height alone.
Routine ChatMessagePanel::FitHeight() {
    co_await EndOfFrame();
    const int lines = messageTxt->LineCount();
    if (lines < 1) co_return;
    AnchoredRect place = topPanel->GetRect();
    place.size.y = lineHeight * static_cast<float>(lines) + heightAroundLines;
    topPanel->SetRect(place);
}

void JoinLeaveClanPanel::FillDetail(const ChatMessageInfo& entry, ClanChatPanel&) {
    // Every other type that reaches this row is worded as leaving.
    const bool joined = entry.MessageType == eClanMessageType::JoinedClan;
    messageTxt->text = LanguageManager::Instance().GetFormattedText(
        joined ? "strJoinedClanMessage" : "strLeftClanMessage", entry.SenderName);
}

// The name follows the last '#', so "x#Leader" gives "Leader". If there is none, rfind returns
// npos, and adding 1 wraps to 0.
void ClanAnnouncementPanel::FillDetail(const ChatMessageInfo& entry, ClanChatPanel&) {
    // Without a '#', the whole message is the name.
    const std::string leader = entry.Message.substr(entry.Message.rfind('#') + 1);
    messageTxt->text = LanguageManager::Instance().GetFormattedText("strLeaderChangeMsg", leader);
}

}  // namespace brisklane
