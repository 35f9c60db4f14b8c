#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "engine/core/Value.h"

// What this room has to report. Analytics stands above it and listens from the start of the program on.
namespace brisklane::GameReports {

// A fact about the player, for all channels.
inline engine::Event<const std::string&, const std::string&> UserProperty;
// Something that happened, with its parameters, for all channels.
inline engine::Event<const std::string&, const engine::Value::Map&> GameEvent;
// For the social network's own statistics; no parameters.
inline engine::Event<const std::string&> SocialAppEvent;
// A button that plays an advert for a reward was pressed: the advert's placement, and the screen.
inline engine::Event<const std::string&, const std::string&> RewardedAdClicked;

inline const engine::OnProcessReset forget([] {
    UserProperty.Clear();
    GameEvent.Clear();
    SocialAppEvent.Clear();
    RewardedAdClicked.Clear();
});

}  // namespace brisklane::GameReports
