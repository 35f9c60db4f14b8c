#pragma once

#include <array>
#include <optional>

#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "sdk/AdvertMediation.h"
#include "sdk/Simulation.h"

namespace brisklane {

// Always has an advert a few seconds after it was asked, unless told otherwise:
//
//     empty               no network has one
//     failed              they come, but can't be shown
//     closed              they close by themselves before the reward is earned
//     capped [PLACEMENT]  the player has seen enough of them, there or everywhere
class SimulatedAdverts : public AdvertMediation, public Simulation, public Singleton<SimulatedAdverts> {
public:
    using Singleton<SimulatedAdverts>::Instance;
    SimulatedAdverts() : Simulation("adverts") {}

    void SetMetaData(const std::string& key, const std::string& value) override;
    void SetUserId(const std::string& id) override;
    void SetConsent(bool given) override;
    void SetSegment(const Value::Map& segment) override;
    void CallNetwork(const std::string& nativeClass, const std::string& method, const Value& argument) override;
    void Init(const std::string& appKey, const std::vector<AdUnitTypes>& units) override;
    void OnApplicationPause(bool paused) override;
    void LoadInterstitial() override;
    bool IsAvailable(AdUnitTypes unit) const override;
    bool IsPlacementCapped(AdUnitTypes unit, const std::string& placement) const override;
    void Show(AdUnitTypes unit, const std::string& placement) override;
    void SetAdaptersDebug(bool on) override;
    void ShouldTrackNetworkState(bool on) override;
    void ValidateIntegration() override;

    // Noted nowhere.
    const std::string& AppKey() const { return appKey; }

private:
    struct Stock {
        std::optional<Advert> advert;
        bool isFetching = false;
    };
    Stock& StockOf(AdUnitTypes unit) { return stocks[static_cast<std::size_t>(unit)]; }
    const Stock& StockOf(AdUnitTypes unit) const { return stocks[static_cast<std::size_t>(unit)]; }
    Task<> Begin(std::vector<AdUnitTypes> units);
    Task<> Fetch(AdUnitTypes unit);
    Task<> Present(AdUnitTypes unit, std::string placement);

    std::string appKey;
    std::array<Stock, 2> stocks;
    int fetched = 0;
};

}  // namespace brisklane
