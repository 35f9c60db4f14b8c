#include "privacy_growth/campaigns/CrossPromoPresenter.h"

#include "engine/scene/Describe.h"
#include "game/texts/LanguageManager.h"
#include "privacy_growth/campaigns/CrossPromoManager.h"
#include "sdk/Browser.h"

namespace brisklane {

DESCRIBE_COMPONENT(CrossPromoPresenter);

namespace {

constexpr int secondsWhileLoading = 99;

CrossPromoManager& Manager() { return CrossPromoManager::Instance(); }

}  // namespace

void CrossPromoPresenter::Wake() {
    Follow(*imageRenderer);
    Follow(*videoRenderer);
}

// One that is being reset is no longer the current one.
void CrossPromoPresenter::Follow(XpRenderer& followed) {
    const auto isCurrent = [this, followed = Ref(&followed)] { return renderer && renderer == followed; };
    followed.OnLoaded.Add(this, [this, isCurrent] {
        if (!isCurrent()) return;
        if (panelTimeRemaining->IsActiveSelf()) ShowRemainingSeconds(renderer->VideoLength());
        OnXPromoLoaded(renderer->SupportsPlaying());
    });
    followed.OnPlaying.Add(this, [this, isCurrent](bool isPlaying) {
        if (!isCurrent()) return;
        Manager().OnXPRendererPlaying(isPlaying);
        OnXPromoPlaying(isPlaying);
    });
    followed.OnError.Add(this, [this, isCurrent](const std::string& error) {
        if (!isCurrent()) return;
        errorText->text = error;
        OnRendererError(error);
    });
    followed.OnReachedPlayEnd.Add(this, [this, isCurrent] {
        if (isCurrent()) OnReachedPlayEnd();
    });
}

void CrossPromoPresenter::Present(const Campaign& campaign, PresentationType presentationType,
                                  const std::string& placementOverride) {
    const bool namesAdvert = presentationType != PresentationType::CrossPromo && !placementOverride.empty();
    data = GetCrossPromoData(campaign, namesAdvert ? campaign.Placement + "." + placementOverride : "");
    type = presentationType;
    storeLink.clear();
    if (const auto last = std::exchange(renderer, {})) last->Reset();

    renderer = videoRenderer;
    if (campaign.Creative->IsImage()) renderer = imageRenderer;
    ShowTexts();
    EnableAdUI(type == PresentationType::RewardedAdBackfill && renderer->SupportsPlaying());
    renderer->Initialize(Manager().GetCachedCreativeContentSource(campaign));
    Manager().OnCrossPromoImpression(data.ImpressionData);
}

void CrossPromoPresenter::ShowTexts() {
    titleText->text = data.Texts.TitleText;
    descriptionText->text = data.Texts.DescriptionText;
    bottomText->text = data.Texts.BottomText;
    const std::string& button = data.Texts.ActionButtonText;
    actionButtonText->text = button.empty() ? LanguageManager::Instance().GetTextFromID("strTakeALook") : button;
    errorText->text.clear();
}

// --- the reward

void CrossPromoPresenter::EnableAdUI(bool enable) {
    panelTimeRemaining->SetActive(enable);
    SetWarningPopupActive(false);
    remainingSeconds = enable ? secondsWhileLoading : 0;
    durationText->text.clear();
}

void CrossPromoPresenter::SetWarningPopupActive(bool active) {
    active ? renderer->Pause() : renderer->Play();
    panelWarningPopup->SetActive(active);
}

void CrossPromoPresenter::Update() {
    if (!renderer || !panelTimeRemaining->IsActiveSelf() || renderer->VideoLength() <= 0) return;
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

// --- the ways out

void CrossPromoPresenter::OnActionButtonClicked() {
    if (data.StoreURL.empty()) return;
    if (storeLink.empty()) storeLink = Manager().EmbedImpressionInUrl(data.StoreURL, data.ImpressionData);
    NoteWatchedTime();
    Manager().OnCrossPromoClick(data.ImpressionData);
    LogInfo("OpenURl {}", storeLink);
    Browser::Instance().Open(storeLink);
}

void CrossPromoPresenter::OnCloseButtonClicked() {
    if (type == PresentationType::RewardedAdBackfill) {
        if (remainingSeconds > 0) return SetWarningPopupActive(true);
        Manager().OnCrossPromoSuccess();
    }
    Object().SetActive(false);
}

void CrossPromoPresenter::NoteWatchedTime() {
    data.ImpressionData.VideoLength = renderer ? renderer->VideoLength() : 0;
    data.ImpressionData.WatchedTime = renderer ? renderer->WatchedTime() : 0;
}

void CrossPromoPresenter::Disabled() {
    if (!renderer) return;
    NoteWatchedTime();
    std::exchange(renderer, {})->Reset();
    Manager().OnCrossPromoClosed(data.ImpressionData);
    OnXPromoClosed();
}

}  // namespace brisklane
