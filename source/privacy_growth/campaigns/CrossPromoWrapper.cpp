#include "privacy_growth/campaigns/CrossPromoWrapper.h"

#include "engine/device/Input.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"
#include "privacy_growth/campaigns/CrossPromoPresenter.h"

namespace brisklane {

DESCRIBE_COMPONENT(CrossPromoWrapper);
DESCRIBE_COMPONENT(LoadingHelper);

namespace {

void ReadBackKey() {
    if (!Input::KeyPressed(Key::Back)) return;
    const auto* panel = Scenes::FindFirst<CrossPromoWrapper>();
    if (panel && Input::ClaimBackPressed()) panel->Object().SetActive(false);
}

}  // namespace

void CrossPromoWrapper::Wake() {
    // As part of the input, so that no popup below hears the key first.
    [[maybe_unused]] static const bool reads = (World::AtStep(FrameStep::Input, ReadBackKey), true);
}

void CrossPromoWrapper::Enabled() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    if (MusicBase::Instance()) MusicBase::Instance()->Pause();
}

void CrossPromoWrapper::Disabled() {
    SoundBase::PlayOneShot(&SoundBase::popupClose);
    if (MusicBase::Instance()) MusicBase::Instance()->Resume();
}

void LoadingHelper::Wake() {
    presenter->OnXPromoLoaded.Add(this, [this](bool isFilm) {
        if (!isFilm) Object().SetActive(false);
    });
    presenter->OnXPromoPlaying.Add(this, [this](bool isPlaying) {
        if (isPlaying) Object().SetActive(false);
    });
    presenter->OnXPromoClosed.Add(this, [this] { Object().SetActive(true); });
}

void LoadingHelper::Update() {
    Object().SetRotation(Object().Rotation() + rotationDegreesPerSecond * Clock::UnscaledFrameTime());
}

}  // namespace brisklane
