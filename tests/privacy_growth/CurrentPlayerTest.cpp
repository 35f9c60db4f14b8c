/*
 * Plays one device through five players in a row and checks, after each start and after each
 * deleted profile, what the advertising, attribution, login and support services were last told.
 * The whole game runs through Start() from FirstQuestionsTest, while Simulation::Calls() records
 * what reaches the services. Last() and IsLater() reduce that record to its latest entries, so the
 * calls of earlier players don't disturb the checks. The list of former identifiers grows from
 * round to round, and none of them may turn up in the reports that still wait on the device.
 */
#include <gmock/gmock.h>

#include "analytics/Analytics.h"
#include "analytics/PipelineState.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Json.h"
#include "game/profile/CurrentPlayer.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "privacy_growth/audience/AudienceManager.h"
#include "sdk/AdvertisingIdHelper.h"
#include "sdk/SimulatedAds.h"
#include "social/accounts/AccountReset.h"
#include "social/accounts/BackendServiceManager.h"
#include "tests/privacy_growth/FirstQuestionsTest.h"

namespace brisklane {
namespace {

using testing::HasSubstr;
using testing::Not;

struct Person {
    const char* name;
    int age;
    bool agrees;
};

class CurrentPlayerTest : public FirstQuestionsTest {
protected:
    CurrentPlayerTest() { services.SetBehaviour("503", "/v1.0/analytics"); }  // keeps all reports on the device

    void Play(const char* scene, const Person& person) {
        Start(scene, person.age, person.agrees);
        Run(2);
    }
    void DeleteProfile() {
        ASSERT_TRUE(Finish(Account().DeleteProfile()));
        DeletePlayerData();
    }

    // Returns the last value that a service received under a name, such as "ads setUserId" or "ads setMetaData
    // is_child_directed".
    static std::string Last(const std::string& what) {
        std::string last = "never set";
        for (const Simulation::Call& call : Simulation::Calls()) {
            // The value of an argument called key or name becomes part of the name, and the others
            // are joined as JSON. A setMetaData call with the key is_child_directed and the value
            // "true" is thus found as "ads setMetaData is_child_directed" and returns
            // value="true", with the quotes.
            std::string name = call.service + " " + call.name, said;
            for (const auto& [key, value] : call.arguments)
                if (key == "key" || key == "name")
                    name += " " + PlainText(value);
                else
                    said += (said.empty() ? "" : " ") + key + "=" + WriteJson(value);
            if (name == what) last = said;
        }
        return last;
    }
    // True if `one` was called after `other`.
    static bool IsLater(const std::string& one, const std::string& other) {
        // Stays empty if neither was called, so the result is then false. The service isn't
        // compared, only the name of the call.
        std::string last;
        for (const Simulation::Call& call : Simulation::Calls())
            if (call.name == one || call.name == other) last = call.name;
        return last == one;
    }
    static std::string Audience(const char* key) {
        const auto& known = AudienceManager::Instance().GetAudienceParams();
        return known.contains(key) ? known.at(key) : "";
    }
    static std::string WaitingReports() { return WriteJson(PipelineState::Now().PendingEvents); }
};

TEST_F(CurrentPlayerTest, ServicesHearOnlyAboutTheCurrentPlayer) {
    const Person people[] = {{"an adult who agrees", 34, true},
                             {"a child", 9, true},
                             {"another adult who agrees", 41, true},
                             {"an adult who refuses", 52, false},
                             {"one more who agrees", 23, true}};
    std::vector<std::string> former;
    const char* scene = "presplash";
    for (const Person& person : people) {
        SCOPED_TRACE(person.name);
        // std::exchange hands over "presplash" once and leaves "splash" behind, so only the very
        // first start goes through the presplash scene.
        Play(std::exchange(scene, "splash"), person);
        if (former.empty()) {
            StartAnalytics();
            Play(scene, person);
        }
        const std::string account = Session().userID;
        // Agreeing isn't enough: the player aged 9 agrees and still counts as untracked.
        const bool isChild = person.age < 16, isTracked = person.agrees && !isChild;
        if (isChild) {  // the child's profile contains an older consent
            // This consent must change nothing, because isTracked is false for a child and the
            // checks below rely on it.
            Player().SetGDPRConsent(true);
            CurrentPlayer::Instance().ConsentChanged();
        }
        const std::string quoted = '"' + account + '"';
        const auto flag = [](bool on) { return std::string(on ? "true" : "false"); };
        const auto said = [&](bool on) { return "value=\"" + flag(on) + '"'; };

        EXPECT_EQ(Last("ads setUserId"), "id=" + quoted);
        EXPECT_EQ(SimulatedAds::Instance().AppKey(), isChild ? "simulated-child" : "simulated-adult");
        EXPECT_EQ(Last("ads setMetaData is_child_directed"), said(isChild));
        EXPECT_EQ(Last("ads setMetaData is_deviceid_optout"), said(!isTracked));
        EXPECT_THAT(Last("ads setSegment"), HasSubstr("age=" + std::to_string(person.age) + " "));
        EXPECT_EQ(Last("attribution setCustomUserId"), former.empty() ? "never set"
                                                       : isTracked    ? "id=" + quoted
                                                                      : "id=\"\"");
        // True in the rounds of the child and of the adult who refuses. For the adults after them,
        // resumeAllTracking must come later than the last stopAllTracking.
        EXPECT_EQ(IsLater("stopAllTracking", "resumeAllTracking"), !former.empty() && !isTracked);
        EXPECT_EQ(Last("facebook set user"), "id=" + quoted);
        EXPECT_EQ(Last("facebook data processing").find("LDU") == std::string::npos, isTracked);
        EXPECT_EQ(Last("support login"), "userId=" + quoted);
        EXPECT_EQ(Last("platform user_id"), "value=" + quoted);
        EXPECT_EQ(Audience("age"), std::to_string(person.age));
        EXPECT_EQ(Audience("coppa"), flag(isChild));
        EXPECT_THAT(WaitingReports(), HasSubstr(account));
        if (!isTracked) EXPECT_THAT(WaitingReports(), Not(HasSubstr(AdvertisingIdHelper::Instance().Id())));
        for (const std::string& gone : former) EXPECT_THAT(WaitingReports(), Not(HasSubstr(gone)));

        const auto savedValue = [](const char* key) { return CustomDataManager::Instance()->GetString(key, "?"); };
        // Read before the profile is deleted, because the saved values belong to this player only
        // until then. From here on, the list includes the current player, so the last loop of the
        // round checks that this one's reports are gone too.
        former.insert(former.end(), {account, savedValue("PlayerName"), savedValue("ProfileUniqueID")});
        DeleteProfile();
        EXPECT_NE(Last("ads setUserId"), "id=" + quoted);
        EXPECT_EQ(Last("ads setMetaData is_child_directed"), said(true)) << "the new player has no age yet";
        EXPECT_EQ(Last("facebook set user"), "id=\"\"");
        EXPECT_TRUE(IsLater("logout", "login"));
        EXPECT_TRUE(IsLater("forget_user", "user_id"));
        EXPECT_EQ(Audience("age"), "");
        for (const std::string& gone : former) EXPECT_THAT(WaitingReports(), Not(HasSubstr(gone)));
    }
}

}  // namespace
}  // namespace brisklane
