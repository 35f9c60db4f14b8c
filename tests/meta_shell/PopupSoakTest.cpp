/*
 * Hammers the popup system with random openings, taps and Back presses, then checks that an
 * ordinary popup can still open. Each of the 120 seeds plays 60 steps, closes what is left through
 * the visible controls and opens the rating popup as the probe. The random numbers restart with
 * each seed, but the profile and the popup manager carry on, so a failure may also depend on the
 * seeds before it.
 */
#include "engine/core/Random.h"
#include "engine/draw/Display.h"
#include "game/utilities/Chance.h"
#include "meta_shell/dialogs/AppUpdatePopup.h"
#include "meta_shell/dialogs/GetUserNamePopup.h"
#include "meta_shell/dialogs/RateAppPopup.h"
#include "meta_shell/rewards/DailyLoginPopup.h"
#include "meta_shell/rewards/GenericBoxRewardPopup.h"
#include "meta_shell/rewards/GenericPremiumRewardPopup.h"
#include "meta_shell/rewards/GenericRewardPopup.h"
#include "sdk/SystemDialog.h"
#include "tests/meta_shell/HomePopupsTest.h"

namespace brisklane {
namespace {

using PopupSoak = HomePopupsTest;

// Popups are opened, tapped and closed at any time. Afterwards, the next one must still open.
TEST_F(PopupSoak, NoOrderOfTapsBlocksPopups) {
    const GenericRewardData reward{.CoinReward = 5, .Boosters = {{BoostType::Hand, 1}}};
    // The openers share one signature so that a step can pick one at random. Those with a gift
    // grant it anew on each call.
    const std::vector<std::function<void(PopupOptions)>> popups = {
        [&](PopupOptions how) { GenericRewardPopup::Open({.reward = GrantReward(reward), .title = "Soak"}, how); },
        [&](PopupOptions how) { GenericBoxRewardPopup::Open(RewardChest::Gold, {GrantReward(reward)}, how); },
        [](PopupOptions how) { GenericPremiumRewardPopup::Open(GrantReward({.CoinReward = 5}), "Soak", how); },
        [](PopupOptions how) { DailyLoginPopup::Open(how); },
        [](PopupOptions how) { RateAppPopup::Open(how); },
        [](PopupOptions how) { GetUserNamePopup::Open(how); },
        [](PopupOptions how) { PopupManager::Open(eGamePopups::HELP_POPUP, {}, how); },
        [](PopupOptions how) { PopupManager::Open(eGamePopups::CORE_LOOP_POPUP, {}, how); },
        [](PopupOptions how) { PopupManager::Open(eGamePopups::STREET_SALE_POPUP, {}, how); },  // has no template
    };
    const Vec2 screen = Display::Size();
    for (std::uint32_t seed = 1; seed <= 120; ++seed) {
        Random random;
        random.Seed(seed);
        for (int step = 0; step < 60; ++step) {
            // One number decides the step: below 0.15 opens a popup, above 0.85 presses Back, and
            // between them there is just the tap. With 0.9, Back is still held down during the
            // tap.
            const float choice = random.Value();
            if (choice < 0.15f) PickAny(random, popups)({.forceOpen = random.Value() < 0.4f});
            if (choice > 0.85f) Input::PressKey(Key::Back);
            // Mostly tap where the buttons are.
            Tap(Vec2{screen.x * random.Range(0.2f, 1.0f), screen.y * random.Range(0.1f, 0.95f)});
            Input::ReleaseKey(Key::Back);
            // A short wait lets the next step fall into the middle of an animation, a long one
            // lets it finish.
            RunFrames(random.Range(1, 40));
        }
        // Close all popups as a player would.
        for (int closing = 0; closing < 60 && PopupManager::Instance()->IsPopupOpenedOrOpening(); ++closing) {
            // The dialog lies outside the popup list, so the search for controls below would not
            // find it.
            if (SystemDialog::Instance()) PressBack();  // the simulated store
            for (const char* way : {"Next", "Tap", "Frame/Close"}) {
                // Looked up again for each control, because the previous tap may have closed the
                // popup or brought up another.
                const BasePopup* top = PopupManager::Instance()->TopPopup();
                const SceneObject* control = top ? top->Object().Find(way) : nullptr;
                if (control && control->IsActive()) Tap(*control);
            }
            Run(1);
        }
        // Opened without force, so a popup that is stuck after the 60 closing rounds keeps it from
        // the top and fails the check.
        RateAppPopup::Open();
        Run(1);
        ASSERT_EQ(Top(), eGamePopups::RATE_APP) << "seed " << seed;
        PressBack();
    }
}

}  // namespace
}  // namespace brisklane
