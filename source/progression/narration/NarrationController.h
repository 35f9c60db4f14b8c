#pragma once

#include <functional>
#include <vector>

#include "engine/scene/SceneSingleton.h"
#include "game/config/records/TaskSet.h"

namespace brisklane {

using namespace engine;

class NarrationSpeechStateController;

// Leads through a talk: a tap goes on to the next speech, a button ends it.
class NarrationController : public SceneInstance<NarrationController> {
public:
    bool IsActive() const { return isActive; }
    // Calls back when the dialogue has left the screen. Ignored while another one runs.
    // With `mayContinue` it calls back before that. If the callback begins another dialogue, both are one to the
    // player: the characters stay, and skipping the first also skips the second.
    void Activate(std::vector<NarrationSpeechInfo> speeches, std::function<void()> callback, bool mayContinue = false);
    // The next talk lets the player see the place first, below its name.
    void Announce(const std::string& place);
    void SkipDelegate();
    // Makes the characters who talk in the current area.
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
    std::function<void()> whenOver;
    bool callsBackEarly = false;
    bool isSkipped = false;
    bool isActive = false;
    bool wasReady = false;  // in the last frame
};
BOOST_DESCRIBE_STRUCT(NarrationController, (Component), (stateController, SkipDelegate))

}  // namespace brisklane
