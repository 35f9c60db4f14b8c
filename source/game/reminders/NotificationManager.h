#pragma once

#include "engine/scene/SceneSingleton.h"
#include "game/IRefreshData.h"

namespace brisklane {

using namespace engine;

// Schedules the reminders when the player leaves, and withdraws them when the player is back.
class NotificationManager : public SceneSingleton<NotificationManager>, public IRefreshData {
public:
    // Makes the one manager, unless it exists.
    static void Init();

    void AssignNotifications();

    void OnRefreshData() override { Object().Destroy(); }
    void AppPaused(bool paused) override;
};
BOOST_DESCRIBE_STRUCT(NotificationManager, (Component), ())

}  // namespace brisklane
