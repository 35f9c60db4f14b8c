#pragma once

#include <optional>

#include "engine/draw/Label.h"
#include "engine/scene/SceneFile.h"
#include "game/popups/PopupManager.h"
#include "privacy_growth/campaigns/Impression.h"
#include "privacy_growth/campaigns/VideoXpRenderer.h"

namespace brisklane {

class CrossPromoManager;

enum class PresentationType {
    CrossPromo,
    RewardedAdBackfill,
    InterstitialBackfill,
};

// Shows a campaign: its image or video, its texts and a button to the store. Hiding the object ends the impression.
class CrossPromoPresenter : public Component {
public:
    // Replaces the campaign that is being shown. If `reportsTo` is `nullptr`, nothing is reported.
    void Present(const Media& media, CrossPromoData shown, CrossPromoManager* reportsTo, PresentationType type);

    bool IsCurrentRenderPlaying() const { return renderer && renderer->IsPlaying(); }

    void TryPlayRenderer();
    void TryPauseRenderer();
    void MuteRenderer(bool muted);

    Event<bool> OnXPromoLoaded;  // true for a video
    Event<bool> OnXPromoPlaying;
    Event<> OnXPromoClosed;
    Event<const std::string&> OnRendererError;
    Event<> OnReachedPlayEnd;

    void OnActionButtonClicked();
    // Asks for confirmation if the player would lose a reward.
    void OnCloseButtonClicked();
    void OnResumeVideoButtonClicked() { SetWarningPopupActive(false); }
    void OnCloseVideoButtonClicked() { Object().SetActive(false); }
    void OnBack() { panelWarningPopup->IsActiveSelf() ? OnResumeVideoButtonClicked() : OnCloseButtonClicked(); }

    WeakRef<Label> titleText, descriptionText, bottomText, actionButtonText, errorText;
    WeakRef<SceneObject> rewards;
    Template reward;
    WeakRef<SceneObject> panelTimeRemaining, panelWarningPopup;
    WeakRef<Label> durationText;
    WeakRef<ImageXpRenderer> imageRenderer;
    WeakRef<VideoXpRenderer> videoRenderer;

    void Wake() override;
    void Enabled() override { cover.emplace(); }
    void Update() override;
    void Disabled() override;

private:
    void ListenTo(XpRenderer& followed);
    void ShowTexts();
    void ShowRewards();
    void EnableAdUI(bool enable);
    void SetWarningPopupActive(bool active);
    void ShowRemainingSeconds(int seconds);
    void NoteWatchedTime();

    std::optional<AwayFromHub> cover;
    WeakRef<XpRenderer> renderer;
    CrossPromoManager* manager = nullptr;  // lives as long as the process
    CrossPromoData data;
    std::string storeLink;  // created once per impression
    PresentationType type = PresentationType::CrossPromo;
    int remainingSeconds = 0;  // until the reward is earned
};
BOOST_DESCRIBE_STRUCT(CrossPromoPresenter, (Component),
                      (titleText, descriptionText, bottomText, actionButtonText, errorText, rewards, reward,
                       panelTimeRemaining, panelWarningPopup, durationText, imageRenderer, videoRenderer,
                       OnActionButtonClicked, OnCloseButtonClicked, OnResumeVideoButtonClicked,
                       OnCloseVideoButtonClicked, OnBack))

}  // namespace brisklane
