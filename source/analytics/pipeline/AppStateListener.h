#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Tells analytics when the app is paused, resumed or closed. Exists in all scenes.
class AppStateListener : public Component {
public:
    Event<bool> OnAppPaused;
    Event<bool> OnAppFocus;
    Event<> OnAppQuit;
    Event<> OnFrame;

    void AppPaused(bool paused) override { OnAppPaused(paused); }
    void AppFocused(bool focused) override { OnAppFocus(focused); }
    void AppQuit() override { OnAppQuit(); }
    void Update() override { OnFrame(); }
};
BOOST_DESCRIBE_STRUCT(AppStateListener, (Component), ())

}  // namespace brisklane
