#pragma once

#include "engine/draw/Label.h"
#include "privacy_growth/campaigns/Impression.h"
#include "privacy_growth/campaigns/VideoXpRenderer.h"

namespace brisklane {

enum class PresentationType {
    CrossPromo,
    RewardedAdBackfill,    // stands in for an advert that pays when it was watched
    InterstitialBackfill,  // and for one between two screens
};

// Shows a campaign: its picture or film, its texts and the way to the store. Whatever hides it ends the showing.
class CrossPromoPresenter : public Component {
public:
    // Backfills tell the advert's placement, too.
    void Present(const Campaign& campaign, PresentationType type, const std::string& placementOverride);

    bool IsCurrentRenderPlaying() const { return renderer && renderer->IsPlaying(); }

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

    Ref<Label> titleText, descriptionText, bottomText, actionButtonText, errorText;
    Ref<SceneObject> panelTimeRemaining, panelWarningPopup;
    Ref<Label> durationText;
    Ref<ImageXpRenderer> imageRenderer;
    Ref<VideoXpRenderer> videoRenderer;

    void Wake() override;
    void Update() override;
    void Disabled() override;

private:
    void Follow(XpRenderer& followed);
    void ShowTexts();
    void EnableAdUI(bool enable);
    void SetWarningPopupActive(bool active);
    void ShowRemainingSeconds(int seconds);
    void NoteWatchedTime();

    Ref<XpRenderer> renderer;  // none while nothing is shown
    CrossPromoData data;
    std::string storeLink;  // made once for each showing
    PresentationType type = PresentationType::CrossPromo;
    int remainingSeconds = 0;  // until the reward is earned
};
BOOST_DESCRIBE_STRUCT(CrossPromoPresenter, (Component),
                      (titleText, descriptionText, bottomText, actionButtonText, errorText, panelTimeRemaining,
                       panelWarningPopup, durationText, imageRenderer, videoRenderer, OnActionButtonClicked,
                       OnCloseButtonClicked, OnResumeVideoButtonClicked, OnCloseVideoButtonClicked))

}  // namespace brisklane
