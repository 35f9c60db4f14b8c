/*
 * Lets a developer choose an ad, a banner, a simulated reply and start options, and shows the
 * state of the test suite. A new banner or reply takes effect as soon as it is chosen, while the
 * start options are read when the controls are filled and written when the popup closes. Update
 * copies the suite's texts into the labels.
 */
#include <boost/algorithm/string/join.hpp>

#include "engine/scene/Describe.h"
#include "engine/ui/Toggle.h"
#include "game/popups/BasePopup.h"
#include "sdk/Simulation.h"
#include "store/ads/test_suite/AdStartOptions.h"
#include "store/ads/test_suite/AdTestSuite.h"
#include "store/ads/test_suite/Choice.h"

namespace brisklane {

// The developers' screen for `AdTestSuite`.
class AdsPopup : public BasePopup {
public:
    WeakRef<Choice> ad, banner, reply, player;
    WeakRef<Label> library, state, events;
    WeakRef<Toggle> byHand, backfill;

    void InitData() override;
    void Update() override;
    void ClosePopup(bool playSound) override;
    void Do(std::string action);
};
// Boost.Describe knows only the members named here, so a new field or handler must be added before
// it can be found by name.
BOOST_DESCRIBE_STRUCT(AdsPopup, (BasePopup), (ad, banner, reply, player, library, state, events, byHand, backfill, Do))

DESCRIBE_COMPONENT(AdsPopup);

void AdsPopup::InitData() {
    std::vector<std::string> placements;
    for (const AdTestSuite::Ad& each : AdTestSuite::Ads()) placements.push_back(each.placement);
    ad->SetOptions(placements, "");
    banner->SetOptions(AdTestSuite::Banners(), AdTestSuite::Instance().banner);
    // Added after the options are filled in, so that filling them can't write a value back.
    banner->Changed.Add([](const std::string& kind) { AdTestSuite::Instance().banner = kind; });
    reply->SetOptions(AdTestSuite::Replies(), Simulation::GetReply("ads"));
    reply->Changed.Add([](const std::string& word) { Simulation::SetReply("ads", word); });

    const AdStartOptions options = AdStartOptions::Read();
    player->SetOptions(AdStartOptions::AllPlayers(), options.player);
    byHand->SetOnSilently(options.isLoadedManually);
    backfill->SetOnSilently(options.hasBackfill);
}

void AdsPopup::Update() {
    const AdTestSuite& suite = AdTestSuite::Instance();
    library->text = suite.DescribeLibrary();
    // If no placement matches the choice, the label keeps its previous text.
    for (const AdTestSuite::Ad& each : AdTestSuite::Ads())
        if (each.placement == ad->Chosen()) state->text = NameOf(each.unit) + ": " + suite.Describe(each);
    events->text = boost::join(suite.RecentEvents(), "\n");
}

void AdsPopup::Do(std::string action) { AdTestSuite::Instance().Do(action, ad->Chosen()); }

void AdsPopup::ClosePopup(bool playSound) {
    // Saved before the base class closes the popup, while the controls can still be read.
    AdStartOptions{player->Chosen(), byHand->IsOn(), backfill->IsOn()}.Save();
    BasePopup::ClosePopup(playSound);
}

}  // namespace brisklane
