// What outside services may know of the player, asked of the rooms that know it.
#pragma once

#include <string>

#include "engine/core/ServiceInterface.h"
#include "engine/core/Task.h"

namespace brisklane {

class PlayerAge : public engine::ServiceInterface<PlayerAge> {
public:
    // In whole years; -1 for a player who has not told it. A child, while nobody can be asked.
    virtual engine::Task<int> CalculatedAge() { return engine::FinishedTask(0); }
};

class BackendFacade : public engine::ServiceInterface<BackendFacade> {
public:
    // Of the account; empty while signed out.
    virtual std::string UserId() { return {}; }
    virtual bool AreAdsEnabled() { return true; }
    // Whether the phone has warned of too little memory in this run.
    virtual bool HasLowMemory() { return false; }
};

}  // namespace brisklane
