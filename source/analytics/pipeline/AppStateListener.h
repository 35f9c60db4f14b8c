#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Hears for analytics when the app leaves the foreground, comes back and ends. Lives in all scenes.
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
