#pragma once

#include <functional>
#include <vector>

#include "engine/scene/SceneSingleton.h"
#include "game/config/records/TaskSet.h"

namespace brisklane {

using namespace engine;

class NarrationSpeechStateController;

// Controls a dialogue: a tap shows the next speech, and a button skips the rest.
class NarrationController : public SceneInstance<NarrationController> {
public:
    bool IsActive() const { return isActive; }
    // Calls back when the dialogue has left the screen. Ignored while another dialogue is running. If `mayContinue` is
    // true, calls back before the dialogue leaves the screen. If the callback starts another dialogue, the player sees
    // both as one: the characters stay, and skipping the first also skips the second.
    void Activate(std::vector<NarrationSpeechInfo> speeches, std::function<void()> callback, bool mayContinue = false);
    // Starts the next dialogue with a view of the place and its name.
    void Announce(const std::string& place);
    void SkipDelegate();
    void PrepareCharacters();

    WeakRef<NarrationSpeechStateController> stateController;

    void Start() override { PrepareCharacters(); }
    void Update() override;

private:
    void Initialize() override {}
    void SendGardenerAway();
    void End();
    void Leave();

    std::vector<NarrationSpeechInfo> speechList;
    std::size_t speechIndex = 0;
    std::function<void()> onFinished;
    bool callsBackEarly = false;
    bool isSkipped = false;
    bool isActive = false;
    bool wasReady = false;  // in the last frame
};
BOOST_DESCRIBE_STRUCT(NarrationController, (Component), (stateController, SkipDelegate))

}  // namespace brisklane
