#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"
#include "game/IRefreshData.h"

namespace brisklane {

using namespace engine;

// Schedules the reminders when the player leaves, and withdraws them when the player is back.
class NotificationManager : public Component, public IRefreshData {
public:
    static Ref<NotificationManager> Instance;
    // Makes the one manager, unless it exists.
    static void Init();

    void AssignNotifications();

    void OnRefreshData() override;
    void Wake() override;
    void Destroyed() override;
    void AppPaused(bool paused) override;
};
BOOST_DESCRIBE_STRUCT(NotificationManager, (Component), ())

}  // namespace brisklane
