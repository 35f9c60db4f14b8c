#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>

#include "engine/core/Singleton.h"
#include "foundation/logging/Log.h"
#include "game/neighbours/Adverts.h"
#include "store/adverts/library/AdConfiguration.h"
#include "store/adverts/library/AdReports.h"
#include "store/adverts/library/AdRequestQueue.h"
#include "store/adverts/library/ClientCapping.h"

namespace brisklane {

struct AdUserData;

struct AdManagerNotInitialized : InvalidOperationException {
    AdManagerNotInitialized() : InvalidOperationException("AdManager is not initialized.") {}
};

// Whether a caller goes on asking while no network has an advert.
enum class RequestType { Single, Multiple };

// Loads adverts for placements, knows which of them have one ready, and plays it. Whether the player may see one now is
// not its matter: the game asks AdsManager.
class AdManager : public Singleton<AdManager> {
public:
    // With bad user data or without a configuration it stays off, with a log line, and may be tried again.
    void Start(const Log& logger, const AdUserData& user);
    // Once the mediation has answered. Before that nothing can be requested or played.
    bool IsInitialized() const { return isInitialized; }

    Event<> OnProviderInitialized;
    Event<> OnAnyAdOpened;
    Event<> OnAnyAdClosed;  // follows every opening, however it ends

    ClientCapping Capping;
    // Also while it is not initialised.
    bool IsCapped(AdUnitTypes unit, const std::string& placement) const;

    // Forgets what was ready for the placement.
    void Request(AdUnitTypes unit, const std::string& placement, RequestType type = RequestType::Single,
                 std::function<void(bool isReady)> callback = {});
    bool HasReady(AdUnitTypes unit, const std::string& placement) const;
    Task<AdvertResult> Play(AdUnitTypes unit, std::string placement);
    bool IsAdPlaying() const { return isAdPlaying; }

    void OnApplicationPause(bool paused);

private:
    struct Unit {
        std::unique_ptr<AdRequestQueue> requests;
        std::map<std::string, bool> ready;  // by placement: whether an advert of our own stands in
    };
    Unit& Of(AdUnitTypes unit) { return units[static_cast<std::size_t>(unit)]; }
    const Unit& Of(AdUnitTypes unit) const { return units[static_cast<std::size_t>(unit)]; }
    void Demand(const std::string& placement) const;
    // Whether there is one for the placement, be it of our own.
    bool Accept(AdUnitTypes unit, const std::string& placement, bool isLoaded);
    void SetAdPlaying(bool playing);

    Log logger;
    AdConfiguration configuration;
    std::unique_ptr<AdReports> reports;  // none before the mediation was started
    std::array<Unit, 2> units;
    bool isInitialized = false;
    bool isAdPlaying = false;
};

}  // namespace brisklane
