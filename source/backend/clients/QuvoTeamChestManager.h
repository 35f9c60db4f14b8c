#pragma once

#include <functional>
#include <optional>

#include "backend/wire/TeamChestRecords.h"
#include "engine/core/Singleton.h"

namespace brisklane {

// The chest that the player's team fills with stars. Every callback hears once, on the main thread; none (false) for
// any failure.
class QuvoTeamChestManager : public engine::Singleton<QuvoTeamChestManager> {
public:
    void GetTeamChest(std::function<void(std::optional<TeamChestData>)> callback);
    void PostStars(const TeamChestStarsRequestData& requestData, std::function<void(bool)> callback);
};

}  // namespace brisklane
