/*
 * Plays through the synchronisation of a player's progress between devices and accounts, against a
 * simulated server that stores one profile and can fail on request. The fixture builds a game
 * whose manager downloads that profile, compares it with the local one, and keeps one of them or
 * asks the player. Tests usually set both sides, start a download, answer the question if one
 * opens, and then check the local level, the stored profile or the number of uploads. Uploads wait
 * for a successful comparison, which isProfileLoaded shows. PlayOn switches devices by switching
 * data folders.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <mutex>

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/identity/AuthStorage.h"
#include "backend/profile/ChoosePlayerProgressionPopup.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "backend/profile/ProfileMerge.h"
#include "backend/session/QuvoBackendService.h"
#include "backend/wire/ProfileBody.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/device/Device.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "foundation/logging/LogChannels.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/texts/TextBrisklane.h"
#include "tests/kit/ChooseProgress.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/PlayerTest.h"

using namespace brisklane;
using kit::LocalServer;

namespace {

// A server that stores the profile of one account. It can simulate errors.
class Cloud {
public:
    std::optional<DataContainer> Profile() const {
        const std::scoped_lock lock(mutex);
        return body.empty() ? std::nullopt : ReadProfileBody(body);
    }
    std::string Value(const char* key) const { return Profile().value_or(DataContainer()).GetValue(key).value_or(""); }
    void Set(const DataContainer& profile) {
        const std::scoped_lock lock(mutex);
        // Changes the stored profile as another device would, but without a request, so Uploads
        // doesn't count it.
        body = WriteProfileBody(profile);
    }
    // Simulates replies that don't come from the server.
    void Fail(std::optional<LocalServer::Response> how, bool once = false) {
        const std::scoped_lock lock(mutex);
        // Applies to downloads of the profile; uploads have their own switch in RefuseUploads. An
        // empty value ends the failure, and with once the first download uses it up.
        failure = std::move(how);
        failsOnce = once;
        isFromServer = false;
    }
    // Simulates errors of the server itself.
    void ReplyWith(LocalServer::Response response) {
        Fail(std::move(response));
        isFromServer = true;
    }
    void RefuseUploads(bool on, int status = 500) {
        const std::scoped_lock lock(mutex);
        // Status 0 means accept, so RefuseUploads(true, 0) refuses nothing;
        // ReturningToTheGameSendsNoOldUpload uses that for its first round.
        refusing = on ? status : 0;
    }
    int Uploads() const {
        return static_cast<int>(std::ranges::count_if(server.Requests(), [](const LocalServer::Request& request) {
            return request.Method == "POST" && request.Target == "/v1.0/profile";
        }));
    }

private:
    LocalServer::Response Serve(const LocalServer::Request& request) {
        const std::scoped_lock lock(mutex);
        const auto refusal = LocalServer::RefuseInvalidToken(request);
        // A reply from something in between, such as a proxy, comes without a look at the token.
        // So an invalid token is refused here unless a failure is set that doesn't come from the
        // server.
        if (refusal && (!failure || isFromServer)) return *refusal;
        if (request.Target.starts_with("/v1.0/auth/"))
            return {.Body = R"({"idToken":"token","idTokenTtl":3600,"refreshToken":"more","user":{"id":"me"}})"};
        if (request.Target != "/v1.0/profile") return {};
        if (request.Method == "POST") {
            if (refusing) return {.Status = refusing};
            body = request.Body;
            return {};
        }
        // With failsOnce the exchange clears the failure while returning it, and the next download
        // gets the stored profile again.
        if (failure) return failsOnce ? *std::exchange(failure, std::nullopt) : *failure;
        return body.empty() ? LocalServer::Response{.Status = 404} : LocalServer::Response{.Body = body};
    }

    mutable std::mutex mutex;
    std::string body;
    int refusing = 0;  // the status for uploads, or 0 to accept them
    std::optional<LocalServer::Response> failure;
    bool failsOnce = false, isFromServer = false;

public:
    // Declared last so that it is created after the state its handler uses and destroyed before
    // it.
    LocalServer server{[this](const LocalServer::Request& request) { return Serve(request); }};
};

// Builds a profile of the account "me". More is a marker: tests look for it to see whose profile
// was loaded when the levels are the same.
DataContainer Played(int level, int coins, const std::string& device = "other", const std::string& more = "") {
    return {{{"CurrentMatchThreeLevel", std::to_string(level)},
             {"CoinsCount", std::to_string(coins)},
             {"More", more},
             {"LastDataSyncDeviceId", device},
             {"QuvoUserID", "me"}}};
}

class CloudProfile : public kit::PlayerTest {
protected:
    CloudProfile() { Begin(); }

    // Does the first steps of the start-up.
    void Begin() {
        SceneObject::Create("Cloud").Add<CloudProfileDataManager>();
        session.serverURL = cloud.server.Address();
        SetTimeout(20);
        session.authIdentityToken.Token = "token";
        session.userID = "me";
        session.isProfileLoaded = false;
        AuthStorage(Log(), {}).StoreIdentity({.User = {.ID = "me"}, .RefreshToken = {"more"}});  // for a restart
    }
    void SetTimeout(double seconds) {
        session.httpRequester =
            std::make_shared<HttpRequester>(Log(std::make_shared<LogChannelConsole>("net", LogLevel::All)),
                                            HttpRequester::Configuration{.Timeout = seconds});
    }
    CloudProfileDataManager& Manager() { return *CloudProfileDataManager::Instance(); }

    // Starts the game on the device with this name.
    void PlayOn(const std::string& device, bool killed = false) {
        // A killed game gets no chance to finish its uploads or to react to replies. Otherwise the
        // outstanding work settles first.
        if (!killed) Settle();
        World::Clear();
        // A device is its own folder below the test's data folder; "." is that folder itself,
        // where the first game of the test ran.
        DataFolder::SetRoot(data.folder / device);
        std::filesystem::create_directories(data.folder / device);
        Restart(true);
        Begin();
    }
    void Sync() { Finish(Manager().DownloadProfileData()); }
    void Settle() {
        // A reply handled in one frame can start another request, so waiting and frames alternate.
        // The frames add up to 20 × 0.001 = 0.02 seconds, so hardly any game time passes.
        for (int turn = 0; turn < 20; ++turn) {
            MainQueue::WaitUntilIdle(std::chrono::seconds(1));
            RunFrame(0.001);
        }
    }
    // Waits for an upload, because it can take a while on a busy machine.
    bool Arrives(const char* key, const std::string& value) {
        return Await([&] { return cloud.Value(key) == value; }, 0.001);
    }
    int ReturnToTheGame() {
        World::SendPaused(true);
        World::SendPaused(false);
        Settle();
        return player.CurrentMatchThreeLevel;
    }
    static ChoosePlayerProgressionPopup* Question() { return Scenes::FindFirst<ChoosePlayerProgressionPopup>(); }
    Task<> SyncUntilQuestion() {
        // The task is returned unfinished: the caller answers with ChooseProgress and then runs it
        // to its end.
        const Task<> sync = Manager().DownloadProfileData();
        EXPECT_TRUE(Await([] { return Question() != nullptr; }, 0.001));
        return sync;
    }
    void Win(int level, int coins) {
        // The progress is stored and, once the profile is loaded, also uploaded. Before that it
        // stays on the device, which gives tests a local side to compare.
        player.CurrentMatchThreeLevel = level;
        player.CoinsCount = coins;
        Store().SyncPendingData();
    }

    Cloud cloud;
    QuvoBackendService& session = Session();
};

}  // namespace

TEST_F(CloudProfile, FollowsThePlayerToOtherDevices) {
    Sync();
    Win(7, 2600);
    PlayOn("tablet");
    Sync();
    EXPECT_EQ(player.CurrentMatchThreeLevel, 7);
    // Changed without a call that saves it: quitting has to store and send it, and FinishUploads
    // waits for that.
    player.CurrentMatchThreeLevel = 9;
    World::SendQuit();
    Manager().FinishUploads();
    EXPECT_EQ(cloud.Value("CurrentMatchThreeLevel"), "9");
    PlayOn("tablet", true);
    Sync();
    EXPECT_EQ(player.CurrentMatchThreeLevel, 9);
    EXPECT_TRUE(Arrives("LastDataSyncDeviceId", Device::UniqueId()));
    // The first device still has level 7 in its folder. Its own last upload was level 7 as well,
    // so the server's 9 is taken without a question.
    PlayOn(".");
    EXPECT_EQ(player.CurrentMatchThreeLevel, 7);
    Sync();
    EXPECT_EQ(player.CurrentMatchThreeLevel, 9) << "nothing was won here since, so don't ask";
}

TEST_F(CloudProfile, StaysUnchangedAfterErrors) {
    // A short timeout, because one of the replies is silent and the download has to give up on it.
    SetTimeout(0.3);
    Win(3, 2100);
    cloud.Set(Played(20, 9000));
    const LocalServer::Response failures[] = {{.Status = 401},    {.Status = 500}, {.Status = 429},
                                              {.Body = "<html>"}, {.Body = ""},    {.Body = R"({"profile":"{"})"},
                                              {.Cut = true},      {.Silent = true}};
    // Each of the eight rounds wins one level: 3 + 8 = 11 at the end. None may upload, although
    // both ways of saving are called, because the server's level 20 would be overwritten.
    for (const auto& failure : failures) {
        cloud.ReplyWith(failure);
        Sync();
        Win(player.CurrentMatchThreeLevel + 1, 2100);
        Store().SyncAllData();
        Settle();
        EXPECT_FALSE(session.isProfileLoaded);
        EXPECT_EQ(cloud.Uploads(), 0);
    }
    EXPECT_EQ(player.CurrentMatchThreeLevel, 11);
    EXPECT_EQ(Store().GetString("QuvoUserID", ""), "");
}

TEST_F(CloudProfile, IsUploadedIfTheServerHasNone) {
    Win(3, 2100);
    // Three ways to say that there is no profile. They apply to downloads, while uploads are still
    // stored.
    for (const LocalServer::Response& none :
         {LocalServer::Response{.Status = 404}, {.Status = 204}, {.Body = "null"}}) {
        cloud.ReplyWith(none);
        // Removes the upload of the previous round, which would otherwise satisfy Arrives at once.
        cloud.Set({});
        Sync();
        EXPECT_TRUE(session.isProfileLoaded);
        EXPECT_TRUE(Arrives("CurrentMatchThreeLevel", "3"));
        EXPECT_EQ(cloud.Value("QuvoUserID"), "me");
        EXPECT_EQ(cloud.Value("AppVersion"), "");
    }
}

TEST_F(CloudProfile, IsUploadedEvenIfTheTokenHasExpired) {
    Win(3, 2100);
    // The first download gets the 401. The one after it finds nothing stored and gets 404, which
    // allows the upload.
    cloud.Fail(LocalServer::Response{.Status = 401}, true);
    Sync();
    EXPECT_TRUE(session.isProfileLoaded);
    EXPECT_TRUE(Arrives("CurrentMatchThreeLevel", "3"));
}

TEST(ProfileMergeTest, ChoosesTheResultThatLosesNothing) {
    using enum ProfileMerge;
    const DataContainer fresh, level5 = Played(5, 2000, "here");
    DataContainer building = fresh;
    building.DataItemList.push_back({"CurrentTaskNames", "fountain"});
    DataContainer foreign = level5;
    foreign.Find("QuvoUserID")->DataValue = "somebody";
    DataContainer customer = Played(2, 1150);
    customer.DataItemList.push_back({"TotalIAPCount", "1"});
    // A local Uploads value below the server's means that this device has gone back to an older
    // state: with different progress, 9 against 10 leads to a question, while equal values don't.
    const auto counted = [](DataContainer profile, const char* uploads) {
        profile.DataItemList.push_back({"Uploads", uploads});
        return profile;
    };
    const DataContainer level9 = Played(9, 1, "here");
    // The note records what "here" uploaded last and begins with level and coins. With "5 2000 1"
    // the local level 5 with 2000 coins hasn't changed since, so the server's level 7 is taken;
    // with "4 2000 1" both sides went on, so the player is asked.
    const auto uploaded = [](DataContainer profile, const char* note) {
        profile.DataItemList.push_back({LastUploadKey("here"), note});
        return profile;
    };
    // For another device, the same level and coins count as equal: 2000 against 2000 takes the
    // server's profile, and 2001 asks. A guest's first level gives way to an older account without
    // a question, but not if something was bought. A level that is no number counts as no
    // progress.
    const struct {
        const char* what;
        DataContainer server, local;
        ProfileMerge merge;
        ProgressOwner owner = ProgressOwner::Player;
    } cases[] = {
        {"nobody has uploaded it", Played(9, 1, ""), level5, KeepLocal},
        {"new here, played there", Played(5, 2000), fresh, BeginWithServer},
        {"new here, only bought there", Played(1, 9000), fresh, BeginWithServer},
        {"new on both sides", Played(1, 2000), fresh, KeepLocal},
        {"started building here", Played(5, 2000), building, AskPlayer},
        {"this device, this account", level9, level5, KeepLocal},
        {"this device, all of it sent", counted(level9, "7"), counted(level5, "7"), KeepLocal},
        {"this device, an older state", counted(level9, "10"), counted(level5, "9"), AskPlayer},
        {"this device, a state from before the count", counted(level9, "1"), level5, AskPlayer},
        {"this device, an older state, as far", counted(level5, "10"), counted(level5, "9"), TakeServer},
        {"this device, an older state, the same level", counted(uploaded(Played(5, 1, "here"), "5 1 1"), "10"),
         counted(uploaded(level5, "5 2000 1"), "9"), AskPlayer},
        {"this device, another account", level9, foreign, AskPlayer},
        {"another device, as far", Played(5, 2000), level5, TakeServer},
        {"another device, elsewhere", Played(5, 2001), level5, AskPlayer},
        {"only played on another device since", uploaded(Played(7, 2000), "5 2000 1"), level5, TakeServer},
        {"only opened on another device since", uploaded(Played(5, 2000), "5 2000 1"), level9, KeepLocal},
        {"played on both", uploaded(Played(7, 2000), "4 2000 1"), level5, AskPlayer},
        {"replaced on another device", uploaded(Played(3, 2000), "5 2000 1"), level5, AskPlayer},
        {"a guest and an account without progress", Played(1, 2000), level5, KeepLocal, ProgressOwner::Guest},
        {"a guest and an older account", Played(9, 1), level5, AskPlayer, ProgressOwner::Guest},
        {"a guest's first level and an older account", Played(9, 1), Played(2, 150), TakeServer, ProgressOwner::Guest},
        {"a guest's first level and a purchase", Played(9, 1), customer, AskPlayer, ProgressOwner::Guest},
        {"a new account", {}, level5, AskPlayer, ProgressOwner::Left},
        {"the next player's own progress", Played(3, 2000), level5, TakeServer, ProgressOwner::Left},
        {"two accounts of one player", Played(3, 2000), level5, AskPlayer, ProgressOwner::Linked},
        {"no number", Played(5, 2000, "other", ""), {{{"CurrentMatchThreeLevel", "x"}}}, BeginWithServer},
    };
    for (const auto& one : cases)
        EXPECT_EQ(CompareProfiles(one.server, one.local, "here", "me", one.owner), one.merge) << one.what;
}

TEST_F(CloudProfile, IsReplacedIfThePlayerChoosesTheServersProgress) {
    Win(3, 2100);
    cloud.Set(Played(20, 9000, "other", "kept"));
    int discarded = 0, replaced = 0;
    // The handlers record the level at the moment of the event: 3 shows that the first one runs
    // before the replacement, 20 that the second runs after it.
    Manager().LocalProgressDiscarded.Add([&] { discarded = player.CurrentMatchThreeLevel; });
    Manager().ProfileReplaced.Add([&] { replaced = player.CurrentMatchThreeLevel; });
    const Task<> sync = SyncUntilQuestion();
    EXPECT_FALSE(session.isProfileLoaded);
    EXPECT_FALSE(Question()->continueButton->IsActiveSelf());
    EXPECT_FALSE(Question()->notNowButton->IsActiveSelf()) << "there is no other account to return to";
    // A second download during the question must not open another one; it ends together with the
    // first.
    const Task<> again = Manager().DownloadProfileData();  // the player left the game and came back

    kit::ChooseProgress(ProgressionType::Server);
    RunUntilDone(sync);
    EXPECT_TRUE(again.IsDone());
    EXPECT_EQ(discarded, 3);
    EXPECT_EQ(replaced, 20);
    EXPECT_EQ(Store().GetString("More", ""), "kept");
    Settle();
    EXPECT_FALSE(Question());
    EXPECT_TRUE(Scenes::IsLoaded("splash"));
    EXPECT_TRUE(Arrives("LastDataSyncDeviceId", Device::UniqueId()));

    // Killing skips the last Settle: the chosen profile has to be on disk by now, and the next
    // comparison must not ask again.
    PlayOn(".", true);  // killed right afterwards
    EXPECT_EQ(player.CurrentMatchThreeLevel, 20);
    Sync();
    EXPECT_EQ(player.CurrentMatchThreeLevel, 20);
}

TEST_F(CloudProfile, IsUploadedIfThePlayerChoosesTheLocalProgress) {
    Store().SetString("PlayerName", "Hanna");
    Win(3, 2100);
    DataContainer there = Played(20, 9000);
    // The server's profile holds one order of its own and one that it was still bringing from
    // elsewhere. Both must move to the local OrdersToBring when the local progress is kept.
    there.DataItemList.push_back({"Orders", R"([{"ProductId":"coins","TransactionId":"there"}])"});
    there.DataItemList.push_back({"OrdersToBring", R"([{"ProductId":"coins","TransactionId":"on a third device"}])"});
    cloud.Set(there);
    std::string paid;
    // Read inside the event, so the orders must be merged before ProfileKept is raised.
    Manager().ProfileKept.Add([&] { paid = Store().GetString("OrdersToBring", ""); });
    const Task<> sync = SyncUntilQuestion();
    kit::ChooseProgress(ProgressionType::Local);
    RunUntilDone(sync);
    EXPECT_THAT(paid, testing::AllOf(testing::HasSubstr("there"), testing::HasSubstr("on a third device")))
        << "the player gets the goods at once";
    EXPECT_TRUE(Arrives("CurrentMatchThreeLevel", "3"));
    const auto isNameSent = [](const LocalServer::Request& request) {
        return request.Target == "/v1.0/player" && request.Body.find("Hanna") != std::string::npos;
    };
    EXPECT_TRUE(Await([&] { return std::ranges::any_of(cloud.server.Requests(), isNameSent); }, 0.001));
    EXPECT_EQ(player.CurrentMatchThreeLevel, 3);
    EXPECT_FALSE(Scenes::IsLoaded("splash"));
}

// This happens after a backup was restored, or if the disk was full.
TEST_F(CloudProfile, RestoredBackupOverwritesNothingWithoutAsking) {
    for (const ProgressionType chosen : {ProgressionType::Server, ProgressionType::Local}) {
        const std::string device = chosen == ProgressionType::Server ? "phone" : "tablet";
        cloud.Set({});
        PlayOn(device);
        Sync();
        Win(30, 2000);
        EXPECT_TRUE(Arrives("CurrentMatchThreeLevel", "30"));
        Settle();
        // Taken at level 30 and put back after level 33 was uploaded, so the device then holds an
        // older state than its own last upload.
        const std::string backup = ReadFile(data.folder / device / "data.bin").value();
        Win(33, 6500);
        EXPECT_TRUE(Arrives("CurrentMatchThreeLevel", "33"));
        Settle();
        ReplaceFile(data.folder / device / "data.bin", backup);
        PlayOn(device, true);
        ASSERT_EQ(player.CurrentMatchThreeLevel, 30);

        const Task<> sync = SyncUntilQuestion();
        EXPECT_EQ(cloud.Value("CurrentMatchThreeLevel"), "33");
        kit::ChooseProgress(chosen);
        RunUntilDone(sync);
        const int level = chosen == ProgressionType::Server ? 33 : 30;
        EXPECT_TRUE(Arrives("CurrentMatchThreeLevel", std::to_string(level)));
        // The answer has to last: Sync would not finish if the question came back.
        PlayOn(device);
        Sync();
        EXPECT_EQ(player.CurrentMatchThreeLevel, level);
    }
}

TEST_F(CloudProfile, PlayerIsWarnedBeforeAGameIsDeleted) {
    using enum ProgressionType;
    using enum ProgressOwner;
    // The choice deletes the other progress. With owner Player a warning is due if that is the
    // higher level, such as Local with 61 online and 4 here. Linked with Server needs none, as the
    // local progress stays in its account. Linked with Local warns even at 4 against 61, because
    // the player's own level 4 would go, while level 1 counts as a new game and needs no warning.
    const struct {
        const char* what;
        int server, local;
        ProgressOwner owner;
        ProgressionType choice;
        bool isWarned;
    } cases[] = {
        {"older progress here", 61, 4, Player, Local, true},
        {"older progress online", 4, 61, Player, Server, true},
        {"the higher level", 61, 4, Player, Server, false},
        {"the same level", 4, 4, Player, Local, false},
        {"the other progress stays in its account", 4, 61, Linked, Server, false},
        {"another account's progress replaces the player's own", 61, 4, Left, Local, true},
        {"another account's progress has the higher level, but isn't the player's", 4, 61, Linked, Local, true},
        {"another account's progress, and a new game", 1, 61, Left, Local, false},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        const auto at = [](int level) { return Played(level, UserData::DEF_COINS); };
        const Task<ProgressionType> chosen =
            ChoosePlayerProgressionPopup::Ask(at(one.server), at(one.local), one.owner, false);
        // Weak, because the popup may be gone after OnContinue, and the check below has to notice
        // that.
        const WeakRef question = ChoosePlayerProgressionPopup::Instance();
        const std::string asked = question->message->stringID;
        (one.choice == Server ? question->server : question->local)->toggle->SetOn(true);
        // The first press either ends the question or turns it into the warning, in which case
        // chosen isn't done yet.
        question->OnContinue();
        EXPECT_EQ(!chosen.IsDone(), one.isWarned);
        if (question) {
            EXPECT_NE(question->message->stringID, asked);
            const int deleted = one.choice == Server ? one.local : one.server;
            const std::string& warning = question->message->TextObj().text;
            EXPECT_TRUE(warning.starts_with(fmt::format("This deletes level {}.", deleted))) << warning;
            (one.choice == Server ? question->local : question->server)->toggle->SetOn(true);
            EXPECT_EQ(question->message->stringID, asked) << "the warning was about the other choice";
            kit::ChooseProgress(one.choice);
        }
        EXPECT_EQ(Finish(chosen), one.choice);
    }
}

TEST_F(CloudProfile, PurchasesAreKeptWithEitherChoice) {
    for (const ProgressionType kept : {ProgressionType::Server, ProgressionType::Local}) {
        PlayOn(kept == ProgressionType::Server ? "phone" : "tablet");
        Win(3, 2100);
        const std::string both = R"({"ProductId":"coins","TransactionId":"both"})";
        Store().SetString("Orders", "[" + both + R"(,{"ProductId":"coins","TransactionId":"here"}])");
        DataContainer there = Played(20, 9000);
        there.DataItemList.push_back({"Orders", "[" + both + R"(,{"ProductId":"pass","TransactionId":"there"}])"});
        cloud.Set(there);
        const Task<> sync = SyncUntilQuestion();
        kit::ChooseProgress(kept);
        RunUntilDone(sync);
        // Keeping one profile means bringing the orders of the other: with Server kept, "here" is
        // brought and "there" isn't.
        const bool fromHere = kept == ProgressionType::Server;
        const auto brought = [this](const char* order) {
            return cloud.Value("OrdersToBring").find(order) != std::string::npos;
        };
        // The quotes around the id matter, because the word there contains here.
        EXPECT_TRUE(Await([&] { return brought(fromHere ? "\"here\"" : "\"there\""); }, 0.001));
        EXPECT_FALSE(brought(fromHere ? "\"there\"" : "\"here\""));
        EXPECT_FALSE(brought("both"));
    }
}

// Two computers have the same device id, because somebody has copied the data folder.
TEST_F(CloudProfile, PurchaseOfACopiedDeviceIsKept) {
    Sync();
    Win(3, 2100);
    Settle();
    // The device id is this device's own and the level is the same, but the 1000 extra coins and
    // the order were never part of the local game. Sync ends without a question, and the order
    // must still be brought over.
    DataContainer there = Played(3, 3100, Device::UniqueId());
    there.DataItemList.push_back({"Orders", R"([{"ProductId":"coins","TransactionId":"there"}])"});
    cloud.Set(there);
    Sync();
    EXPECT_TRUE(Await([this] { return cloud.Value("OrdersToBring").find("there") != std::string::npos; }, 0.001));
}

TEST_F(CloudProfile, FormerAccountChangesNothing) {
    Win(3, 2100);
    cloud.Set(Played(20, 9000));
    const Task<> sync = SyncUntilQuestion();
    // The account ends while the question is open, so the answer no longer applies: nothing is
    // replaced, loaded or uploaded.
    session.account.End();
    kit::ChooseProgress(ProgressionType::Server);
    RunUntilDone(sync);
    Settle();
    EXPECT_EQ(player.CurrentMatchThreeLevel, 3);
    EXPECT_FALSE(session.isProfileLoaded);
    EXPECT_EQ(cloud.Uploads(), 0);

    cloud.Set(Played(3, 2100, Device::UniqueId()));
    // This download belongs to the account that ends next. The following Sync needs its own
    // comparison and can't join the old one.
    const Task<> old = Manager().DownloadProfileData();
    session.account.End();
    Sync();
    EXPECT_TRUE(session.isProfileLoaded) << "compared for the new account";
    EXPECT_TRUE(Arrives("LastDataSyncDeviceId", Device::UniqueId()));

    Settle();
    const int uploads = cloud.Uploads();
    Win(4, 2100);
    Win(5, 2100);  // waits for the reply to the previous upload
    // Level 4 is already on its way and counts as one upload. Level 5 is still waiting and must be
    // dropped with the account, so the server keeps 4.
    session.account.End();
    Settle();
    EXPECT_EQ(cloud.Uploads(), uploads + 1);
    EXPECT_EQ(cloud.Value("CurrentMatchThreeLevel"), "4");
}

TEST_F(CloudProfile, IsComparedAgainAtEachReturnToTheGame) {
    cloud.Set(Played(8, 2000));
    EXPECT_EQ(ReturnToTheGame(), 1) << "there is no account yet";
    AccountLinks().AuthServiceInitialise();
    Manager().SocialAuthInProgress = true;
    EXPECT_EQ(ReturnToTheGame(), 1) << "closing a sign-in screen doesn't count";
    Manager().SocialAuthInProgress = false;
    EXPECT_EQ(ReturnToTheGame(), 8);
    EXPECT_TRUE(Scenes::IsLoaded("splash")) << "the home screen showed a new player";
}

// The progress is saved online before somebody else signs in.
TEST_F(CloudProfile, ReplacingItDoesNotEndASignIn) {
    Win(3, 2100);
    cloud.Set(Played(3, 2100));
    // Same level, same coins, another device: the server's profile is taken without a question.
    // That leads to the splash scene, which has to wait until the sign-in is over.
    Manager().SocialAuthInProgress = true;
    Sync();
    Settle();
    EXPECT_TRUE(session.isProfileLoaded);
    EXPECT_FALSE(Scenes::IsLoaded("splash"));
    Manager().SocialAuthInProgress = false;
    Settle();
    EXPECT_TRUE(Scenes::IsLoaded("splash"));
}

// The phone slept during an upload, while the player continued on a tablet.
TEST_F(CloudProfile, ReturningToTheGameSendsNoOldUpload) {
    // Status 0 accepts the first upload and 401 refuses it. Either way the second one, level 5,
    // must not be sent when the game returns.
    for (const int status : {0, 401}) {
        PlayOn("phone" + std::to_string(status));
        AccountLinks().AuthServiceInitialise();
        cloud.Set({});
        Sync();
        Settle();
        cloud.RefuseUploads(true, status);
        const int uploads = cloud.Uploads();
        Win(4, 2100);
        Win(5, 2100);  // waits for the reply to the previous upload
        while (cloud.Uploads() == uploads) MainQueue::WaitForOutsideWork(std::chrono::milliseconds(10));
        MainQueue::WaitUntilIdle(std::chrono::seconds(1));
        cloud.RefuseUploads(false);
        cloud.Set(Played(40, 9000));
        World::SendPaused(false);
        EXPECT_TRUE(Await([] { return Question() != nullptr; }, 0.001));
        EXPECT_EQ(cloud.Value("CurrentMatchThreeLevel"), "40");
        kit::ChooseProgress(ProgressionType::Server);
        Settle();
        EXPECT_EQ(player.CurrentMatchThreeLevel, 40);
    }
}

TEST_F(CloudProfile, ProfileOfAnotherDeviceIsLoadedOnReturn) {
    AccountLinks().AuthServiceInitialise();
    Win(8, 2000);
    cloud.Set(Played(8, 2000, "other", "as far"));
    EXPECT_EQ(ReturnToTheGame(), 8);
    // Both levels are 8, so this marker is what proves that the server's profile was loaded.
    EXPECT_EQ(Store().GetString("More", ""), "as far");
    EXPECT_TRUE(Scenes::IsLoaded("splash"));
}

TEST_F(CloudProfile, AsksOnlyOnceEvenIfUploadsFail) {
    Win(3, 2100);
    cloud.Set(Played(20, 9000));
    cloud.RefuseUploads(true);
    const Task<> sync = SyncUntilQuestion();
    kit::ChooseProgress(ProgressionType::Server);
    RunUntilDone(sync);
    // Progress made after the choice, while the server still holds the old profile. If the choice
    // weren't remembered, the next Sync would stop at a question.
    player.CurrentMatchThreeLevel = 21;
    World::SendQuit();
    PlayOn(".");
    Sync();
    EXPECT_EQ(player.CurrentMatchThreeLevel, 21);
    cloud.RefuseUploads(false);
    Sync();
    EXPECT_TRUE(Arrives("CurrentMatchThreeLevel", "21"));
}

TEST_F(CloudProfile, UploadIsRepeatedUntilTheServerHasIt) {
    Sync();
    cloud.RefuseUploads(true);
    Win(5, 2000);
    Settle();
    EXPECT_NE(cloud.Value("CurrentMatchThreeLevel"), "5");
    cloud.RefuseUploads(false);
    // Frames of one second let the delay before a repeat pass.
    EXPECT_TRUE(Await([this] { return cloud.Value("CurrentMatchThreeLevel") == "5"; }, 1))
        << "repeated without another change";

    cloud.RefuseUploads(true);
    Win(6, 2000);
    Settle();
    cloud.RefuseUploads(false);
    // Here the frames are tiny, so the repeat has to come from this event and not from the passing
    // of time.
    NetworkConnectionListener::Instance().InternetAvailabilityChanged(true);
    EXPECT_TRUE(Await([this] { return cloud.Value("CurrentMatchThreeLevel") == "6"; }, 0.001))
        << "the connection is back";
}

// "Claim" saves the progress first, and covers the screen until then.
TEST_F(CloudProfile, SavingGivesUpAfterTheFirstMissingReply) {
    Sync();
    Settle();
    cloud.RefuseUploads(true);
    const std::size_t requests = cloud.server.Requests().size();
    EXPECT_FALSE(Finish(Manager().SaveOnline()));
    // Exactly one more request, so SaveOnline returns after the first refusal; a later call can
    // succeed.
    EXPECT_EQ(cloud.server.Requests().size(), requests + 1);
    cloud.RefuseUploads(false);
    EXPECT_TRUE(Finish(Manager().SaveOnline()));
}

TEST_F(CloudProfile, ChoiceAppliesOnlyToTheProfilesThatWereShown) {
    Win(3, 2100);
    cloud.Set(Played(20, 9000));
    const Task<> sync = SyncUntilQuestion();
    cloud.Set(Played(40, 9000));  // another device plays on while the player is asked
    // Level 40 was not among the profiles shown, so keeping the local one has to lead to a new
    // question and not to an upload.
    kit::ChooseProgress(ProgressionType::Local);
    EXPECT_TRUE(Await([] { return Question() != nullptr; }, 0.001));
    EXPECT_EQ(cloud.Value("CurrentMatchThreeLevel"), "40");
    kit::ChooseProgress(ProgressionType::Server);
    RunUntilDone(sync);
    EXPECT_EQ(player.CurrentMatchThreeLevel, 40);
}

// A proxy may send any reply about the profile, once or for a while.
TEST_F(CloudProfile, NewPhoneKeepsTheProgressOfTheOldOne) {
    for (const int status : {404, 403, 410})
        for (const bool once : {true, false}) {
            SCOPED_TRACE(std::to_string(status) + (once ? " once" : ""));
            PlayOn("phone" + std::to_string(status) + (once ? "once" : ""));
            Win(3, 2100);
            cloud.Set(Played(60, 777));
            // A 404 looks like an account without a profile. In the rounds with once, uploads are
            // accepted at the same time, so a game that believed the first 404 would overwrite
            // level 60 with 3.
            cloud.Fail(LocalServer::Response{.Status = status}, once);
            cloud.RefuseUploads(!once, status);
            Manager().DownloadProfileData();
            Settle();
            cloud.Fail({});
            cloud.RefuseUploads(false);
            const Task<> sync = SyncUntilQuestion();
            EXPECT_EQ(cloud.Value("CurrentMatchThreeLevel"), "60");
            kit::ChooseProgress(ProgressionType::Server);
            RunUntilDone(sync);
            EXPECT_EQ(player.CurrentMatchThreeLevel, 60);
        }
}

TEST_F(CloudProfile, ChoiceAppliesWhileOffline) {
    for (const ProgressionType chosen : {ProgressionType::Server, ProgressionType::Local})
        for (const LocalServer::Response& line : {LocalServer::Response{.Cut = true}, {.Status = 404}})
            for (const bool playsOn : {false, true}) {
                const bool isServer = chosen == ProgressionType::Server;
                // A name such as local404on gives each combination a folder of its own, so it
                // starts as a new device.
                const std::string what =
                    std::string(isServer ? "server" : "local") + std::to_string(line.Status) + (playsOn ? "on" : "");
                SCOPED_TRACE(what);
                cloud.Set(Played(20, 9000));
                PlayOn(what);
                Win(3, 2100);
                const Task<> sync = SyncUntilQuestion();
                const int uploads = cloud.Uploads();
                // Only downloads fail: Serve would still accept an upload. The unchanged count
                // below therefore shows that the game doesn't upload before it could download and
                // compare again.
                cloud.Fail(line);
                kit::ChooseProgress(chosen);
                RunUntilDone(sync);
                EXPECT_EQ(player.CurrentMatchThreeLevel, isServer ? 20 : 3);
                Win(isServer ? 21 : 4, 2100);
                Settle();
                EXPECT_EQ(cloud.Uploads(), uploads);

                // A profile that the earlier choice didn't cover, so a question is due. Without it
                // the remembered choice is enough.
                if (playsOn) cloud.Set(Played(40, 9000));  // the other device
                cloud.Fail({});
                PlayOn(what);
                if (playsOn) {
                    const Task<> again = SyncUntilQuestion();
                    EXPECT_EQ(cloud.Value("CurrentMatchThreeLevel"), "40");
                    kit::ChooseProgress(ProgressionType::Local);
                    RunUntilDone(again);
                } else {
                    Sync();
                    EXPECT_FALSE(Question());
                }
                EXPECT_TRUE(Arrives("CurrentMatchThreeLevel", isServer ? "21" : "4"));
            }
}

TEST_F(CloudProfile, SurvivesAKillAtAnyTime) {
    // Kills the game after 0 to 11 frames of the download, so that it is interrupted at a
    // different stage in each round.
    for (int frames = 0; frames < 12; ++frames) {
        cloud.Set(Played(8, 2000, "other", "kept"));
        PlayOn("device" + std::to_string(frames));
        const Task<> sync = Manager().DownloadProfileData();
        for (int frame = 0; frame < frames; ++frame) {
            // Gives a reply up to 20 ms to arrive, so that the next frame has something to work
            // on.
            MainQueue::WaitForOutsideWork(std::chrono::milliseconds(20));
            RunFrame(0.001);
        }
        PlayOn("device" + std::to_string(frames), true);
        Sync();
        Settle();
        // Wherever it stopped, neither side may lose the marker: not the device, and not the
        // server through an upload of the new game.
        EXPECT_EQ(Store().GetString("More", ""), "kept");
        EXPECT_TRUE(Arrives("More", "kept"));
    }
}
