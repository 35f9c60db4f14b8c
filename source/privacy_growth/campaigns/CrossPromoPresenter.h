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
    RewardedAdBackfill,    // stands in for an advert that pays when it was watched
    InterstitialBackfill,  // and for one between two screens
};

// Shows a campaign: its picture or film, its texts and the way to the store. Whatever hides it ends the showing.
class CrossPromoPresenter : public Component {
public:
    // Takes the place of what it shows. Without a manager nothing is reported.
    void Present(const Media& media, CrossPromoData shown, CrossPromoManager* reportsTo, PresentationType type);

    bool IsCurrentRenderPlaying() const { return renderer && renderer->IsPlaying(); }

    void TryPlayRenderer();
    void TryPauseRenderer();
    void MuteRenderer(bool muted);

    Event<bool> OnXPromoLoaded;  // whether it is a film
    Event<bool> OnXPromoPlaying;
    Event<> OnXPromoClosed;
    Event<const std::string&> OnRendererError;
    Event<> OnReachedPlayEnd;

    void OnActionButtonClicked();
    // Asks first when the player would lose a reward.
    void OnCloseButtonClicked();
    void OnResumeVideoButtonClicked() { SetWarningPopupActive(false); }
    void OnCloseVideoButtonClicked() { Object().SetActive(false); }
    // Closes as the button does; at the question it goes on with the film.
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
    void Follow(XpRenderer& followed);
    void ShowTexts();
    void ShowRewards();
    void EnableAdUI(bool enable);
    void SetWarningPopupActive(bool active);
    void ShowRemainingSeconds(int seconds);
    void NoteWatchedTime();

    std::optional<AwayFromHub> cover;
    WeakRef<XpRenderer> renderer;          // none while nothing is shown
    CrossPromoManager* manager = nullptr;  // lives as long as the process
    CrossPromoData data;
    std::string storeLink;  // made once for each showing
    PresentationType type = PresentationType::CrossPromo;
    int remainingSeconds = 0;  // until the reward is earned
};
BOOST_DESCRIBE_STRUCT(CrossPromoPresenter, (Component),
                      (titleText, descriptionText, bottomText, actionButtonText, errorText, rewards, reward,
                       panelTimeRemaining, panelWarningPopup, durationText, imageRenderer, videoRenderer,
                       OnActionButtonClicked, OnCloseButtonClicked, OnResumeVideoButtonClicked,
                       OnCloseVideoButtonClicked, OnBack))

}  // namespace brisklane
