#pragma once

#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// The input line below a team's feed, with a menu of stickers that slides up. Resizes the feed to make room for the
// menu or the on-screen keyboard. Teams can't chat yet, so everything that the player writes is discarded.
class TeamChatOptions : public Component {
public:
    void ChatBtnDelegate();
    void StickersBtnDelegate() { ToggleStickersMenu(); }
    void ToggleStickersMenu();
    void SelectStickerDelegate();
    void HideStickersPanelImmidately();
    bool AreStickersVisible() const { return stickersVisible; }
    void EndChat(std::string text);

    WeakRef<SceneObject> chatOptionsPanel;
    WeakRef<SceneObject> chatRectTrans;  // the feed
    WeakRef<ScrollView> chatScrollRect;
    WeakRef<SceneObject> stickerPanelVisibleIndicator, stickerPanelInvisibleIndicator;
    WeakRef<InputField> chatInputField;

    void Start() override;
    void Update() override;
    void Disabled() override;

private:
    void SetStickersVisible(bool visible);
    void SetHeight(float height);
    float CoveredByKeyboard() const;
    // `bottom` is the distance from the panel's lower edge to that of the feed.
    void PlaceFeed(float bottom);

    float closedHeight = 0;
    bool stickersVisible = false;
    bool moving = false;
    bool keyboardVisible = false;
};
BOOST_DESCRIBE_STRUCT(TeamChatOptions, (Component),
                      (chatOptionsPanel, chatRectTrans, chatScrollRect, stickerPanelVisibleIndicator,
                       stickerPanelInvisibleIndicator, chatInputField, ChatBtnDelegate, StickersBtnDelegate,
                       SelectStickerDelegate, EndChat))

}  // namespace brisklane
