/*
 * Shows one campaign at a time and reports what happens to it. Present stores the data, picks the
 * image or video renderer, starts it and reports the impression. Disabled resets the renderer and
 * reports the close with the watched time. In between, Update runs the countdown that decides
 * whether closing the popup earns the reward. Much hangs on `renderer`: while it is empty,
 * renderer events are ignored and Disabled has nothing to report.
 */
#include "privacy_growth/campaigns/CrossPromoPresenter.h"

#include "engine/data/HostOverride.h"
#include "engine/scene/Describe.h"
#include "engine/ui/TouchDelay.h"
#include "game/rewards/RewardRow.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "privacy_growth/campaigns/CrossPromoManager.h"
#include "sdk/Browser.h"

namespace brisklane {

DESCRIBE_COMPONENT(CrossPromoPresenter);

// Must be above zero, so that the close button still asks for confirmation while the length of the
// video is unknown.
constexpr int secondsWhileLoading = 99;

void CrossPromoPresenter::Wake() {
    ListenTo(*imageRenderer);
    ListenTo(*videoRenderer);
}

// Ignores all renderers except the current one. While a renderer is being reset, it isn't the current one.
void CrossPromoPresenter::ListenTo(XpRenderer& followed) {
    // Both renderers stay connected after Wake, so each listener checks this first. Present and
    // Disabled empty `renderer` before they call Reset, which drops the events that the reset
    // raises.
    const auto isCurrent = [this, followed = WeakRef(&followed)] { return renderer && renderer == followed; };
    followed.OnLoaded.Add(this, [this, isCurrent] {
        if (!isCurrent()) return;
        if (panelTimeRemaining->IsActiveSelf()) ShowRemainingSeconds(renderer->VideoLength());
        OnXPromoLoaded(renderer->SupportsPlaying());
    });
    followed.OnPlaying.Add(this, [this, isCurrent](bool isPlaying) {
        if (!isCurrent()) return;
        if (manager) manager->OnXPRendererPlaying(isPlaying);
        OnXPromoPlaying(isPlaying);
    });
    followed.OnError.Add(this, [this, isCurrent](const std::string& error) {
        if (!isCurrent()) return;
        errorText->text = error;
        OnRendererError(error);
    });
    followed.OnReachedPlayEnd.Add(this, [this, isCurrent] {
        if (!isCurrent()) return;
        if (panelTimeRemaining->IsActiveSelf()) EnableAdUI(false);  // the video may start again
        OnReachedPlayEnd();
    });
}

void CrossPromoPresenter::Present(const Media& media, CrossPromoData shown, CrossPromoManager* reportsTo,
                                  PresentationType presentationType) {
    TouchDelay::Begin(Object());
    data = std::move(shown);
    manager = reportsTo;
    type = presentationType;
    storeLink.clear();
    if (const auto last = std::exchange(renderer, {})) last->Reset();

    renderer = videoRenderer;
    if (!media.isVideo) renderer = imageRenderer;
    ShowTexts();
    ShowRewards();
    // Must come before Initialize, because the OnLoaded listener fills in the seconds only if the
    // time panel is already active. A campaign that can't play gets no countdown, so its reward is
    // due at once.
    EnableAdUI(type == PresentationType::RewardedAdBackfill && renderer->SupportsPlaying());
    MuteRenderer(SoundBase::Volume() <= 0);
    renderer->Initialize(media);
    if (manager) manager->OnCrossPromoImpression(data.ImpressionData, data.ViewAttributionURL);
}

void CrossPromoPresenter::ShowTexts() {
    titleText->text = data.Texts.TitleText;
    descriptionText->text = data.Texts.DescriptionText;
    bottomText->text = data.Texts.BottomText;
    const std::string& button = data.Texts.ActionButtonText;
    actionButtonText->text = button.empty() ? LanguageManager::Instance().GetTextFromID("strTakeALook") : button;
    errorText->text.clear();
}

// Rebuilds the rows from nothing, as the popup is reused for other campaigns. The loop needs
// Destroy to take the child out of the count at once.
void CrossPromoPresenter::ShowRewards() {
    GenericRewardData promised;
    for (const auto& [id, count] : data.Rewards) AddNamed(promised, id, count);
    while (rewards->ChildCount() > 0) rewards->Child(0).Destroy();
    for (const RewardItem& item : RewardItems(promised)) reward.Create(rewards.Get())->Need<RewardRow>().Show(item);
}

// --- the video

void CrossPromoPresenter::TryPlayRenderer() {
    if (renderer) renderer->Play();
}

void CrossPromoPresenter::TryPauseRenderer() {
    if (renderer) renderer->Pause();
}

void CrossPromoPresenter::MuteRenderer(bool muted) {
    if (renderer) renderer->SetRendererMuted(muted);
}

// --- the reward for watching an ad

void CrossPromoPresenter::EnableAdUI(bool enable) {
    panelTimeRemaining->SetActive(enable);
    // Hiding the warning also calls Play, so switching the ad UI on or off resumes a paused video.
    SetWarningPopupActive(false);
    remainingSeconds = enable ? secondsWhileLoading : 0;
    durationText->text.clear();
}

// Pausing also holds the countdown, because Update does nothing while the renderer isn't playing.
void CrossPromoPresenter::SetWarningPopupActive(bool active) {
    active ? TryPauseRenderer() : TryPlayRenderer();
    panelWarningPopup->SetActive(active);
}

void CrossPromoPresenter::Update() {
    if (!panelTimeRemaining->IsActiveSelf() || !IsCurrentRenderPlaying()) return;
    // With a length of 30 and 12 watched, 18 is shown. At 30 watched nothing is left, so
    // EnableAdUI(false) hides the panel and sets the remaining seconds to 0, and the next close
    // earns the reward.
    const int left = renderer->VideoLength() - renderer->WatchedTime();
    if (left == remainingSeconds) return;
    if (left > 0)
        ShowRemainingSeconds(left);
    else
        EnableAdUI(false);
}

void CrossPromoPresenter::ShowRemainingSeconds(int seconds) {
    remainingSeconds = seconds;
    durationText->text = std::to_string(seconds);
}

// --- closing

void CrossPromoPresenter::OnActionButtonClicked() {
    if (data.StoreURL.empty()) return;
    // Built at the first click and then kept, so that repeated clicks in one impression open the
    // same link.
    if (storeLink.empty())
        storeLink = manager ? manager->EmbedImpressionInUrl(data.StoreURL, data.ImpressionData) : data.StoreURL;
    // Comes before the report, so that the click carries the current times.
    NoteWatchedTime();
    if (manager) manager->OnCrossPromoClick(data.ImpressionData);
    LogInfo("OpenURl {}", storeLink);
    Browser::Instance().Open(HostOverride::ForBrowser(storeLink));
}

// For a rewarded ad, the first press before the end only opens the warning. Success is reported
// before the object is hidden, so listeners hear of the reward before the close.
void CrossPromoPresenter::OnCloseButtonClicked() {
    if (type == PresentationType::RewardedAdBackfill) {
        if (remainingSeconds > 0) return SetWarningPopupActive(true);
        if (manager) manager->OnCrossPromoSuccess();
    }
    Object().SetActive(false);
}

// Needs the renderer to be set, otherwise both times become 0. That is why Disabled calls it
// before emptying `renderer`.
void CrossPromoPresenter::NoteWatchedTime() {
    data.ImpressionData.VideoLength = renderer ? renderer->VideoLength() : 0;
    data.ImpressionData.WatchedTime = renderer ? renderer->WatchedTime() : 0;
}

void CrossPromoPresenter::Disabled() {
    cover.reset();
    // Nothing was presented since the last close, so there is no impression to end.
    if (!renderer) return;
    NoteWatchedTime();
    std::exchange(renderer, {})->Reset();
    if (manager) manager->OnCrossPromoClosed(data.ImpressionData);
    OnXPromoClosed();
}

}  // namespace brisklane
