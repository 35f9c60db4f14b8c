/*
 * Leads a dialogue from speech to speech, while the state controller does the staging. Activate
 * stores the speeches and shows the first, Update moves on with each accepted tap, and End follows
 * the last speech or a skip. Leave then brings the gardener back and starts the exit, after which
 * the state controller runs the callback set there.
 */
#include "progression/narration/NarrationController.h"

#include "engine/device/Input.h"
#include "engine/draw/Display.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Touch.h"
#include "game/sound/SoundBase.h"
#include "meta_shell/home/MetaCharacterController.h"
#include "progression/areas/TaskData.h"
#include "progression/areas/TaskManager.h"
#include "progression/narration/NarrationSpeechStateController.h"

namespace brisklane {

DESCRIBE_COMPONENT(NarrationController);

// The height of the skip button, where taps never show the next speech.
constexpr float ignoredTopPixels = 250;

void NarrationController::PrepareCharacters() {
    if (const Project* area = TaskManager::Instance().CurrentProject())
        stateController->InstantiateNPC(area->NPCCharacters);
}

void NarrationController::Activate(std::vector<NarrationSpeechInfo> speeches, std::function<void()> callback,
                                   bool mayContinue) {
    // A pending `Callback` means that the previous dialogue is still leaving and its caller hasn't
    // been called yet.
    if (isActive || stateController->Callback) return;
    SceneObject& stage = stateController->Object();
    // The stage is still active if the early callback of the previous dialogue starts this one,
    // because Leave hasn't run yet.
    const bool continues = stage.IsActiveSelf();
    stage.SetActive(true);
    speechList = std::move(speeches);
    speechIndex = 0;
    onFinished = std::move(callback);
    callsBackEarly = mayContinue;
    isActive = true;
    wasReady = false;
    if (!continues) SendGardenerAway();
    // An empty dialogue, or one that continues a skipped one, ends at once but still calls back.
    if (speechList.empty() || (continues && isSkipped)) return End();
    isSkipped = false;
    stateController->SetState(continues ? eSpeechState::NextSpeech : eSpeechState::StartSpeech, &speechList.front());
}

void NarrationController::Announce(const std::string& place) { stateController->Announce(place); }

// Hides the gardener after she has left, because the widest windows would still show her.
void NarrationController::SendGardenerAway() {
    const WeakRef gardener = MetaCharacterController::Instance();
    if (!gardener) return;
    CallLater(gardener->SetState(CharacterStates::Exit), [this, gardener] {
        // If the dialogue has ended before she was gone, Leave has already brought her back, and
        // hiding her now would undo that.
        if (gardener && isActive) gardener->Object().SetActive(false);
    });
}

void NarrationController::SkipDelegate() {
    if (!isActive) return;
    SoundBase::PlayOneShot(&SoundBase::click);
    isSkipped = true;
    End();
}

void NarrationController::End() {
    isActive = false;
    if (callsBackEarly) {
        // Emptied before the call, because the callback may start a dialogue that stores its own
        // `onFinished`.
        if (const auto call = std::exchange(onFinished, {})) call();
        // The callback has started another dialogue, which is running or already leaving, so the
        // stage is no longer this one's to close.
        if (isActive || stateController->Callback) return;
    }
    Leave();
}

void NarrationController::Leave() {
    // Must be set before the EndSpeech state, which schedules the call. If `onFinished` has
    // already run early, `call` is empty and only the stage is hidden.
    stateController->Callback = [stage = WeakRef(&stateController->Object()), call = std::exchange(onFinished, {})] {
        stage->SetActive(false);
        if (call) call();
    };
    if (const WeakRef gardener = MetaCharacterController::Instance()) {
        gardener->Object().SetActive(true);
        gardener->SetState(CharacterStates::Enter);
    }
    stateController->SetState(eSpeechState::EndSpeech, nullptr);
}

// Ignores the tap that completes a text, and taps on anything that covers the dialogue.
void NarrationController::Update() {
    // Stores the readiness of this frame and returns that of the last one, so a tap counts only
    // from the frame after the text is complete.
    const bool canContinue = std::exchange(wasReady, isActive && stateController->IsAnimStateCompleted());
    if (!isActive || !canContinue || !Input::PointerPressed() ||
        Input::Pointer().y > Display::Size().y - ignoredTopPixels)
        return;
    const SceneObject* touched = Touch::At(Touch::WorldPoint());
    if (!touched || !touched->IsBelow(stateController->Object())) return;
    wasReady = false;
    SoundBase::PlayOneShot(&SoundBase::click);
    if (++speechIndex >= speechList.size()) return End();
    stateController->SetState(eSpeechState::NextSpeech, &speechList[speechIndex]);
}

}  // namespace brisklane
