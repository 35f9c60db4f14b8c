#pragma once

#include "engine/scene/SceneSingleton.h"
#include "game/IRefreshData.h"

namespace brisklane {

using namespace engine;

// Schedules reminders when the player leaves, and cancels them when the player is back.
class NotificationManager : public SceneSingleton<NotificationManager>, public IRefreshData {
public:
    static void Init();

    void AssignNotifications();

    void OnRefreshData() override { Object().Destroy(); }
    void AppPaused(bool paused) override;
};
BOOST_DESCRIBE_STRUCT(NotificationManager, (Component), ())

}  // namespace brisklane
