#pragma once

#include <deque>

#include "engine/core/Singleton.h"
#include "store/ads/library/AdManager.h"

namespace brisklane {

// Lets developers test every ad in the game, regardless of the rules for players. Used by the developers' screen and by
// scripts.
class AdTestSuite : public Singleton<AdTestSuite>, public WeakRefTarget {
public:
    AdTestSuite();

    struct Ad {
        AdUnitTypes unit;
        std::string placement;
    };
    static const std::vector<Ad>& Ads();
    static const std::vector<std::string>& Banners();  // such as "SMART top"
    static std::vector<std::string> Replies();         // of the simulated networks

    // Actions: "Load", "Show", "Cancel" (stops loading), "Cap" (prevents ads at the placement, or allows them again)
    // and "Check" (makes the networks check how they are integrated). Banners also have "Hide" and "Destroy". Throws
    // `FormatException` if the action or the placement is unknown.
    void Do(const std::string& action, const std::string& placement);
    std::string banner = Banners().front();  // the kind to load next

    std::string Describe(const Ad& ad) const;
    std::string DescribeLibrary() const;
    const std::deque<std::string>& RecentEvents() const { return recentEvents; }  // the latest event is last

private:
    void Load(const Ad& ad);
    void Show(const Ad& ad);
    void Cancel(const Ad&) { lastLoad.request_stop(); }
    void Cap(const Ad& ad);
    void Check(const Ad&) { AdManager::Instance().ValidateIntegration(); }
    void Hide(const Ad&) { AdManager::Instance().HideBanner(); }
    void Destroy(const Ad&) { AdManager::Instance().DestroyBanner(); }
    Task<> LoadBanner(std::string placement);
    Task<> Play(Ad ad);
    void AddEvent(std::string line);

    std::deque<std::string> recentEvents;
    std::stop_source lastLoad;
};

}  // namespace brisklane
