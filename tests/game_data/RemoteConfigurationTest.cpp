/*
 * Feeds simulated remote configuration replies to the game and checks what it keeps: the
 * experiment and variant in Preferences, and the segment in the player. Fetch sets the reply
 * before it runs the load handler to its end, so a check right after it sees the outcome.
 */
#include "analytics/mirror/FirebaseApplication.h"
#include "engine/data/Preferences.h"
#include "game_data/PylonConfigDataManager.h"
#include "sdk/Simulation.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

class RemoteConfigurationTest : public kit::PlayerTest {
protected:
    void Fetch(const std::string& response) {
        Simulation::SetReply("remoteconfig", response);
        Finish(PylonConfigDataManager::Instance().LoadRemoteConfigHandler());
    }
    static std::string Chosen() { return Preferences::GetText("experiment") + "/" + Preferences::GetText("variant"); }
};

TEST_F(RemoteConfigurationTest, LastExperimentStaysUntilTheNextReply) {
    Preferences::SetText("variant", "A");
    Fetch(R"({"variant":"B"})");
    EXPECT_EQ(Chosen(), "/A") << "Firebase isn't initialised";

    FirebaseApplication::Init();
    Run(1);
    Fetch(R"({"experiment":"levels","variant":"B"})");
    EXPECT_EQ(Chosen(), "levels/B");
    for (const char* failure : {"failed", "throttled", "pending"}) {
        Fetch(failure);
        EXPECT_EQ(Chosen(), "levels/B") << failure;
    }
    // An empty reply, unlike a failure, clears the choice. Has is needed here, because a missing
    // key reads as empty text, as "/A" above shows.
    Fetch("");
    EXPECT_FALSE(Preferences::Has("experiment"));
    EXPECT_FALSE(Preferences::Has("variant"));
}

TEST_F(RemoteConfigurationTest, NewPlayerGetsAPermanentSegment) {
    player.UserSegment = eUserSegment::NONE;
    Fetch("");
    const eUserSegment segment = player.UserSegment;
    EXPECT_NE(segment, eUserSegment::NONE);
    // A segment that was drawn again on each start would probably change within ten.
    for (int start = 0; start < 10; ++start) Fetch("");
    EXPECT_EQ(player.UserSegment, segment);
}

}  // namespace
}  // namespace brisklane
