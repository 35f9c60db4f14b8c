#pragma once

#include <deque>

#include "engine/core/Singleton.h"
#include "store/adverts/library/AdManager.h"

namespace brisklane {

// Tries every advert of the game, past the rules by which players see them. The developers' screen and the remote hand
// are its two faces.
class AdTestSuite : public Singleton<AdTestSuite>, public Referable {
public:
    AdTestSuite();

    struct Advert {
        AdUnitTypes unit;
        std::string placement;
    };
    static const std::vector<Advert>& Adverts();
    static const std::vector<std::string>& Banners();  // "SMART top"
    static std::vector<std::string> Answers();         // of the simulated networks

    // "Load", "Show", "Cancel" (a load), "Cap" (by the game, or no longer), for the banner "Hide" and "Destroy", and
    // "Check", which has the networks look at how they are built in.
    // Throws a FormatException for another word or placement.
    void Do(const std::string& action, const std::string& placement);
    std::string banner = Banners().front();  // the next one to load

    std::string Describe(const Advert& advert) const;
    std::string DescribeLibrary() const;
    const std::deque<std::string>& Heard() const { return heard; }  // the latest last

private:
    void Load(const Advert& advert);
    void Show(const Advert& advert);
    void Cancel(const Advert&) { lastLoad.request_stop(); }
    void Cap(const Advert& advert);
    void Check(const Advert&) { AdManager::Instance().ValidateIntegration(); }
    void Hide(const Advert&) { AdManager::Instance().HideBanner(); }
    void Destroy(const Advert&) { AdManager::Instance().DestroyBanner(); }
    Task<> LoadBanner(std::string placement);
    Task<> Play(Advert advert);
    void Note(std::string line);

    std::deque<std::string> heard;
    std::stop_source lastLoad;
};

}  // namespace brisklane
