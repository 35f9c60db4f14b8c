#pragma once

#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// The line below a team's feed: to write, and to choose a sticker from a menu that rises from it. The feed makes room
// for the menu and for a keyboard on the screen. Teams can't chat yet: what the player writes goes nowhere.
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
    WeakRef<SceneObject> chatRectTrans;  // the feed above it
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
    // `bottom`: how far the feed's lower edge stands above that of the panel.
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
