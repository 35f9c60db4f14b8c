/*
 * Holds two components that accompany the campaign popup. One follows the enabled state of its own
 * object to play sounds and to pause and resume the music. The other turns a spinner and follows
 * the events of the presenter to hide and show itself.
 */
#include "engine/core/Event.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"
#include "privacy_growth/campaigns/CrossPromoPresenter.h"

namespace brisklane {

// Pauses the music while a campaign is shown.
class CrossPromoWrapper : public Component {
public:
    void Enabled() override;
    void Disabled() override;
};
BOOST_DESCRIBE_STRUCT(CrossPromoWrapper, (Component), ())

// A spinner that is visible until the image has been loaded or the video starts.
class LoadingHelper : public Component {
public:
    WeakRef<CrossPromoPresenter> presenter;
    float rotationDegreesPerSecond = -360;

    void Wake() override;
    void Update() override;
};
BOOST_DESCRIBE_STRUCT(LoadingHelper, (Component), (presenter, rotationDegreesPerSecond))

DESCRIBE_COMPONENT(CrossPromoWrapper);
DESCRIBE_COMPONENT(LoadingHelper);

void CrossPromoWrapper::Enabled() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    // There may be no music object, so Pause and Resume each check for it.
    if (MusicBase::Instance()) MusicBase::Instance()->Pause();
}

void CrossPromoWrapper::Disabled() {
    SoundBase::PlayOneShot(&SoundBase::popupClose);
    if (MusicBase::Instance()) MusicBase::Instance()->Resume();
}

void LoadingHelper::Wake() {
    // An image is ready once loaded. A video keeps the spinner until it really plays.
    presenter->OnXPromoLoaded.Add(this, [this](bool isVideo) {
        if (!isVideo) Object().SetActive(false);
    });
    presenter->OnXPromoPlaying.Add(this, [this](bool isPlaying) {
        if (isPlaying) Object().SetActive(false);
    });
    // Shows the spinner again in advance, ready for the next campaign.
    presenter->OnXPromoClosed.Add(this, [this] { Object().SetActive(true); });
}

void LoadingHelper::Update() {
    // Scaling by the frame time keeps the speed independent of the frame rate: at -360 degrees per
    // second, a frame of 0.02 seconds turns it by -7.2 degrees.
    Object().SetRotation(Object().Rotation() + rotationDegreesPerSecond * Clock::UnscaledFrameTime());
}

}  // namespace brisklane
