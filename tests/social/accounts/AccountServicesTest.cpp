/*
 * Runs the account services in a simulated game and checks what other code gets from them: a
 * low-memory state, a count of active seconds and country names in the chosen language. The
 * fixture initialises FirebaseApplication before it adds the component. The tests then let game
 * time pass with Run, so what happens at once can be told from what happens later.
 */
#include "analytics/mirror/FirebaseApplication.h"
#include "engine/device/MemoryWarning.h"
#include "game/popups/PopupManager.h"
#include "game/texts/LanguageManager.h"
#include "sdk/Simulation.h"
#include "social/accounts/AccountServices.h"
#include "social/accounts/BackendServiceManager.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

struct AccountServicesTest : kit::PlayerTest {
    AccountServicesTest() {
        FirebaseApplication::Init();
        SceneObject::Create("AccountServices").Add<AccountServices>();
    }
};

TEST_F(AccountServicesTest, LowMemoryIsReportedOnce) {
    EXPECT_FALSE(BackendFacade::Get().HasLowMemory());
    // Static because the callback below is static too and still refers to this list after the test
    // ends.
    static std::vector<Purgeable> freed;
    static const OnLowMemory cache([](Purgeable what) { freed.push_back(what); });
    for (int time = 0; time < 2; ++time) MemoryWarning::Instance().given();
    // Both warnings came before a frame ran: unused memory goes at once, cached memory only during
    // Run, and the second warning adds nothing.
    EXPECT_EQ(freed, std::vector{Purgeable::Unused});
    Run(1);
    EXPECT_EQ(freed, (std::vector{Purgeable::Unused, Purgeable::Cached}));
    EXPECT_TRUE(BackendFacade::Get().HasLowMemory());
    EXPECT_EQ(std::ranges::count_if(
                  Simulation::Calls(),
                  [](const Simulation::Call& call) { return call.ToJson().find("\"warning\"") != std::string::npos; }),
              1);
}

TEST_F(AccountServicesTest, TimeInPopupsDoesNotCountAsActive) {
    SceneObject& layer = SceneObject::Create("Popups");
    SceneObject& parent = SceneObject::Create("Parent");
    layer.Add<PopupManager>().popupParentObj = &parent;
    Run(1);
    const double before = ActiveTime::Get().Seconds();
    Run(1);
    EXPECT_NEAR(ActiveTime::Get().Seconds(), before + 1, 0.05);
    PopupManager::Open(eGamePopups::NO_INTERNET_POPUP);
    const double opened = ActiveTime::Get().Seconds();
    Run(1);
    // Exact, without the tolerance above, because the count must not move at all.
    EXPECT_EQ(ActiveTime::Get().Seconds(), opened);
}

TEST_F(AccountServicesTest, CountriesHaveNames) {
    // An unknown code and an empty one both fall back to the word "Country".
    for (const auto& [code, name] : std::initializer_list<std::pair<const char*, const char*>>{
             {"AD", "Andorra"}, {"DE", "Germany"}, {"ZW", "Zimbabwe"}, {"ZZ", "Country"}, {"", "Country"}})
        EXPECT_EQ(Account().GetCountryName(code), name);
    LanguageManager::Instance().LoadBuiltInTexts();
    LanguageManager::Instance().ChangeLanguage("German");
    EXPECT_EQ(Account().GetCountryName("DE"), "Deutschland");
}

}  // namespace
}  // namespace brisklane
