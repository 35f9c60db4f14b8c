/*
 * Fills the developers' advert screen, shows the state of the AdTestSuite on it and passes actions
 * back. A new banner or simulated answer takes effect as soon as it is chosen. The player and the
 * two toggles are start options, which are written only when the popup closes. The texts are read
 * afresh from the suite in each Update, so nothing here has to listen for its changes.
 */
#include <boost/algorithm/string/join.hpp>

#include "engine/scene/Describe.h"
#include "engine/ui/Toggle.h"
#include "game/popups/BasePopup.h"
#include "sdk/Simulation.h"
#include "store/adverts/test_suite/AdStartOptions.h"
#include "store/adverts/test_suite/AdTestSuite.h"
#include "store/adverts/test_suite/Choice.h"

namespace brisklane {

// The developers' screen of the AdTestSuite.
class AdvertsPopup : public BasePopup {
public:
    Ref<Choice> advert, banner, answer, player;
    Ref<Label> library, state, heard;
    Ref<Toggle> byHand, backfill;

    void InitData() override;
    void Update() override;
    void ClosePopup(bool playSound) override;
    // An action of the AdTestSuite, with the advert that is chosen.
    void Do(std::string action);
};
BOOST_DESCRIBE_STRUCT(AdvertsPopup, (BasePopup),
                      (advert, banner, answer, player, library, state, heard, byHand, backfill, Do))

DESCRIBE_COMPONENT(AdvertsPopup);

void AdvertsPopup::InitData() {
    std::vector<std::string> placements;
    for (const AdTestSuite::Advert& each : AdTestSuite::Adverts()) placements.push_back(each.placement);
    advert->Offer(placements, "");
    banner->Offer(AdTestSuite::Banners(), AdTestSuite::Instance().banner);
    // This handler and the one for the answers capture nothing of the popup and write straight to
    // shared state, so they don't depend on its lifetime.
    banner->Changed.Add([](const std::string& kind) { AdTestSuite::Instance().banner = kind; });
    answer->Offer(AdTestSuite::Answers(), Simulation::GetAnswer("adverts"));
    answer->Changed.Add([](const std::string& word) { Simulation::SetAnswer("adverts", word); });

    const AdStartOptions options = AdStartOptions::Read();
    player->Offer(AdStartOptions::AllPlayers(), options.player);
    byHand->SetOnSilently(options.isLoadedByHand);
    backfill->SetOnSilently(options.hasBackfill);
}

void AdvertsPopup::Update() {
    const AdTestSuite& suite = AdTestSuite::Instance();
    library->text = suite.DescribeLibrary();
    // The choice is known only by its placement, so the advert is looked up again. If none
    // matches, the former text stays.
    for (const AdTestSuite::Advert& each : AdTestSuite::Adverts())
        if (each.placement == advert->Chosen()) state->text = NameOf(each.unit) + ": " + suite.Describe(each);
    heard->text = boost::join(suite.Heard(), "\n");
}

void AdvertsPopup::Do(std::string action) { AdTestSuite::Instance().Do(action, advert->Chosen()); }

void AdvertsPopup::ClosePopup(bool playSound) {
    // The values are given by position, so swapping the two toggles would still compile.
    AdStartOptions{player->Chosen(), byHand->IsOn(), backfill->IsOn()}.Save();
    BasePopup::ClosePopup(playSound);
}

}  // namespace brisklane
