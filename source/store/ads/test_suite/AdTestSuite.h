#pragma once

#include <deque>

#include "engine/core/Singleton.h"
#include "store/ads/library/AdManager.h"

namespace brisklane {

// Tries every advert of the game, past the rules by which players see them. The developers' screen and the remote hand
// are its two faces.
class AdTestSuite : public Singleton<AdTestSuite>, public WeakRefTarget {
public:
    AdTestSuite();

    struct Ad {
        AdUnitTypes unit;
        std::string placement;
    };
    static const std::vector<Ad>& Ads();
    static const std::vector<std::string>& Banners();  // "SMART top"
    static std::vector<std::string> Answers();         // of the simulated networks

    // "Load", "Show", "Cancel" (a load), "Cap" (by the game, or no longer), for the banner "Hide" and "Destroy", and
    // "Check", which has the networks look at how they are built in.
    // Throws a FormatException for another word or placement.
    void Do(const std::string& action, const std::string& placement);
    std::string banner = Banners().front();  // the next one to load

    std::string Describe(const Ad& ad) const;
    std::string DescribeLibrary() const;
    const std::deque<std::string>& Heard() const { return heard; }  // the latest last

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
    void Note(std::string line);

    std::deque<std::string> heard;
    std::stop_source lastLoad;
};

}  // namespace brisklane
