/*
 * Slides the sticker menu open and shut and fits the feed above the menu or the keyboard.
 * SetHeight changes the panel's height and has PlaceFeed move the feed's lower edge to match.
 * stickersVisible keeps the state from before a slide and flips only when it ends, while moving
 * blocks another toggle in between. Start must run first, because it records the closed height
 * that the menu's sizes build on.
 */
#include "social/feed/TeamChatOptions.h"

#include <algorithm>

#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "game/dialogs/TextFeedbackManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(TeamChatOptions);

constexpr float menuHeight = 300;
constexpr float menuSpeed = 6000;  // units per second

void TeamChatOptions::Start() {
    closedHeight = chatOptionsPanel->GetRect().size.y;
    SetStickersVisible(false);
    chatInputField->Object().SetActive(false);
}

void TeamChatOptions::Disabled() {
    if (stickersVisible || moving) HideStickersPanelImmidately();
}

// --- writing

void TeamChatOptions::ChatBtnDelegate() {
    if (stickersVisible || moving) HideStickersPanelImmidately();
    TextFeedbackManager::ShowToast("strChatComingSoon");
    chatInputField->Object().SetActive(true);
    chatInputField->Focus();
}

void TeamChatOptions::EndChat(std::string) {
    chatInputField->SetText("");
    chatInputField->Object().SetActive(false);
}

// --- stickers

void TeamChatOptions::SelectStickerDelegate() {
    ToggleStickersMenu();
    TextFeedbackManager::ShowToast("strChatComingSoon");
}

void TeamChatOptions::ToggleStickersMenu() {
    if (moving) return;
    moving = true;
    const float from = chatOptionsPanel->GetRect().size.y, to = closedHeight + (stickersVisible ? 0 : menuHeight);
    // 300 units at 6000 per second take 0.05 s. With a closed height of 120, opening goes to 420
    // and closing back to 120.
    Tween::Value(*this, from, to, menuHeight / menuSpeed, [this](float height) { SetHeight(height); }, {.end = [this] {
        moving = false;
        SetStickersVisible(!stickersVisible);
    }});
}

void TeamChatOptions::HideStickersPanelImmidately() {
    // Stops the slide first, or it would go on changing the height set below.
    Tween::StopAll(*this);
    moving = false;
    SetHeight(closedHeight);
    SetStickersVisible(false);
}

void TeamChatOptions::SetStickersVisible(bool visible) {
    stickersVisible = visible;
    stickerPanelVisibleIndicator->SetActive(visible);
    stickerPanelInvisibleIndicator->SetActive(!visible);
}

void TeamChatOptions::SetHeight(float height) {
    AnchoredRect place = chatOptionsPanel->GetRect();
    place.size.y = height;
    chatOptionsPanel->SetRect(place);
    PlaceFeed(height);
}

// --- the size of the feed

void TeamChatOptions::Update() {
    const float covered = CoveredByKeyboard();
    if (covered > 0 && chatInputField->Object().IsActive()) {
        // Remembers that the feed was raised, so that the branch below restores it once when the
        // keyboard is gone.
        keyboardVisible = true;
        PlaceFeed(std::max(covered, chatOptionsPanel->GetRect().size.y));
    } else if (covered <= 0 && keyboardVisible) {
        keyboardVisible = false;
        PlaceFeed(chatOptionsPanel->GetRect().size.y);
    }
}

float TeamChatOptions::CoveredByKeyboard() const {
    const float keyboard = Input::KeyboardHeight();
    if (keyboard <= 0) return 0;
    const Vec2 top = Object().ToLocal(Camera::Main()->ScreenToWorld({0, keyboard}));
    // With the keyboard's top at -200 and the lower edge at -600, 400 units are covered. The
    // result is negative if the keyboard ends below the panel.
    return top.y - Object().LocalRect().position.y;
}

void TeamChatOptions::PlaceFeed(float bottom) {
    AnchoredRect place = chatRectTrans->GetRect();
    // The top edge stays put and only the lower one moves. With at.y 500, height 800 and pivot
    // 0.5, the top is 900; a bottom of 300 then gives height 600 and at.y 600.
    const float top = place.at.y + place.size.y * (1 - place.pivot.y);
    place.size.y = top - bottom;
    place.at.y = bottom + place.size.y * place.pivot.y;
    chatRectTrans->SetRect(place);
    chatScrollRect->SetVerticalPosition(0);
}

}  // namespace brisklane
