#include <cstdlib>

#include "engine/core/Random.h"
#include "engine/draw/Display.h"
#include "engine/draw/Label.h"
#include "engine/ui/Touch.h"
#include "game/interfaces/HomeTutorial.h"
#include "level_screens/LoadingScreen.h"
#include "meta_shell/CurrencyCounter.h"
#include "meta_shell/TopHudManager.h"
#include "tests/kit/ShownNumber.h"
#include "tests/meta_shell/HomeTest.h"

namespace brisklane {
namespace {

// Records when the counter of coins falls although the player has not spent any.
struct CoinsWatch : Component {
    void LateUpdate() override {
        const WeakRef bar = TopHudManager::Instance();
        const int now = bar ? kit::ShownNumber(bar->Counter(RewardKind::Coins).count->text) : 0;
        const int has = Player().CoinsCount;
        if (has < owned) spent = Clock::Frame();
        // The counter may show the spending one frame later.
        if (bar && bar == watched && now < shown && Clock::Frame() > spent + 1)
            falls.push_back(fmt::format("{} instead of {}", now, shown));
        watched = bar;
        shown = now;
        owned = has;
    }
    std::vector<std::string> falls;
    WeakRef<TopHudManager> watched;
    int shown = 0, owned = 0;
    long spent = 0;
};

class HomeSoak : public HomeTest {
protected:
    static constexpr int actions = 80;

    HomeSoak() : coins(&SceneObject::Create("Watch").Add<CoinsWatch>()) { coins->Object().KeepAcrossScenes(); }

    bool IsPlayVisible() {
        const std::vector<VisibleElement> elements = FindVisibleElements();
        return std::ranges::any_of(elements, [](const VisibleElement& one) { return IsNamed(one.path, "PlayNormal"); });
    }
    // Leaves out errors of the start-up, because this test doesn't provide what it needs.
    std::vector<std::string> Faults() const {
        std::vector<std::string> faults = log.Errors();
        std::erase_if(faults, [](const std::string& one) {
            return one.starts_with("bootstrap: ") || one.find("MissingReference") == std::string::npos;
        });
        return faults;
    }
    // Makes sure that no level starts, and ends restarts at once.
    void StayHome() {
        if (LoadingScreen::Instance()) LoadingScreen::Instance()->Object().Destroy();
        if (!Scenes::IsLoaded("mainui")) LoadHome();
    }
    // Uses the back key. If that doesn't help, taps the foremost control. If a tutorial blocks the key, taps a close
    // button or what the tutorial asks for.
    void GoBackOneStep() {
        const eGamePopups before = Top();
        PressBack();
        const bool asksToQuit = Top() == eGamePopups::QUIT_CONFIRMATION;
        if (asksToQuit) PressBack();
        const std::vector<VisibleElement> elements = FindVisibleElements();
        const auto close =
            std::ranges::find_if(elements, [](const VisibleElement& one) { return IsNamed(one.path, "Close"); });
        if (asksToQuit && close != elements.end())
            Tap(close->screenPoint);
        else if (!elements.empty() && (asksToQuit || (before != eGamePopups::NONE && Top() == before)))
            Tap(elements.front().screenPoint);
        Run(1);
        StayHome();
    }
    void DoRandomAction(Random& random) {
        const Vec2 screen = Display::Size();
        const auto anywhere = [&] {
            return Vec2{screen.x * random.Range(0.0f, 1.0f), screen.y * random.Range(0.0f, 1.0f)};
        };
        // Single tutorials can start at any time.
        constexpr eUnforcedFtueEvent tutorials[] = {eUnforcedFtueEvent::OnPreBoosterIntro,
                                                    eUnforcedFtueEvent::OnQuestScreenVisit,
                                                    eUnforcedFtueEvent::OnBattlePassIntro1};
        if (random.Value() < 0.05f) HomeTutorial::Get().StartTutorial(tutorials[random.Range(0, 3)], 0);
        const std::vector<VisibleElement> elements = FindVisibleElements();
        const float choice = random.Value();
        if (choice < 0.15f) {
            PressBack();
        } else if (choice < 0.3f) {
            Drag(anywhere(), anywhere());
        } else if (choice < 0.4f || elements.empty()) {
            Tap(anywhere());
        } else {
            Tap(PickAny(random, elements).screenPoint);
        }
        RunFrames(random.Range(1, 30));
        StayHome();
    }

    const CoinsWatch* const coins;
};

// Players who press the back key often enough, or take what is offered, must always get to the Play button. This holds
// during each of the first tutorials, and after them.
class HomeSoakDuringTutorials : public HomeSoak, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(, HomeSoakDuringTutorials, testing::Values(0, 1, 2, 3, 100));

TEST_P(HomeSoakDuringTutorials, PlayerAlwaysGetsBackToThePlayButton) {
    const char* rounds = std::getenv("BRISKLANE_SOAK");
    const char* first = std::getenv("BRISKLANE_SOAK_FIRST");
    const int begin = first ? std::atoi(first) : 1;
    const int usual = GetParam() < 100 ? 8 : 25;
    const int end = begin + (rounds ? std::atoi(rounds) : usual);
    for (int seed = begin; seed < end && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        Random random(static_cast<std::uint32_t>(seed));
        player.FtueStagesCompleted = GetParam();
        LoadHome();
        for (int act = 0; act < actions; ++act) DoRandomAction(random);
        for (int way = 0; way < 60 && !IsPlayVisible(); ++way) GoBackOneStep();
        ASSERT_TRUE(IsPlayVisible()) << testing::PrintToString([] {
            std::vector<std::string> seen;
            for (const VisibleElement& one : FindVisibleElements()) seen.push_back(one.path);
            return seen;
        }());
        EXPECT_EQ(Faults(), std::vector<std::string>());
        EXPECT_EQ(coins->falls, std::vector<std::string>());
    }
}

}  // namespace
}  // namespace brisklane
