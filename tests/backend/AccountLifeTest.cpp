/*
 * Plays through the life of a player's account, from the first guest to linking, switching, moving
 * between servers and deletion, with a server that can be told to fail. Start and StartWithProfile
 * begin a session and return the player's id, which is empty if there is no account;
 * services->SetBehaviour chooses how the server or one path replies, until "up" ends the trouble.
 * A kit::TestClient sends requests past the game, as another device or player would. Most tests
 * therefore cause a trouble, act, end the trouble, and then compare the id, the progress and the
 * server's data.
 */
#include "tests/backend/AccountLifeTest.h"

#include <gmock/gmock.h>

#include "backend/identity/DefaultAuthService.h"
#include "backend/wire/ProfileBody.h"
#include "backend/wire/TeamRecords.h"
#include "engine/scene/World.h"
#include "game/profile/CurrentPlayer.h"
#include "server/framework/Router.h"
#include "social/accounts/ConnectAccount.h"
#include "tests/kit/ChooseProgress.h"
#include "tests/kit/Somebody.h"

using namespace brisklane;

TEST_F(AccountLifeTest, GuestLinksAProviderAndSwitchesAccounts) {
    const std::string guest = Start();
    ASSERT_NE(guest, "");
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LINKED);
    EXPECT_EQ(Start(), guest);
    EXPECT_TRUE(AccountLinks().HasProvider(AuthProvider::GoogleSignIn));
    services->SetBehaviour("offline");
    Clock::SimulateSleep(std::chrono::hours(2));  // the token expires
    // The id is kept on the device, so a start without a connection and with an expired token
    // still finds the guest. Linking needs the server, so it fails and must leave the account as
    // it was.
    EXPECT_EQ(Start(), guest);
    EXPECT_EQ(LinkWithGoogle("bob"), AccountResult::FAILED);
    services->SetBehaviour("up");
    EXPECT_EQ(Start(), guest);

    // On another device, the provider's account is linked to Bob.
    const kit::TestClient bob = kit::Somebody("google:bob");
    // Bob's sign-in already belongs to an account, so the game enters that account instead of
    // linking. The same happens with "ann" below, which leads back to the guest because it was
    // linked at the beginning.
    EXPECT_EQ(LinkWithGoogle("bob"), AccountResult::ACCOUNT_LOGIN);
    EXPECT_EQ(Session().userID, bob.id);
    EXPECT_EQ(Start(), bob.id);
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LOGIN);
    EXPECT_EQ(Start(), guest);
}

TEST_F(AccountLifeTest, IdleDeviceDoesNotReplaceNewerProgress) {
    // Asks the server directly, so the result doesn't depend on what the game believes it has
    // uploaded.
    const auto levelOnServer = [this] {
        return ReadProfileBody(Self().Request("GET", "/v1.0/profile").Content)->GetValue("CurrentMatchThreeLevel");
    };
    const auto upload = [this](int level) {
        player.CurrentMatchThreeLevel = level;
        Store().SyncAllData();
        CloudProfileDataManager::Instance()->FinishUploads();
    };
    std::string replaced;
    // Collects the If-Match headers, with which an upload names the version that it replaces. The
    // listener refers to a local variable, so it is removed before the later part of the test.
    services->SetListener([&replaced](const server::Exchange& exchange) {
        const auto header = exchange.request.headers.find("if-match");
        if (header != exchange.request.headers.end()) replaced += header->second + "\n";
    });
    StartWithProfile();
    // The server stores level 2, but the game doesn't hear of it. The upload of level 3 then meets
    // a version that the game doesn't know, and must recognise it as its own instead of treating
    // it as another device's progress.
    services->SetBehaviour("lost", "/v1.0/profile");
    upload(2);
    services->SetBehaviour("up");
    upload(3);
    EXPECT_EQ(levelOnServer(), "3") << "the lost reply was about this device's own upload";
    services->SetListener({});
    EXPECT_THAT(replaced, testing::StartsWith("\"")) << "the list must not contain empty elements";
    waitsForOutsideWork = true;
    for (int second = 0; second < 60; ++second) RunFrame(1);  // the game retries once after the lost reply

    // This time the newer version names another device. The upload of level 3 must not replace
    // level 9, and the game has to ask the player which progress to keep.
    const DataContainer played{{{"CurrentMatchThreeLevel", "9"}, {"LastDataSyncDeviceId", "other"}}};
    ASSERT_EQ(Self().Post("/v1.0/profile", WriteProfileBody(played)), 200);
    upload(3);
    EXPECT_EQ(levelOnServer(), "9");
    Session().Retry.Add(RepairAccount);  // as on the home screen
    EXPECT_TRUE(Await([] { return ChoosePlayerProgressionPopup::Instance() != nullptr; }, 1));
}

TEST_F(AccountLifeTest, UnlinkingSucceedsOnRetryAfterALostReply) {
    Start();
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LINKED);
    // The server removes the link although the game sees a failure. The second attempt finds
    // nothing left to remove, which must count as success, or the player could never finish
    // unlinking.
    services->SetBehaviour("lost", "/v1.0/auth/google/disconnect");
    EXPECT_FALSE(UnlinkGoogle());
    services->SetBehaviour("up");
    EXPECT_TRUE(UnlinkGoogle());
    EXPECT_FALSE(AccountLinks().HasProvider(AuthProvider::GoogleSignIn));
}

TEST_F(AccountLifeTest, AccountIsForgottenOnlyAfterItsDataIsDeleted) {
    const std::string guest = Start();
    services->SetBehaviour("offline");
    EXPECT_FALSE(DeleteUser());
    services->SetBehaviour("up");
    // The server can be reached, but the deletion itself fails. The player must stay signed in,
    // because a forgotten account could not be deleted later.
    services->SetBehaviour("500", "/v1.0/gdpr/delete");
    EXPECT_FALSE(DeleteUser());
    EXPECT_TRUE(Session().Authenticated());
    services->SetBehaviour("up");
    EXPECT_EQ(Start(), guest);

    EXPECT_TRUE(DeleteUser());
    const std::string newcomer = Start();
    EXPECT_NE(newcomer, "");
    EXPECT_NE(newcomer, guest);

    // The backend deletes the data, but the reply is lost, so the player tries again.
    kit::TestClient lost;
    // With the game's own token, this client deletes the account that the game is using.
    // DeleteUser then meets an account that no longer exists and must still report success.
    lost.token = Session().authIdentityToken.Token;
    ASSERT_EQ(lost.Post("/v1.0/gdpr/delete", R"({"aaid":""})"), 200);
    EXPECT_TRUE(DeleteUser());
    EXPECT_NE(Start(), newcomer);
    EXPECT_TRUE(Session().Authenticated());
}

TEST_F(AccountLifeTest, SigningInCreatesAMissingAccount) {
    services->SetBehaviour("offline");
    ASSERT_EQ(Start(), "");
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::FAILED);
    services->SetBehaviour("up");
    // There was no successful start before this, so signing in must first register a guest and
    // then link it. The result is ACCOUNT_LINKED because nobody has used this sign-in yet.
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LINKED);
    EXPECT_NE(Session().userID, "");
}

TEST_F(AccountLifeTest, UnknownAccountIsReplacedByANewGuest) {
    const std::string first = Start();
    player.CurrentMatchThreeLevel = 7;
    Store().SyncPendingData();
    GoTo("second");
    const kit::TestClient somebody;  // takes the id that the player had on the first server
    const std::string second = Start();
    EXPECT_TRUE(Session().Authenticated());
    // The first id exists on this server too, but it belongs to somebody else. The game must
    // therefore register anew and not go by the id. The progress on the device is kept, as the
    // next check shows.
    EXPECT_NE(second, first);
    EXPECT_EQ(player.CurrentMatchThreeLevel, 7);
    EXPECT_EQ(Start(), second);
}

TEST_F(AccountLifeTest, AccountReturnsWithItsServer) {
    const auto win = [this](int level, int stars) {
        player.CurrentMatchThreeLevel = level;
        // The stars go into the outbox and not straight to the server, so they can wait there
        // while the league can't be reached.
        Outbox::Instance().Enqueue(OutboxKind::LeagueStars,
                                   R"({"scoredAt":"2026-03-01T12:00:00Z","stars":)" + std::to_string(stars) + "}");
    };
    const auto hasStars = [this](int stars) {
        Finish(Outbox::Instance().SendAll());
        // "[^}]*" can't leave the player's own JSON object, so the stars of somebody else in the
        // same list don't match.
        return testing::Value(Self().Request("GET", "/v1.0/champleague/scores").Content,
                              testing::ContainsRegex(Session().userID + "[^}]*\"stars\":" + std::to_string(stars)));
    };
    const std::string first = StartWithProfile();
    ASSERT_EQ(Self().Post("/v1.0/teams", R"({"name":"Bees","public":true})"), 200);
    // The 3 stars stay in the outbox when the game moves to the second server. They belong to the
    // first account: the second must show just its own 5, and the 3 must arrive once the player is
    // back.
    services->SetBehaviour("500", "/v1.0/champleague");
    win(7, 3);
    Finish(Outbox::Instance().SendAll());

    GoTo("second");
    const kit::TestClient somebody;  // takes the id that the player had on the first server
    const std::string second = StartWithProfile();
    ASSERT_NE(second, first);
    EXPECT_EQ(player.CurrentMatchThreeLevel, 7);
    win(9, 5);
    EXPECT_TRUE(hasStars(5));

    // The second round shows that a return doesn't use up the remembered account: both servers
    // must still recognise their player after several moves.
    for (int visit = 0; visit < 2; ++visit) {
        GoTo("first");
        EXPECT_EQ(StartWithProfile(), first);
        // Progress travels with the device, so level 9 from the second server replaces level 7 on
        // the first. The team and the stars stay with the account on their server.
        EXPECT_EQ(player.CurrentMatchThreeLevel, 9);
        EXPECT_TRUE(hasStars(3));
        EXPECT_THAT(Self().Request("GET", "/v1.0/teams/user").Content, testing::HasSubstr("Bees"));
        EXPECT_EQ(ReadProfileBody(Self().Request("GET", "/v1.0/profile").Content)->GetValue("CurrentMatchThreeLevel"),
                  "9");
        GoTo("second");
        EXPECT_EQ(StartWithProfile(), second);
        EXPECT_TRUE(hasStars(5));
    }
}

TEST_F(AccountLifeTest, ReturningAccountReplacesItsGuest) {
    const std::string first = StartWithProfile();
    Store().SetString("PlayerName", "Anna");
    AccountLinks().UpdatePlayerName("Anna", "DE");
    Finish(Outbox::Instance().SendAll());
    for (const std::string column : {"token", "player"}) {  // an unknown token, and a player who seems to be deleted
        SCOPED_TRACE(column);
        player.CurrentMatchThreeLevel = 7;
        // Puts a "-" before the stored value, so the server no longer recognises the token, or no
        // longer finds its player. In both cases the game goes on with a new guest.
        Query("UPDATE refresh_tokens SET " + column + " = '-' || " + column);
        ASSERT_NE(StartWithProfile(), first);
        player.CurrentMatchThreeLevel = 9;
        // Takes the "-" off again: "-abc" becomes "abc". The condition spares the row of the guest
        // who was registered in between, which would otherwise lose its first character.
        Query("UPDATE refresh_tokens SET " + column + " = substr(" + column + ", 2) WHERE " + column + " LIKE '-%'");
        for (int start = 0; start < 2; ++start) {
            EXPECT_EQ(StartWithProfile(), first);
            // Level 9 was reached as the replacement guest. It must come along to the returning
            // account, while the name Anna is the account's own.
            EXPECT_EQ(player.CurrentMatchThreeLevel, 9);
            EXPECT_EQ(Store().GetString("PlayerName", ""), "Anna");
            // The replacement guest is settled in the background after the return, so the test has
            // to wait for it.
            EXPECT_TRUE(Await([] { return !PreviousAccount::Instance().Exists(); }, 1));
        }
    }
}

TEST_F(AccountLifeTest, DeletingOrSwitchingForgetsRefusedAccounts) {
    for (const bool deletes : {true, false}) {
        // The two passes use servers with different names, such as "deleted first" and "left
        // first", so that no account of one pass can be found in the other.
        const std::string name = deletes ? "deleted" : "left";
        GoTo(name + " first");
        std::filesystem::remove_all(data.folder / "auth");
        const std::string first = Start();
        GoTo(name + " second");
        const kit::TestClient bob = kit::Somebody("google:bob");
        ASSERT_NE(Start(), first);
        if (deletes)
            EXPECT_TRUE(DeleteUser());
        else
            EXPECT_EQ(LinkWithGoogle("bob"), AccountResult::ACCOUNT_LOGIN);
        GoTo(name + " first");
        const kit::TestClient somebody;
        // The game remembers an account that a server refused, in order to return to it. Once the
        // player has deleted or left the account that followed, that memory must be gone, or an
        // old account would come back unasked.
        EXPECT_NE(Start(), first);
    }
}

TEST_F(AccountLifeTest, AccountSurvivesServerErrors) {
    const std::string guest = Start();
    for (const char* failure : {"500", "401", "garbage", "offline"}) {
        services->SetBehaviour(failure);
        Start();
        services->SetBehaviour("up");
        // From the second round on, "ann" is already linked to this guest, and linking again still
        // gives ACCOUNT_LINKED. If a failure had made the game register another guest, the result
        // would be ACCOUNT_LOGIN.
        EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LINKED) << failure;
        EXPECT_EQ(Start(), guest) << failure;
    }
}

// Even after connection problems.
TEST_F(AccountLifeTest, GuestsTeamFollowsTheProgress) {
    waitsForOutsideWork = true;  // the other profile restarts the game, which must not overtake the requests
    const auto teamOf = [](const kit::TestClient& one) {
        const auto reply = FromJson<UserTeamResponseData>(one.Request("GET", "/v1.0/teams/user").Content);
        return reply.team ? reply.team->name : "";
    };
    const struct {
        ProgressionType kept;
        const char *line, *name, *team;
    } cases[] = {
        {ProgressionType::Local, "up", "Hanna", "Guests"},   {ProgressionType::Local, "lost", "Hanna", "Guests"},
        {ProgressionType::Local, "200", "Hanna", "Guests"},  {ProgressionType::Server, "up", "Anna", "Friends"},
        {ProgressionType::Server, "500", "Anna", "Friends"}, {ProgressionType::Local, "500", "Hanna", "Guests"},
    };
    for (const auto& [kept, line, name, team] : cases) {
        SCOPED_TRACE(std::string(line) + " " + name);
        std::filesystem::remove_all(data.folder / "auth");
        Store().Delete();
        // Gives a different sign-in for each case, such as "upHanna" or "500Anna". The server
        // keeps its data between the cases, so a repeated name would lead to the account of an
        // earlier one.
        const std::string network = std::string(line) + name;
        kit::TestClient anna, mate;
        ASSERT_EQ(anna.Post("/v1.0/auth/google/connect", R"({"token":"google:)" + network + "\"}"), 200);
        ASSERT_EQ(anna.Post("/v1.0/player", R"({"name":"Anna"})"), 200);
        ASSERT_EQ(anna.Post("/v1.0/teams", R"({"name":"Friends","public":true})"), 200);
        ASSERT_EQ(anna.Post("/v1.0/profile", WriteProfileBody({{{"CurrentMatchThreeLevel", "9"},
                                                                {"PlayerName", "Anna"},
                                                                {"LastDataSyncDeviceId", "other"}}})),
                  200);

        StartWithProfile();
        Store().SetString("PlayerName", "Hanna");
        player.CurrentMatchThreeLevel = 3;
        // Takes the guest's access now, because Self() belongs to another account after the
        // sign-in.
        const kit::TestClient guest = Self();
        const std::string guestId = Session().userID;
        ASSERT_EQ(guest.Post("/v1.0/teams", R"({"name":"Guests","public":true})"), 200);
        const Value own = guest.Get("/v1.0/teams/user");
        const std::string teamId = *own.As<Value::Map>()->Find("team")->As<Value::Map>()->Find("id")->As<std::string>();
        // The mate is a second member whose account doesn't change, so the team can still be
        // looked at from inside after its owner has moved or stayed.
        ASSERT_EQ(mate.Post("/v1.0/teams/" + teamId + "/join"), 200);

        ASSERT_EQ(Finish(AccountLinks().LinkWithGoogle("google:" + network)), AccountResult::ACCOUNT_LOGIN);
        const Task<AccountChange> change = AccountLinks().EnterLinkedAccount();
        ASSERT_TRUE(Await([] { return ChoosePlayerProgressionPopup::Instance() != nullptr; }));
        Clock::MoveWallClock(std::chrono::hours(3));  // the player takes hours to choose
        // The profile can still be reached, so the choice itself succeeds. Only what has to move
        // from the guest, the team and the name, meets the trouble.
        for (const char* path : {"/v1.0/teams", "/v1.0/player"}) services->SetBehaviour(line, path);
        kit::ChooseProgress(kept);
        EXPECT_EQ(Finish(change), AccountChange::Changed);
        Finish(PreviousAccount::Instance().Settle());
        Finish(CloudProfileDataManager::Instance()->DownloadProfileData());
        // The previous account must be remembered until the server has really confirmed the move.
        // That includes "200", a reply that looks like success but doesn't come from the real work
        // being done.
        EXPECT_EQ(PreviousAccount::Instance().Exists(), std::string_view(line) != "up");
        services->SetBehaviour("up");

        EXPECT_TRUE(Await([] { return !PreviousAccount::Instance().Exists(); }, 1));
        Finish(Outbox::Instance().SendAll());
        // Hours have passed, and the account may have changed its token, so both clients need
        // current ones before they can ask.
        anna.token = Session().authIdentityToken.Token;
        mate.RenewToken();
        EXPECT_EQ(teamOf(anna), team);
        EXPECT_EQ(teamOf(mate), "Guests");
        const std::string members = mate.Request("GET", "/v1.0/teams/" + teamId + "/members/page").Content;
        EXPECT_THAT(members, testing::HasSubstr("default-owner"));
        // With Local, Anna takes the guest's place in the team, so the guest's id disappears. With
        // Server, the guest remains a member.
        EXPECT_EQ(members.find(guestId) != members.npos, kept == ProgressionType::Server);
        // Asks the server for the name again, because the game's own copy would not show whether
        // the new name arrived.
        Finish(Session().RefreshIdentityToken());
        EXPECT_EQ(Session().authService->User().Name, name);
    }
}

// The server fails after the first sign-in, and the player signs in to another account in the meantime.
TEST_F(AccountLifeTest, GuestsTeamFollowsThroughSeveralSignIns) {
    waitsForOutsideWork = true;
    const kit::TestClient anna = kit::Somebody("google:anna"), bob = kit::Somebody("google:bob");
    StartWithProfile();
    player.CurrentMatchThreeLevel = 3;
    ASSERT_EQ(Self().Post("/v1.0/teams", R"({"name":"Guests","public":true})"), 200);

    // Entering Anna's account works, but the guest's team can't follow yet. A further sign-in to
    // Bob would need a second previous account, so it is refused until the first move is done.
    services->SetBehaviour("500", "/v1.0/teams");
    ASSERT_EQ(LinkWithGoogle("anna"), AccountResult::ACCOUNT_LOGIN);
    EXPECT_EQ(LinkWithGoogle("bob"), AccountResult::FAILED) << "the game remembers only one previous account";
    EXPECT_TRUE(PreviousAccount::Instance().Exists());
    EXPECT_EQ(Session().userID, anna.id);
    services->SetBehaviour("up");
    ASSERT_EQ(LinkWithGoogle("bob"), AccountResult::ACCOUNT_LOGIN);
    EXPECT_EQ(StartWithProfile(), bob.id);
    EXPECT_TRUE(Await([] { return !PreviousAccount::Instance().Exists(); }, 1));
    // The team has made both moves, from the guest to Anna and from Anna to Bob.
    EXPECT_THAT(Self().Request("GET", "/v1.0/teams/user").Content, testing::HasSubstr("Guests"));
}

// The connection is slow, so the game is still comparing the guest's profile when the player signs in.
TEST_F(AccountLifeTest, GuestsTeamFollowsIfTheGameHasJustReturned) {
    waitsForOutsideWork = true;
    for (const char* path : {"/v1.0/auth/refresh", "/v1.0/profile"})
        for (const bool succeeds : {true, false}) {
            // The name is unique for each of the four combinations, for example "/v1.0/profile1"
            // for the profile path with success.
            const std::string name = path + std::to_string(succeeds);
            SCOPED_TRACE(name);
            std::filesystem::remove_all(data.folder / "auth");
            Store().Delete();
            const kit::TestClient anna;
            ASSERT_EQ(anna.Post("/v1.0/auth/google/connect", R"({"token":"google:)" + name + "\"}"), 200);
            ASSERT_EQ(anna.Post("/v1.0/profile", WriteProfileBody({{{"CurrentMatchThreeLevel", "3"}}})), 200);
            const std::string guest = StartWithProfile();
            player.CurrentMatchThreeLevel = 3;
            ASSERT_EQ(Self().Post("/v1.0/teams", R"({"name":"Guests","public":true})"), 200);

            services->SetBehaviour("slow:3", path);
            services->SetBehaviour(succeeds ? "slow:4" : "500", "/v1.0/auth/google/login");
            // Pausing and resuming makes the game contact the server as if the player had
            // returned. Run(1) lets this begin before the sign-in, so that the two overlap.
            World::SendPaused(true);
            World::SendPaused(false);
            Run(1);
            EXPECT_EQ(LinkWithGoogle(name), succeeds ? AccountResult::ACCOUNT_LOGIN : AccountResult::FAILED);
            services->SetBehaviour("up");
            if (succeeds) Finish(CloudProfileDataManager::Instance()->DownloadProfileData());
            // Gives late replies and retries time to do harm. A reply meant for the guest must not
            // bring the guest back after the sign-in to Anna has succeeded.
            for (int second = 0; second < 60; ++second) RunFrame(1);
            EXPECT_EQ(Session().userID, succeeds ? anna.id : guest);
            EXPECT_FALSE(PreviousAccount::Instance().Exists());
            EXPECT_THAT(Self().Request("GET", "/v1.0/teams/user").Content, testing::HasSubstr("Guests"));
        }
}

// While the game asks which progress to keep, the other device plays on, and something arrives here.
TEST_F(AccountLifeTest, ChoiceOnlyCountsForTheProgressThatThePlayerHasSeen) {
    const kit::TestClient ann = kit::Somebody("google:ann", {{"CurrentMatchThreeLevel", "9"}});
    StartWithProfile();
    player.CurrentMatchThreeLevel = 3;
    const kit::TestClient guest = Self();
    ASSERT_EQ(Finish(AccountLinks().LinkWithGoogle("google:ann")), AccountResult::ACCOUNT_LOGIN);
    const Task<AccountChange> change = AccountLinks().EnterLinkedAccount();
    const auto isAsking = [] { return ChoosePlayerProgressionPopup::Instance() != nullptr; };
    ASSERT_TRUE(Await(isAsking));

    const DataContainer newer{{{"CurrentMatchThreeLevel", "12"}, {"LastDataSyncDeviceId", "other"}}};
    ASSERT_EQ(ann.Post("/v1.0/profile", WriteProfileBody(newer)), 200);
    // The supplies arrive while the question is open and the account is about to change. They must
    // be saved to the guest's profile, where the check below looks for them.
    player.SuppliesCount = 77;
    // The player chose after seeing level 9, but the server has level 12 by now. This choice must
    // not overwrite it, so the game asks again.
    kit::ChooseProgress(ProgressionType::Local);
    // Waits for either outcome, so that a game which doesn't ask again fails at the next line with
    // its message and not by running out of time.
    ASSERT_TRUE(Await([&] { return isAsking() || change.IsDone(); }));
    ASSERT_FALSE(change.IsDone()) << "the player must see the newer progress first";
    EXPECT_EQ(ReadProfileBody(guest.Request("GET", "/v1.0/profile").Content)->GetValue("SuppliesCount"), "77");
    kit::ChooseProgress(ProgressionType::Server);
    EXPECT_EQ(Finish(change), AccountChange::Changed);
    EXPECT_EQ(player.CurrentMatchThreeLevel, 12);
}

// While Bob chooses on a copied phone, its owner signs in on the new one.
TEST_F(AccountLifeTest, NextPlayerDoesNotGetATeamWhoseOwnerCanReturn) {
    kit::Somebody("google:bob", {{"CurrentMatchThreeLevel", "9"}});
    StartWithProfile();
    player.CurrentMatchThreeLevel = 3;
    ASSERT_EQ(Finish(AccountLinks().LinkWithGoogle("google:bob")), AccountResult::ACCOUNT_LOGIN);
    const Task<AccountChange> change = AccountLinks().EnterLinkedAccount();
    ASSERT_TRUE(Await([] { return ChoosePlayerProgressionPopup::Instance() != nullptr; }));
    // Sent past the game, so the device doesn't know that the guest's account now has a sign-in of
    // its own. Its owner can return with it, so the team has to stay there, although the progress
    // on the device goes along.
    ASSERT_EQ(Self().Post("/v1.0/auth/google/connect", R"({"token":"google:ann"})"), 200);
    RunAndChoose(change);
    EXPECT_EQ(change.Result(), AccountChange::Changed);
    EXPECT_EQ(player.CurrentMatchThreeLevel, 3);
    EXPECT_FALSE(PreviousAccount::Instance().MovesTeam);
}

TEST_F(AccountLifeTest, CopiedPhoneDoesNotDeleteAnAccountWhoseOwnerCanReturn) {
    StartWithProfile();
    // The account gets a sign-in without this device's knowledge. Deleting must fail, and the
    // profile must still be there afterwards.
    ASSERT_EQ(Self().Post("/v1.0/auth/google/connect", R"({"token":"google:ann"})"), 200);
    EXPECT_FALSE(DeleteUser());
    EXPECT_EQ(Self().Request("GET", "/v1.0/profile").Status, 200);
}

TEST_F(AccountLifeTest, FullDiskKeepsThePlayerInTheirAccount) {
    const kit::TestClient bob = kit::Somebody("google:bob");
    const std::string guest = StartWithProfile();
    // A folder with the name of the file that the game writes makes the writing fail, as a full
    // disk would. The identity on the device then remains the guest's.
    const std::filesystem::path obstacle = data.folder / "auth/default/identity.new";
    std::filesystem::create_directory(obstacle);
    EXPECT_EQ(LinkWithGoogle("bob"), AccountResult::FAILED);
    std::filesystem::remove(obstacle);
    // The running session must also still belong to the guest, not just the files that the next
    // start reads.
    Finish(Session().RefreshIdentityToken());
    EXPECT_EQ(Session().authService->User().ID, guest);
    EXPECT_EQ(StartWithProfile(), guest);
}

// The server may have lost Bob's saved game only for a short time.
TEST_F(AccountLifeTest, MissingGameIsBelievedAfterSomeMinutes) {
    const kit::TestClient bob;
    ASSERT_EQ(bob.Post("/v1.0/auth/google/connect", R"({"token":"google:bob"})"), 200);
    const std::string guest = StartWithProfile();
    player.CurrentMatchThreeLevel = 3;
    // The player doesn't answer the question about progress. While Bob's game is there, the
    // sign-in therefore fails for that reason; it can succeed only once the game is believed to be
    // missing.
    choice = ProgressionType::Undecided;
    const struct {
        int minutes;
        bool isMissing, isBelieved;
    } visits[] = {{0, true, false}, {4, true, false}, {0, false, false}, {2, true, false}, {5, true, true}};
    for (const auto& [minutes, isMissing, isBelieved] : visits) {
        SCOPED_TRACE(minutes);
        const std::string game =
            WriteProfileBody({{{"CurrentMatchThreeLevel", "9"}, {"LastDataSyncDeviceId", "other"}}});
        // Restores the game on each visit, so that the deletion below decides alone whether it is
        // missing.
        ASSERT_EQ(bob.Post("/v1.0/profile", game), 200);
        if (isMissing) Query("DELETE FROM profiles WHERE player = ?", {bob.id});
        Clock::SimulateSleep(std::chrono::minutes(minutes));  // players close the game in between
        EXPECT_EQ(StartWithProfile(), guest);
        EXPECT_EQ(LinkWithGoogle("bob"), isBelieved ? AccountResult::ACCOUNT_LOGIN : AccountResult::FAILED);
    }
    EXPECT_EQ(StartWithProfile(), bob.id);
    EXPECT_EQ(player.CurrentMatchThreeLevel, 3);
}

TEST_F(AccountLifeTest, DeletingAnAccountDeletesTheGuestBeforeIt) {
    for (const ProgressionType kept : {ProgressionType::Local, ProgressionType::Server}) {
        SCOPED_TRACE(static_cast<int>(kept));
        const kit::TestClient anna = kit::Somebody("google:anna", {{"CurrentMatchThreeLevel", "9"}});
        StartWithProfile();
        player.CurrentMatchThreeLevel = 7;
        const kit::TestClient guest = Self();
        services->SetBehaviour("500", "/v1.0/teams");  // the server doesn't know yet that the guest has become Anna
        choice = kept;
        ASSERT_EQ(LinkWithGoogle("anna"), AccountResult::ACCOUNT_LOGIN);
        // Two accounts hold the player's data until the guest is settled. Reporting success now
        // would leave the guest's data on the server with nobody to delete it.
        EXPECT_FALSE(DeleteUser());
        services->SetBehaviour("up");
        EXPECT_TRUE(DeleteUser());
        // 401 means that the account itself is gone. A profile that merely doesn't exist gives
        // 404, as for a new guest in LostReplyDoesNotRegisterASecondGuest.
        for (const kit::TestClient* one : {&guest, &anna}) EXPECT_EQ(one->Request("GET", "/v1.0/profile").Status, 401);
    }
}

// The server loses the sign-in while Ann is playing.
TEST_F(AccountLifeTest, NobodyLeavesAGameThatNoSignInOpens) {
    const std::string ann = StartWithProfile();
    player.CurrentMatchThreeLevel = 7;
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LINKED);
    // Clears both tables, so the server knows neither the link nor that there ever was one.
    for (const char* table : {"links", "removed_links"}) Query(std::string("DELETE FROM ") + table);
    services->SetBehaviour("500", "/v1.0/auth/refresh");
    EXPECT_FALSE(LeaveAccount()) << "the device doesn't know yet that the sign-in is lost";
    services->SetBehaviour("up");
    // Now the game learns that no sign-in leads to this account. Leaving would make the progress
    // unreachable, so it is refused and the player stays.
    EXPECT_FALSE(LeaveAccount());
    EXPECT_EQ(player.CurrentMatchThreeLevel, 7);
    EXPECT_FALSE(AccountLinks().IsDisconnected()) << "\"Delete profile\" really deletes the game";
    EXPECT_EQ(StartWithProfile(), ann);
}

TEST_F(AccountLifeTest, DeletionOnAnotherDeviceRemovesTheNameButKeepsProgress) {
    const std::string first = Start();
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LINKED);
    AccountLinks().UpdatePlayerName("Anna", "DE");
    Store().SetString("PlayerName", "Anna");
    // Marks on the device that the accounts are connected. Together with the name and the Google
    // id, they must disappear when the account is deleted.
    for (const char* link : {"FB", "Google"}) Store().SetInt(link, 1);
    player.AssignGoogleUserId("ann");
    player.CurrentMatchThreeLevel = 7;
    Store().SyncPendingData();
    // The account still exists: a proxy replies because it can't reach the server.
    for (const char* proxyReply : {"404", "page:404"}) {
        services->SetBehaviour(proxyReply);
        Start();
        services->SetBehaviour("up");
        EXPECT_EQ(Store().GetString("PlayerName", ""), "Anna");
        EXPECT_EQ(Start(), first);
    }

    kit::TestClient otherDevice;
    // Acts with the same token as the game, but the game isn't told and finds out at its next
    // start.
    otherDevice.token = Session().authIdentityToken.Token;
    ASSERT_EQ(otherDevice.Post("/v1.0/gdpr/delete", R"({"aaid":""})"), 200);
    int deleted = 0;
    CurrentPlayer::Instance().Deleted.Add([&deleted] { ++deleted; });
    EXPECT_NE(Start(), first);
    EXPECT_TRUE(Session().Authenticated());
    // Listeners must hear of the deletion exactly once, even though several requests may meet the
    // deleted account.
    EXPECT_EQ(deleted, 1);
    EXPECT_THAT(Store().GetString("PlayerName", ""), testing::StartsWith("Guest"));
    for (const char* link : {"FB", "Google"}) EXPECT_EQ(Store().GetInt(link, 0), 0);
    EXPECT_EQ(player.GoogleUserId.Get(), "");
    // The level isn't personal data and stays on the device for the new guest, unlike the name and
    // the links.
    EXPECT_EQ(player.CurrentMatchThreeLevel, 7);
}

TEST_F(AccountLifeTest, DeletionNeedsAReplyFromTheRealServer) {
    const std::string guest = Start();
    // With "/", the trouble affects whatever the game asks; with the other path, only the
    // deletion. Even a plain "200" must not be taken for a deletion.
    for (const char* path : {"/", "/v1.0/gdpr/delete"})
        for (const char* proxyReply : {"404", "page:404", "page", "403", "200", "garbage"}) {
            services->SetBehaviour(proxyReply, path);
            EXPECT_FALSE(DeleteUser()) << proxyReply << path;
            services->SetBehaviour("up");
            EXPECT_EQ(Start(), guest) << proxyReply << path;
        }
    services->SetBehaviour("once:404", "/v1.0/gdpr/delete");
    EXPECT_TRUE(DeleteUser()) << "the second reply came from the real server";
    EXPECT_NE(Start(), guest);
    Finish(Outbox::Instance().SendAll());  // a later message would reveal that the account is deleted
    // The server deletes the account, but the game can't be sure of it. The result of this attempt
    // is left open; the next one must succeed although the account is already gone.
    services->SetBehaviour("lost", "/v1.0/gdpr/delete");
    DeleteUser();
    services->SetBehaviour("up");
    EXPECT_TRUE(DeleteUser());
}

TEST_F(AccountLifeTest, LostReplyDoesNotRegisterASecondGuest) {
    const std::string numberOne = Start();
    GoTo("second");  // the first player there gets the same id
    std::filesystem::remove_all(data.folder / "auth");
    services->SetBehaviour("lost", "/v1.0/auth/register");
    EXPECT_EQ(Start(), "");
    // Copies the device's state at the moment when it has asked for a guest but has no answer yet.
    std::filesystem::copy(data.folder / "auth", data.folder / "backup", std::filesystem::copy_options::recursive);
    services->SetBehaviour("up");
    // The game repeats its first request, and the server recognises it and returns the guest it
    // had already created. Otherwise, each lost reply would leave an unused guest behind.
    EXPECT_EQ(Start(), numberOne);
    EXPECT_EQ(Self().Request("GET", "/v1.0/profile").Status, 404);
    EXPECT_EQ(Self().Post("/v1.0/player", R"({"name":"Ann"})"), 200);  // a refused request isn't stored
    std::filesystem::remove_all(data.folder / "auth");
    std::filesystem::rename(data.folder / "backup", data.folder / "auth");
    EXPECT_NE(Start(), numberOne) << "the guest is in use on the device with which the backup was made";
    // Without the folder, nothing connects the device with the earlier request, so it must get a
    // guest of its own.
    std::filesystem::remove_all(data.folder / "auth");
    EXPECT_NE(Start(), numberOne);
}

TEST_F(AccountLifeTest, AccountCanBeReachedAfterALostReplyToLinking) {
    std::string first;
    for (const std::string name : {"ben", "ann"}) {
        SCOPED_TRACE(name);
        std::filesystem::remove_all(data.folder / "auth");
        Store().Delete();
        first = StartWithProfile();
        player.CurrentMatchThreeLevel = 50;
        services->SetBehaviour("lost", "/v1.0/auth/google/connect");
        EXPECT_EQ(LinkWithGoogle(name), AccountResult::FAILED);
        services->SetBehaviour("up");
        // "ben" restarts the game after the lost reply, while "ann" goes on in the same session.
        // Both must find out that Google is already linked.
        if (name == "ben") Start();
        // The game must first learn what became of the lost request. While it can't ask, linking
        // another provider fails, because the result could lead the player elsewhere.
        services->SetBehaviour("500", "/v1.0/auth/refresh");
        EXPECT_EQ(LinkWithFacebook(name + "ie"), AccountResult::FAILED);
        services->SetBehaviour("up");
        EXPECT_EQ(LinkWithFacebook(name + "ie"), AccountResult::ACCOUNT_LINKED)
            << "it must not lead to another account";
        EXPECT_TRUE(AccountLinks().HasProvider(AuthProvider::GoogleSignIn));
        EXPECT_EQ(Session().userID, first);
    }
    // Ann's game is linked to "annie" on Facebook, so "ann" there is free to lead to an older
    // account with less progress.
    const kit::TestClient older = kit::Somebody("facebook:ann", {{"CurrentMatchThreeLevel", "9"}});
    choice = ProgressionType::Undecided;
    EXPECT_EQ(LinkWithFacebook("ann"), AccountResult::FAILED);
    EXPECT_EQ(player.CurrentMatchThreeLevel, 50) << "Ann doesn't know that this game is safe";
    choice = ProgressionType::Server;
    ASSERT_EQ(LinkWithFacebook("ann"), AccountResult::ACCOUNT_LOGIN);
    // The game remembers only one previous account, so it must be settled before the next sign-in.
    Finish(PreviousAccount::Instance().Settle());
    EXPECT_FALSE(PreviousAccount::Instance().Exists());
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LOGIN);
    EXPECT_EQ(Session().userID, first);
    // The choice is still Server, so level 50 comes from the account on the server. It shows that
    // the older game with level 9 didn't overwrite it.
    EXPECT_EQ(player.CurrentMatchThreeLevel, 50);
}

// Something between the game and the server replies in its place, once or for a while: during the start, and to
// everything that the player does next.
TEST_F(AccountLifeTest, RepliesFromProxiesDestroyNothing) {
    waitsForOutsideWork = true;
    services->SetBehaviour("404", "/v1.0/friends/profile");  // the guest's name is about to change
    const std::string guest = StartWithProfile();
    const std::pair<const char*, const char*> troubles[] = {
        {"404", "/v1.0/friends/profile"},
        {"once:404", "/"},
        {"404", "/"},
        {"403", "/"},
        {"page", "/"},
        {"page:404", "/"},
        {"once:404", "/v1.0/auth/refresh"},
        {"once:400", "/v1.0/auth/refresh"},
        {"404", "/v1.0/auth/refresh"},
        {"400", "/v1.0/auth/refresh"},
        {"once:404", "/v1.0/profile"},
        {"410", "/v1.0/profile"},
        {"page", "/v1.0/profile"},
        {"404", "/v1.0/champleague"},
        {"page", "/v1.0/champleague"},
        {"garbage", "/v1.0/champleague"},
        {"429", "/v1.0/champleague"},
        {"400", "/v1.0/player"},
        {"200", "/"},
    };
    int round = 0;
    for (const auto& [reply, path] : troubles) {
        SCOPED_TRACE(std::string(reply) + " " + path);
        // A new name in each round shows whether the change in that round arrived, and not one
        // from before.
        const std::string name = "Anna" + std::to_string(++round);
        services->SetBehaviour(reply, path);
        StartWithProfile();
        player.CurrentMatchThreeLevel = round;
        Store().SyncPendingData();
        Store().SetString("PlayerName", name);
        AccountLinks().UpdatePlayerName(name, "DE");
        // The message is the same in each round. The server must count them all, so similar
        // content alone must not make it a duplicate.
        Outbox::Instance().Enqueue(OutboxKind::LeagueStars, R"({"scoredAt":"2026-03-01T12:00:00Z","stars":1})");
        // The first minute passes during the trouble, so that the game can react wrongly to it; in
        // the second, the server is back and everything that waits should arrive.
        for (const bool isOver : {false, true}) {
            if (isOver) services->SetBehaviour("up");
            World::SendPaused(true);
            World::SendPaused(false);
            for (int second = 0; second < 60; ++second) RunFrame(1);
        }
        EXPECT_EQ(Session().userID, guest);
        EXPECT_EQ(Store().GetString("PlayerName", ""), name);
        // Fetches the name from the server; the store above only shows what the device has.
        Finish(Session().RefreshIdentityToken());
        EXPECT_EQ(Session().authService->User().Name, name);
        const kit::TestClient self = Self();
        const std::optional<DataContainer> kept = ReadProfileBody(self.Request("GET", "/v1.0/profile").Content);
        EXPECT_EQ(kept->GetValue("CurrentMatchThreeLevel"), std::to_string(round));
        // Each round adds one star, so after round 3 the entry must say "stars":3. A star that was
        // dropped during a trouble, or sent twice after it, would change the sum.
        const std::string seat = R"({"uid":")" + guest + R"(","name":")" + name + R"(","seasonPass":null,"stars":)";
        EXPECT_THAT(self.Request("GET", "/v1.0/champleague/scores").Content,
                    testing::HasSubstr(seat + std::to_string(round)));
    }
}
