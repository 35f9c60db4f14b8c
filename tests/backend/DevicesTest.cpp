/*
 * Tests what happens to a player's progress and purchases when devices, accounts and people are
 * mixed: shared tablets, new phones, copied folders, killed games, failing servers and restored
 * backups. Each device is a folder, and a session runs between Begin, which points the game at
 * that folder and starts it, and End, which quits or kills it. The tests reduce a profile to
 * Belongings, a level and a set of order ids, and compare what the running game, the files on a
 * device and the server hold. Choose answers the popup that compares two profiles, steered by the
 * flags prefersAccount and isDeclining, and counts how often it had to. The parameterised tests at
 * the end take seeded random actions and check that nothing gets lost or counted twice.
 */
#include <gmock/gmock.h>

#include "backend/accounts/RememberedLinks.h"
#include "backend/identity/DefaultAuthService.h"
#include "backend/profile/ChoosePlayerProgressionPopup.h"
#include "backend/profile/ProfileMerge.h"
#include "backend/wire/ProfileBody.h"
#include "engine/core/Random.h"
#include "engine/data/Files.h"
#include "engine/draw/Label.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/ui/Toggle.h"
#include "game/interfaces/Store.h"
#include "game/profile/ProfileFile.h"
#include "game/profile/SavedList.h"
#include "progression/season_pass/BattlePassManager.h"
#include "sdk/SimulatedStore.h"
#include "social/accounts/AccountReset.h"
#include "social/league/Contests.h"
#include "store/purchases/IAPManager.h"
#include "tests/backend/AccountLifeTest.h"
#include "tests/kit/Somebody.h"

using namespace brisklane;

namespace {

// Players with several devices, each with its own data folder.
class DevicesTest : public AccountLifeTest {
protected:
    // The coins and supplies that a player has won and bought. Each level gives a supply and each order 1000 coins, so
    // a profile shows whether something was lost or duplicated.
    struct Belongings {
        int level = 1;
        // A set hides an order that was delivered twice, so the tests also compare the coins, of
        // which each delivery adds 1000.
        std::set<std::string> orders;

        // An empty profile gives the belongings of a new game. Orders are collected from both
        // saved lists, so an id that moves from one to the other, or stands in both, still counts
        // once.
        explicit Belongings(const DataContainer& profile = {}) : level(PlayerProgress::Of(profile).Level) {
            for (const char* list : {"Orders", "OrdersToBring"})
                AddOrders(profile.GetValue(list).value_or(""), "\"TransactionId\":\"");
        }
        // Scans the text for the key and takes what follows up to the next quote, without parsing
        // the JSON. In {"TransactionId":"t7"} the key is found at 1 and has 17 characters, so the
        // id runs from 18 to the quote at 20 and "t7" is inserted. The next search starts behind
        // the key, so the loop ends.
        void AddOrders(const std::string& text, std::string_view id) {
            for (auto at = text.find(id); at != text.npos; at = text.find(id, at)) {
                at += id.size();
                orders.insert(text.substr(at, text.find('"', at) - at));
            }
        }
        // Merges as one player's progress should merge: the higher level and the union of the
        // orders. Adding the same belongings again changes nothing, so callers may add a state as
        // often as they see it.
        void Add(const Belongings& more) {
            level = std::max(level, more.level);
            orders.insert(more.orders.begin(), more.orders.end());
        }
        // EXPECT_EQ compares with this operator and calls PrintTo to show both sides when they
        // differ.
        bool operator==(const Belongings&) const = default;
        friend void PrintTo(const Belongings& one, std::ostream* out) {
            *out << "level " << one.level << ", orders " << testing::PrintToString(one.orders);
        }
        // std::ranges::includes needs sorted ranges, which sets are. Two states can each lack
        // something of the other: level 5 with order a and level 3 with order b, for example, in
        // which case this is false both ways.
        bool Has(const Belongings& other) const {
            return level >= other.level && std::ranges::includes(orders, other.orders);
        }
    };
    struct Device {
        // Tests that never restore a backup leave its path empty.
        std::filesystem::path folder, backup;
        bool hasBackup = false;
    };

    // Reads the data of the running game, which may be ahead of the file that On reads.
    Belongings Here() { return Belongings(Store().DataContainer()); }
    static constexpr const char* storeFile = "phone_store.json";  // the store's orders, which aren't part of a backup
    static Belongings On(const Device& device) {
        // A device without a saved profile counts as a new game.
        const std::optional<std::string> profile = ReadFile(device.folder / "data.bin");
        return Belongings(profile ? ReadProfile(*profile, ProfileLayout::Current) : DataContainer());
    }
    // Returns what was ordered on the device, but hasn't been paid yet.
    static Belongings OrderedOn(const Device& device) {
        Belongings open;
        // The store's file names its ids "Id" instead of "TransactionId". The level stays 1, so
        // adding the result to other belongings can't raise their level.
        open.AddOrders(ReadFile(device.folder / storeFile).value_or(""), "\"Id\":\"");
        return open;
    }
    // Returns what the server has stored for the player with these credentials.
    static Belongings Stored(const std::string& signIn, const Value::Map& credentials) {
        // Uses a client of its own, so the session of the running game isn't touched. It signs in,
        // takes the token from the reply and fetches the profile with it.
        kit::TestClient one;
        const HttpResponse state = one.Request("POST", "/v1.0/auth/" + signIn, WriteJson(credentials));
        // A refused sign-in and a profile that can't be fetched both look like a new game. Callers
        // therefore need a server that answers normally, or they would take trouble for lost
        // progress.
        if (state.Status != 200) return Belongings();
        one.token = *ParseJson(state.Content).As<Value::Map>()->Find("idToken")->As<std::string>();
        const HttpResponse copy = one.Request("GET", "/v1.0/profile");
        return Belongings(copy.Status == 200 ? *ReadProfileBody(copy.Content) : DataContainer());
    }
    // Asks the database directly, so the answer doesn't depend on a reply that the game may have
    // missed.
    std::optional<server::Fields> KnownPlayer(const std::string& id) {
        return Query("SELECT name, country FROM players WHERE id = ?", {id});
    }
    // Restores a backup of the server that is older than all sign-ins.
    void LoseSignIns() {
        // The root is still the folder of the last device here. The next Begin sets it again.
        DataFolder::SetRoot(data.folder);
        for (const char* table : {"links", "removed_links"}) Query(std::string("DELETE FROM ") + table);
    }
    static Belongings StoredForAnn() { return Stored("google/login", {{"token", "google:ann"}}); }

    // The folder must exist and be the root before Start, so that the game loads the files of this
    // device. Then the saved game is compared with the server's, and an interrupted change of
    // account is settled, before the store is created and can deliver orders.
    void Begin(const Device& device) {
        World::Clear();
        std::filesystem::create_directories(device.folder);
        DataFolder::SetRoot(device.folder);
        SimulatedStore::Reset();
        Start();
        Scenes::Load("splashbase");  // the scene in which the game compares the profiles
        Scenes::SetActive("splashbase");
        RunAndChoose(CloudProfileDataManager::Instance()->DownloadProfileData());
        RunAndChoose(AccountSearch::ReturnToEarlierAccount());
        IAPManager::CreateObject();
        Run(1);
    }
    // If the player has to choose, they keep the higher level, or that of the account.
    void RunAndChoose(const TaskBase& task) override {
        // The popup can appear at any moment while the task runs, and the task may wait for its
        // answer. So Choose is called again before each look at the task.
        EXPECT_TRUE(Await([&] {
            Choose();
            return task.IsDone();
        }));
    }
    void Choose() {
        const auto question = ChoosePlayerProgressionPopup::Instance();
        if (!question) return;
        // The continue button tells the two kinds of popup apart: if it's already active before
        // anything is chosen, this is a warning, otherwise a question.
        ++(question->continueButton->IsActiveSelf() ? warnings : questions);
        // Where the popup offers no "Not now", a declining player still has to choose, by the rule
        // below.
        if (isDeclining && question->notNowButton->IsActiveSelf()) return question->OnNotNow();
        const auto level = [](const ProgressionCard& card) { return std::stoi(card.supplies->text); };
        // Equal levels count as not behind, so the game on the device stays. With 6 here and 9 on
        // the server the server's card is chosen; with 9 on both it's the local one, unless
        // prefersAccount is set.
        const bool isBehind = level(*question->local) < level(*question->server);
        (isBehind || prefersAccount ? question->server : question->local)->toggle->SetOn(true);
        question->OnContinue();
    }
    // A killed game gets neither the quit message nor time for its uploads, so it keeps just what
    // it had already written or sent. Both ways clear the world and wait for the work in the
    // background, or that could reach into the next session.
    void End(bool killed) {
        // Trouble that a test has set ends with the session. Otherwise the uploads below would
        // fail and the next Begin would meet the same trouble.
        services->SetBehaviour("up");
        if (!killed) {
            World::SendQuit();
            CloudProfileDataManager::Instance()->FinishUploads();
        }
        World::Clear();
        BackgroundSync::Finish();
    }

    // Signs in. If that changes to another account, the game restarts.
    void SignIn(const Device& device, const std::string& user = "ann") {
        // Any other result, such as a new link for the current account or a failure, leaves the
        // game running as it is.
        if (LinkWithGoogle(user) != AccountResult::ACCOUNT_LOGIN) return;
        End(false);
        Begin(device);
    }
    // Signs in, but the game is killed after some frames. Returns true if it has changed to another account by then.
    bool BeginToSignIn(const Device& device, const std::string& user, int frames) {
        // Linking and entering the linked account are two tasks. The second starts once the first
        // reports another account, so the kill can fall before, between or within them.
        const Task<AccountResult> linking = AccountLinks().LinkWithGoogle("google:" + user);
        std::optional<Task<AccountChange>> change;
        const auto isOver = [&] { return change && change->IsDone(); };
        // The number of frames decides where the sign-in is cut off. The loop stops early when the
        // change is complete, so a large number means a finished sign-in.
        for (; frames > 0 && !isOver(); --frames) {
            const bool isOther = linking.IsDone() && linking.Result() == AccountResult::ACCOUNT_LOGIN;
            if (isOther && !change) change = AccountLinks().EnterLinkedAccount();
            Choose();
            // Gives replies from outside up to 20 milliseconds to arrive before the next frame
            // handles them.
            MainQueue::WaitForOutsideWork(std::chrono::milliseconds(20));
            RunFrame(0.001);
        }
        // The result has to be taken before End clears the world. A change that never started or
        // hasn't finished counts as not changed.
        const bool hasChanged = isOver() && change->Result() == AccountChange::Changed;
        End(true);
        Begin(device);
        return hasChanged;
    }
    void SignInWithFacebook(const Device& device, const std::string& user) {
        if (LinkWithFacebook(user) != AccountResult::ACCOUNT_LOGIN) return;
        End(false);
        Begin(device);
    }
    void Buy(const std::string& product = "brisklane.coins.1") {
        Simulation::SetReply("store", "bought");
        // The purchase must add exactly one new id. A repeated id would leave the set as it was
        // and fail the check.
        const std::size_t expected = Here().orders.size() + 1;
        Purchases::Get().OnPurchaseClicked({.ProductId = product}, [](const PurchaseOutcome&) {});
        Run(3);
        EXPECT_EQ(Here().orders.size(), expected);
    }
    // Buys something that a parent must approve first.
    void Order() {
        // The order stays open in the store's file, where OrderedOn finds it, and doesn't appear
        // among the orders of the profile until it's paid.
        Simulation::SetReply("store", "deferred");
        Purchases::Get().OnPurchaseClicked({.ProductId = "brisklane.coins.1"}, [](const PurchaseOutcome&) {});
        Run(3);
    }
    void Approve() {
        Simulation::SetReply("store", "bought");
        // Changing the reply delivers nothing by itself. The game needs some time to notice that
        // the order is paid, so 63 frames of one second follow.
        for (int second = 0; second < 63; ++second) RunFrame(1);
    }
    // Taps "Delete profile".
    bool Delete(const Device& device) {
        // A disconnected device just begins a new game. Its next owner could otherwise delete the
        // account of the first one, who still wants to return to it.
        return AccountLinks().IsDisconnected() ? BeginNewGame(device) : StartAfresh(device, DeleteUser());
    }
    // Taps "Disconnect" and "New game".
    bool BeginNewGame(const Device& device) { return StartAfresh(device, LeaveAccount()); }
    // The account is left before this is called, as the argument is evaluated first. If that was
    // refused, nothing on the device may change. Otherwise the data goes before the restart, so
    // that the next game begins empty.
    bool StartAfresh(const Device& device, bool hasLeft) {
        if (!hasLeft) return false;
        DeletePlayerData();
        End(false);
        Begin(device);
        return true;
    }
    void Win(int levels) {
        // The transaction covers both values until the end of the method, so level and supplies
        // are saved together. The last test relies on this: supplies must match the level even if
        // the game was killed.
        const SaveTransaction won;
        player.CurrentMatchThreeLevel = player.CurrentMatchThreeLevel + levels;
        player.SuppliesCount = player.SuppliesCount + levels;
    }

    // Chooses the account's game even if its level is lower. Unless set, the higher level wins.
    bool prefersAccount = false;
    bool isDeclining = false;  // says "Not now" if possible
    int questions = 0;         // how often the player had to choose
    int warnings = 0;          // how often the game has warned that a choice deletes progress
};

// Ann has two or three devices. Others play on them, too.
class Devices : public DevicesTest, public testing::WithParamInterface<int> {
protected:
    // Takes one random action in the running game and keeps "all" in step with it. The caller adds
    // what the device shows afterwards, so most branches needn't record their own gains.
    void ActAtRandom(const Device& device) {
        constexpr const char* troubles[] = {"up", "offline", "500", "404", "page", "lost", "once:404", "200"};
        constexpr const char* paths[] = {"/", "/v1.0/profile", "/v1.0/auth", "/v1.0/gdpr", "/v1.0/teams"};
        // The upper bound of Range is excluded. On the first server acts 0 to 19 are possible, on
        // another one just 3 to 15: trouble, pausing, buying, winning, disconnecting and ordering.
        // Deleting, signing in and lending need the first server, whose accounts the checks are
        // about.
        const int act = current == "first" ? dice.Range(0, 20) : dice.Range(3, 16);
        if (act == 0) {
            // Has to be read before Delete, which may change the session to a new account.
            const std::string account = Session().userID;
            // After a deletion the expectation is built anew from what still exists: the server's
            // copy, the files of each device and the open orders. Those devices can bring their
            // progress back, so it isn't gone.
            all = Delete(device) ? Belongings() : Here();
            // With trouble still on, the server's copy would look empty and too little would be
            // expected.
            services->SetBehaviour("up");
            all.Add(StoredForAnn());
            // The reply may have been lost, so look into the server's database.
            if (!account.empty() && !KnownPlayer(account)) deleted.insert(account);
            for (const Device& one : devices) {
                all.Add(On(one));
                AddOrders(one);
            }
        } else if (act <= 2) {
            // Half of these sign-ins are cut off after 0 to 59 frames.
            if (dice.Range(0, 2) == 0)
                BeginToSignIn(device, "ann", dice.Range(0, 60));
            else
                SignIn(device);
        } else if (act <= 4) {
            // The trouble stays for the following acts, until one of them or End sets the server
            // to "up" again.
            services->SetBehaviour(troubles[dice.Range(0, 8)], paths[dice.Range(0, 5)]);
        } else if (act <= 6) {
            World::SendPaused(true);
            RunAndChoose(CloudProfileDataManager::Instance()->Resume());
        } else if (act <= 8) {
            // Buy expects an order at once, which an open order for the same product would
            // prevent.
            if (!PurchaseService::Instance().HasOpenOrder("brisklane.coins.1")) Buy();
        } else if (act <= 13) {
            Win(act);
        } else if (act == 14) {
            UnlinkGoogle();
        } else if (act == 15) {
            Order();
            // The open order is expected from now on, although it isn't paid yet. The last rounds
            // of the test approve it.
            AddOrders(device);
        } else if (act <= 17) {
            Lend(device);
        } else if (act == 18) {
            // A new game is begun only where Ann can come back to the old one: she is linked with
            // Google, or has disconnected and can sign in again. The progress of a plain guest
            // would be gone for good, and the test would wrongly report a loss.
            const bool canReturn = AccountLinks().HasProvider(AuthProvider::GoogleSignIn);
            if (canReturn || AccountLinks().IsDisconnected()) BeginNewGame(device);
        } else {
            isDeclining = true;
            SignIn(device);
            isDeclining = false;
        }
    }
    // Adds what Ann has ordered on the device. If her account was deleted while somebody else used the device, it is
    // lost.
    void AddOrders(const Device& device) {
        // The preferences are searched for the ids of deleted accounts. If one is found there, the
        // open orders go to "lost" instead of "all".
        const std::string text = ReadFile(device.folder / "preferences.json").value_or("");
        const auto isBuyer = [&text](const std::string& id) { return text.find(id) != text.npos; };
        (std::ranges::none_of(deleted, isBuyer) ? all : lost).Add(OrderedOn(device));
    }
    // Somebody else plays on the device and gives it back. Does nothing if Ann can't sign in, or if her saved game
    // wasn't compared yet.
    void Lend(const Device& device) {
        services->SetBehaviour("up");
        // The server may have deleted the account, although its reply was lost.
        RunAndChoose(CloudProfileDataManager::Instance()->Resume());
        // Ann's game has to belong to her account before anybody else may replace it.
        SignIn(device);
        Win(1);
        if (!AccountLinks().HasProvider(AuthProvider::GoogleSignIn) || !Session().isProfileLoaded) return;
        // The state that Ann must find again at the end, whatever happens on the device in
        // between.
        Belongings anns = Here();
        // A guest comes in a third of the cases and always starts a new game. Bob does so in half
        // of the remaining two thirds, so two thirds of the visits begin with a new game.
        const bool isGuest = dice.Range(0, 3) == 0, isNewGame = isGuest || dice.Range(0, 2) == 0;
        // Without a new game Ann always disconnects, so that Bob's sign-in doesn't meet her link.
        // Before a new game she does so in half of the cases, as leaving must work both ways.
        if (!isNewGame || dice.Range(0, 2) == 0) EXPECT_TRUE(UnlinkGoogle());
        const std::string account = Session().userID;
        if (dice.Range(0, 2) == 0)  // Ann plays on another device, which restores the link
            EXPECT_EQ(Self().Post("/v1.0/auth/google/connect", R"({"token":"google:ann"})"), 200);
        if (isNewGame) {
            EXPECT_TRUE(BeginNewGame(device));
            EXPECT_EQ(Here(), Belongings()) << "everybody can start at level 1";
        }
        // Bob's sign-in must fail as a whole if his saved game can't be fetched: Ann's game stays,
        // and the level won then is hers.
        if (!isNewGame && dice.Range(0, 2) == 0) {
            services->SetBehaviour("500", "/v1.0/profile");
            SignInBob(device);
            services->SetBehaviour("up");
            Win(1);  // Ann plays on, because Bob's saved game doesn't arrive
            ++anns.level;
            EXPECT_EQ(Here(), anns);
        }
        // In two of three cases the account's game is chosen if there is a question.
        prefersAccount = dice.Range(0, 3) > 0;
        if (!isGuest) {
            SignInBob(device);
            EXPECT_NE(Session().userID, account) << "one of them could delete it for both";
            // Applies to Bob's first visit or the first after his deletion. If he chose the
            // account or a new game was begun, he starts at 1. Otherwise he continues at Ann's
            // level without her orders: from level 12 with two orders he gets level 12 and none.
            if (!bobs) bobs.emplace().level = prefersAccount || isNewGame ? 1 : anns.level;
            EXPECT_EQ(Here(), *bobs);
        }
        // An open order of Ann's blocks the same product in the store. A guest who therefore can't
        // buy wins more instead: if Ann is at level 5, the guest goes from 1 to 7.
        const bool canBuy = !PurchaseService::Instance().HasOpenOrder("brisklane.coins.1");
        // The game ignores a guest's first level, unless the guest has bought something.
        Win(isGuest && (!canBuy || anns.level <= 2) ? anns.level + 1 : 1);
        if (canBuy) Buy();
        if (isGuest) {
            const Belongings guests = Here();
            // Ann tries to sign in while the guest's game is on the device, but declines. The
            // guest must lose nothing by that.
            isDeclining = true;
            SignIn(device);
            isDeclining = false;
            EXPECT_EQ(Here(), guests);
        } else {
            // Bob's next visit is compared with this.
            bobs = Here();
        }
        // The guest's profile is always deleted, as nobody could sign in to it again. Bob deletes
        // his in a third of the cases, and his next visit then starts with a new account.
        if (isGuest || dice.Range(0, 3) == 0) {
            EXPECT_TRUE(Delete(device));
            if (!isGuest) bobs.reset();
        } else {
            EXPECT_TRUE(dice.Range(0, 2) == 0 ? UnlinkBob() : BeginNewGame(device));
        }
        // Ann must get back exactly her own state: nothing missing, and neither levels nor orders
        // of the visitor.
        SignIn(device);
        prefersAccount = false;
        EXPECT_EQ(Here(), anns);
    }
    void SignInBob(const Device& device) {
        bobUsesFacebook ? SignInWithFacebook(device, "bob") : SignIn(device, "bob");
    }
    bool UnlinkBob() { return bobUsesFacebook ? Finish(AccountLinks().LogoutWithFacebook()) : UnlinkGoogle(); }
    // Restores a backup if the server has everything that is on the device. Otherwise progress would really be lost.
    void RestoreBackup(Device& device) {
        // The backup may hold another account than Ann's. Its refresh token shows what the server
        // has for that one, too. This must run between End and Begin, as it replaces the files of
        // the device.
        const std::optional<std::string> identity = ReadFile(device.backup / "auth/default/identity");
        Belongings kept = StoredForAnn();
        if (identity)
            kept.Add(Stored("refresh", {{"refreshToken", FromJson<AuthStoredIdentity>(*identity).RefreshToken.Token}}));
        // Anything the device hasn't uploaded would vanish with its folder, so the backup isn't
        // used in that case.
        if (!kept.Has(On(device))) return;
        // The store's orders don't go back in time with a backup. The current file replaces the
        // one in the backup, and if the device has none, the restored folder has none either.
        std::filesystem::remove(device.backup / storeFile);
        if (exists(device.folder / storeFile))
            std::filesystem::rename(device.folder / storeFile, device.backup / storeFile);
        std::filesystem::remove_all(device.folder);
        std::filesystem::rename(device.backup, device.folder);
        // The backup has become the device's folder, so another one can be made later.
        device.hasBackup = false;
    }

    // The parameter is the seed, so a failing round draws the same numbers when repeated. An
    // additional call of dice anywhere changes all choices after it.
    Random dice{static_cast<std::uint32_t>(GetParam() + 1)};
    std::vector<Device> devices;
    Belongings all;                  // what Ann must have in the end
    Belongings lost;                 // only the orders matter. They return if another server has a player with that id
    std::optional<Belongings> bobs;  // no value if Bob has no account
    // Odd rounds use Facebook for Bob, so that his link and Ann's belong to different providers.
    // In even rounds both use Google.
    const bool bobUsesFacebook = GetParam() % 2 == 1;
    std::set<std::string> deleted;  // accounts
};
INSTANTIATE_TEST_SUITE_P(, Devices, testing::Range(0, kit::Rounds(12)));

}  // namespace

// Two people share a tablet, next to a phone of their own. Later both get a new phone.
TEST_F(DevicesTest, PeopleWhoShareADeviceKeepTheirOwnProgress) {
    // The expected state of each person, which the test updates as they play.
    struct Person {
        std::string name;
        int level;
        std::size_t purchases;
    } people[] = {{"ann", 60, 2}, {"bob", 12, 1}};
    const auto device = [this](const std::string& name) { return Device{data.folder / name, {}}; };
    const auto expectOwnProgress = [this](const Person& person) {
        SCOPED_TRACE(person.name);
        EXPECT_EQ(Here().level, person.level);
        EXPECT_EQ(Here().orders.size(), person.purchases);
        // Coins are compared as well as ids: Ann's 2 purchases must give 2000, and a purchase
        // delivered twice would show here.
        EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + 1000 * static_cast<int>(person.purchases));
        EXPECT_THAT(Self().Request("GET", "/v1.0/teams/user").Content, testing::HasSubstr("Team of " + person.name));
    };
    for (const Person& person : people) {
        Begin(device(person.name + "'s phone"));
        // A new game starts at level 1, so 59 levels lead to 60.
        Win(person.level - 1);
        for (std::size_t count = 0; count < person.purchases; ++count) Buy();
        SignIn(device(person.name + "'s phone"), person.name);
        ASSERT_EQ(Self().Post("/v1.0/teams", R"({"name":"Team of )" + person.name + R"(","public":true})"), 200);
        End(false);
    }

    const Device tablet = device("tablet");
    for (int turn = 0; turn < 3; ++turn)
        for (Person& person : people) {
            Begin(tablet);
            // At the very first visit nobody is signed in on the tablet. Comparing the address
            // with the array finds the first person, for which the loop must use references.
            if (turn > 0 || &person != people) EXPECT_TRUE(UnlinkGoogle());
            SignIn(tablet, person.name);
            expectOwnProgress(person);
            Win(1);
            Buy();
            // After three turns Ann is expected at level 63 with 5 purchases, and Bob at 15 with
            // 4. The new phones must show the same.
            ++person.level;
            ++person.purchases;
            End(false);
        }
    EXPECT_EQ(questions, 0);
    for (const Person& person : people) {
        Begin(device("new phone of " + person.name));
        SignIn(device("new phone of " + person.name), person.name);
        expectOwnProgress(person);
        End(false);
    }
}

TEST_F(DevicesTest, PhonesTakeTurnsWithoutQuestions) {
    const Device phones[] = {{data.folder / "one", {}}, {data.folder / "two", {}}};
    Belongings anns;
    for (int turn = 0; turn < 4; ++turn)
        for (const Device& phone : phones) {
            Begin(phone);
            if (turn == 0) SignIn(phone);
            // Each phone must begin with what the other one ended with, even though that one was
            // killed.
            EXPECT_EQ(Here(), anns);
            Win(1);
            if (turn == 1) Buy();
            anns = Here();
            // The progress has to reach the server before the trouble starts, since the kill below
            // loses what comes later.
            CloudProfileDataManager::Instance()->FinishUploads();
            services->SetBehaviour("500", "/v1.0/profile");
            Store().SyncAllData();  // this upload is lost, but contains nothing new
            CloudProfileDataManager::Instance()->FinishUploads();
            End(true);
        }
    EXPECT_EQ(questions, 0);

    // Both phones now win levels without knowing of each other. The first goes from 8 to 13, the
    // second from 9 to 14, while the server still has 9.
    for (const Device& phone : phones) {
        services->SetBehaviour("offline");
        Begin(phone);
        Win(5);
        End(true);
    }
    // The first phone brings 13 over the server's 9, and the second 14 over 13, with one question
    // each. In the second pass there is nothing left to compare, so both end with 14, which is
    // anns.level + 5.
    for (const int turn : {0, 1, 0, 1}) {
        Begin(phones[turn]);
        End(false);
    }
    EXPECT_EQ(questions, 2) << "each phone has something to lose, but only once";
    for (const Device& phone : phones) EXPECT_EQ(On(phone).level, anns.level + 5);
}

TEST_F(DevicesTest, NextOwnerStartsAfreshAndTheFirstOneLosesNothing) {
    const Device oldPhone{data.folder / "old phone", {}}, newPhone{data.folder / "new phone", {}};
    Begin(oldPhone);
    SignIn(oldPhone);
    Win(59);
    Buy();
    // Taken before the order, which isn't paid while Ann uses the phone. The new phone is
    // therefore expected without it.
    const Belongings anns = Here();
    const std::string account = Session().userID;
    Order();
    EXPECT_TRUE(UnlinkGoogle());
    services->SetBehaviour("500", "/v1.0/profile");
    EXPECT_FALSE(Delete(oldPhone)) << "the progress isn't saved online yet";
    EXPECT_EQ(Here(), anns);
    services->SetBehaviour("up");
    EXPECT_TRUE(Delete(oldPhone));
    EXPECT_EQ(Here(), Belongings());
    EXPECT_NE(Session().userID, account);
    EXPECT_TRUE(Session().IsAnonymous());
    // The order is paid while the next owner plays, who must get nothing from it.
    Approve();
    EXPECT_EQ(Here(), Belongings()) << "the order belongs to the first owner";
    End(false);

    Begin(newPhone);
    SignIn(newPhone);
    EXPECT_EQ(Here(), anns);
    EXPECT_EQ(Session().userID, account);
    End(false);
}

TEST_F(DevicesTest, NewGameOnOneDeviceChangesNothingElsewhere) {
    const Device phone{data.folder / "phone", {}}, tablet{data.folder / "tablet", {}};
    Begin(phone);
    Win(59);
    Buy();
    SignIn(phone);
    const Belongings anns = Here();
    const std::string account = Session().userID;
    End(false);

    Begin(tablet);
    SignIn(tablet);
    Win(1);
    services->SetBehaviour("500", "/v1.0/profile");
    EXPECT_FALSE(BeginNewGame(tablet)) << "the level isn't saved online yet";
    EXPECT_EQ(Here().level, anns.level + 1);
    services->SetBehaviour("up");
    EXPECT_TRUE(BeginNewGame(tablet));
    EXPECT_EQ(Here(), Belongings());
    Buy();
    // A balance that marks the new game, so that the last check can tell it from Ann's.
    player.CoinsCount = 7;
    const Belongings bens = Here();
    End(false);

    Begin(phone);
    EXPECT_EQ(Session().userID, account);
    EXPECT_TRUE(AccountLinks().HasProvider(AuthProvider::GoogleSignIn));
    // The level that Ann won on the tablet arrives, but the purchase made in the new game there
    // doesn't.
    EXPECT_EQ(Here().level, anns.level + 1);
    EXPECT_EQ(Here().orders, anns.orders);
    EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + 1000);
    End(false);
    Begin(tablet);
    EXPECT_EQ(Here(), bens);
    EXPECT_EQ(player.CoinsCount, 7);
    EXPECT_EQ(questions, 0);
    End(false);
}

TEST_F(DevicesTest, NobodyLeavesAnAccountThatWasDeletedElsewhere) {
    const Device tablet{data.folder / "tablet", {}};
    for (const bool isNoticed : {false, true}) {
        Begin(tablet);
        SignIn(tablet);
        Win(5);
        const int level = Here().level;
        // Deletes the account at the server behind the game's back, as another device would.
        ASSERT_EQ(Self().Post("/v1.0/gdpr/delete", R"({"aaid":""})"), 200);
        // In the second round the game already knows of the deletion when the player confirms, in
        // the first it has to find out while leaving.
        if (isNoticed) Finish(CloudProfileDataManager::Instance()->Resume());  // while the popup is open
        EXPECT_FALSE(BeginNewGame(tablet)) << "the progress is only on this device";
        EXPECT_EQ(Here().level, level);
        End(false);
    }
}

TEST_F(DevicesTest, GameCanBeKilledWhileANewOneBegins) {
    const Device tablet{data.folder / "tablet", {}};
    const std::filesystem::path account = tablet.folder / "auth", copy = data.folder / "copy";
    Begin(tablet);
    SignIn(tablet);
    Win(5);
    const Belongings anns = Here();
    std::filesystem::copy(account, copy, std::filesystem::copy_options::recursive);
    // The account is left, but the game is killed before the player data is deleted. The next
    // start has to complete that.
    EXPECT_TRUE(LeaveAccount());
    End(true);
    Begin(tablet);
    EXPECT_EQ(Here(), Belongings()) << "the next player must not continue with Ann's progress";
    End(true);

    std::filesystem::remove_all(account);
    std::filesystem::rename(copy, account);  // as if the game was killed before it forgot the account
    // The opposite state: the progress is gone, but the account is still there. The game must then
    // fetch the progress from the server again.
    std::filesystem::remove(tablet.folder / "data.bin");
    Begin(tablet);
    EXPECT_EQ(Here(), anns);
    End(false);
}

TEST_F(DevicesTest, DisconnectingOneDeviceDoesNotSignOutTheOthers) {
    const Device phone{data.folder / "phone", {}}, tablet{data.folder / "tablet", {}};
    const AuthProvider& google = AuthProvider::GoogleSignIn;
    Begin(phone);
    SignIn(phone);
    RememberedLinks::Set(google, true);  // like the sign-in popup
    End(false);
    Begin(tablet);
    SignIn(tablet);
    Win(1);
    EXPECT_TRUE(UnlinkGoogle());
    RememberedLinks::Set(google, false);
    End(false);

    Begin(phone);
    EXPECT_EQ(Here().level, 2);
    EXPECT_TRUE(RememberedLinks::Has(google)) << "the home screen restores the link";
    SignIn(phone);
    Win(1);
    End(false);
    Begin(tablet);
    // A disconnected device keeps the same account without a link, so it still receives what the
    // phone has won.
    EXPECT_EQ(Here().level, 3);
    EXPECT_FALSE(RememberedLinks::Has(google));
    EXPECT_TRUE(Session().IsAnonymous());
    End(false);
}

// Ann signs in on the family's tablet, on which her brother plays as a guest.
TEST_F(DevicesTest, GuestCanReturnAfterSomebodyElseHasSignedIn) {
    const Device phone{data.folder / "phone", {}}, tablet{data.folder / "tablet", {}};
    Begin(phone);
    Win(59);
    SignIn(phone);
    End(false);
    Begin(tablet);
    Win(9);
    Buy();
    const Belongings bens = Here();
    const std::string guest = Session().userID;
    isDeclining = true;
    for (const bool isKilled : {false, true}) {
        SCOPED_TRACE(isKilled);
        SignIn(tablet);
        // The guest's game must be back right after the declined sign-in, and also after the next
        // start, whether the game was closed or killed.
        for (int start = 0; start < 2; ++start) {
            EXPECT_EQ(Session().userID, guest);
            EXPECT_EQ(Here(), bens);
            EXPECT_FALSE(PreviousAccount::Instance().Exists());
            End(isKilled);
            Begin(tablet);
        }
    }
    // One question for each of the two sign-ins. The restarts ask nothing.
    EXPECT_EQ(questions, 2);
    End(false);
    Begin(phone);
    EXPECT_EQ(Here().level, 60);
    End(false);
}

// A guest copies the game to a new phone, and gives the old one to Bob.
TEST_F(DevicesTest, GuestKeepsTheAccountOnACopiedPhone) {
    const Device oldPhone{data.folder / "old phone", {}}, newPhone{data.folder / "new phone", {}};
    // Bob already has an account with level 9 on the server.
    kit::Somebody("google:bob", {{"CurrentMatchThreeLevel", "9"}});
    Begin(oldPhone);
    Win(5);
    ASSERT_EQ(Self().Post("/v1.0/teams", R"({"name":"Bees","public":true})"), 200);
    const std::string guest = Session().userID, name = player.PlayerName;
    End(false);
    // The copy includes the stored identity, so both phones now use the same guest account.
    // Whatever the old phone does with it would also hit the new one.
    std::filesystem::copy(oldPhone.folder, newPhone.folder, std::filesystem::copy_options::recursive);
    Begin(oldPhone);
    prefersAccount = true;
    SignIn(oldPhone, "bob");
    EXPECT_EQ(Here().level, 9);
    // The game handles the account it has left in the background. The check below, that the guest
    // still has it, makes sense only after that.
    EXPECT_TRUE(Await([] { return !PreviousAccount::Instance().Exists(); }));
    End(false);
    for (const bool isBobDeleted : {false, true}) {
        if (isBobDeleted) {
            Begin(oldPhone);
            EXPECT_TRUE(Delete(oldPhone));
            End(false);
        }
        Begin(newPhone);
        EXPECT_EQ(Session().userID, guest);
        EXPECT_EQ(player.PlayerName.Get(), name);
        EXPECT_EQ(Here().level, 6);
        EXPECT_THAT(Self().Request("GET", "/v1.0/teams/user").Content, testing::HasSubstr("Bees"));
        End(false);
    }
}

// Ann signs in on a new phone to which she has copied her game. The old one still has her token, but shows no links.
TEST_F(DevicesTest, NextOwnerOfACopiedPhoneGetsAnAccount) {
    const Device oldPhone{data.folder / "old phone", {}}, newPhone{data.folder / "new phone", {}};
    Begin(oldPhone);
    Win(5);
    Buy();
    ASSERT_EQ(Self().Post("/v1.0/teams", R"({"name":"Bees","public":true})"), 200);
    const std::string ann = Session().userID;
    const Belongings anns = Here();
    // The link is made at the server without the game, so this phone can't know of it.
    ASSERT_EQ(Self().Post("/v1.0/auth/google/connect", R"({"token":"google:ann"})"), 200);
    SignInWithFacebook(oldPhone, "bob");
    EXPECT_EQ(questions, 1) << "Bob may begin a new game";
    EXPECT_NE(Session().userID, ann);
    EXPECT_TRUE(Here().orders.empty()) << "Ann has paid for them";
    End(false);
    Begin(newPhone);
    SignIn(newPhone);
    EXPECT_EQ(Session().userID, ann);
    EXPECT_EQ(Here(), anns);
    EXPECT_THAT(Self().Request("GET", "/v1.0/teams/user").Content, testing::HasSubstr("Bees"));
    End(false);
}

// Ben plays on Ann's old phone, and can't sign in to her account.
TEST_F(DevicesTest, AnotherGameDoesNotReplaceTheOneOnACopiedPhoneWithoutAQuestion) {
    const Device oldPhone{data.folder / "old phone", {}}, newPhone{data.folder / "new phone", {}};
    kit::Somebody("google:ben", {{"CurrentMatchThreeLevel", "3"}});
    Begin(oldPhone);
    Win(5);
    End(false);
    std::filesystem::copy(oldPhone.folder, newPhone.folder, std::filesystem::copy_options::recursive);
    Begin(newPhone);
    SignIn(newPhone);
    Win(1);
    End(false);
    Begin(oldPhone);
    // Both phones use one account, so the old one takes over the level: 1 + 5 + 1 = 7. Another win
    // makes it 8.
    EXPECT_EQ(Here().level, 7) << "the game of the new phone";
    Win(1);
    questions = 0;
    isDeclining = true;
    SignIn(oldPhone, "ben");
    EXPECT_EQ(questions, 1);
    EXPECT_EQ(Here().level, 8);
    End(false);
}

// The server has restored a backup that doesn't know Ann's sign-in. Bob uses her tablet, and deletes his own profile.
TEST_F(DevicesTest, PlayerKeepsAnAccountWhoseSignInTheServerHasLost) {
    const Device phone{data.folder / "phone", {}}, tablet{data.folder / "tablet", {}};
    Begin(tablet);
    Win(5);
    Buy();
    SignIn(tablet);
    const std::string ann = Session().userID;
    const Belongings anns = Here();
    End(false);
    Begin(phone);
    SignIn(phone);
    End(false);
    LoseSignIns();
    kit::Somebody("google:bob", {{"CurrentMatchThreeLevel", "9"}});

    Begin(tablet);
    prefersAccount = true;
    SignIn(tablet, "bob");
    EXPECT_EQ(Here().level, 9);
    EXPECT_TRUE(Delete(tablet));
    End(false);
    // The phone has no sign-in that could bring Ann back, just its stored identity. Bob's deletion
    // must not have touched her account.
    Begin(phone);
    EXPECT_EQ(Session().userID, ann);
    EXPECT_EQ(Here(), anns);
    End(false);
}

// Ann's tablet has the only copy of her game that she can still reach.
TEST_F(DevicesTest, NobodyReplacesAGameWithoutAQuestionIfTheServerHasLostItsSignIn) {
    const Device tablet{data.folder / "tablet", {}};
    Begin(tablet);
    Win(56);
    Buy();
    SignIn(tablet);
    const Belongings anns = Here();
    End(false);
    LoseSignIns();
    kit::Somebody("google:bob", {{"CurrentMatchThreeLevel", "9"}});

    Begin(tablet);
    isDeclining = true;
    SignIn(tablet, "bob");
    EXPECT_EQ(questions, 1);
    EXPECT_EQ(Here(), anns);
    // Now a choice is made: level 57 beats Bob's 9, so he continues Ann's game, but without her
    // orders.
    isDeclining = false;
    SignIn(tablet, "bob");
    EXPECT_EQ(Here().level, 57);
    EXPECT_TRUE(Here().orders.empty()) << "Ann has paid for them";
    End(false);
}

// The first owner signs in on a new phone before the next one does anything on the old phone.
TEST_F(DevicesTest, OldPhoneStaysDisconnectedWhenItsFirstOwnerReturns) {
    for (const bool isDeleted : {true, false}) {
        SCOPED_TRACE(isDeleted);
        // Each round needs its own folders and accounts, as the server's data stays for the whole
        // test.
        const std::string round = std::to_string(isDeleted);
        const Device oldPhone{data.folder / ("old phone" + round), {}},
            newPhone{data.folder / ("new phone" + round), {}};
        Begin(oldPhone);
        Win(59);
        Buy();
        SignIn(oldPhone, "ann" + round);
        const std::string account = Session().userID;
        EXPECT_TRUE(UnlinkGoogle());
        End(false);
        Begin(newPhone);
        SignIn(newPhone, "ann" + round);
        Win(1);
        const Belongings anns = Here();
        End(false);

        kit::Somebody("google:bob" + round, {{"CurrentMatchThreeLevel", "9"}});
        questions = 0;
        Begin(oldPhone);
        EXPECT_TRUE(Session().IsAnonymous());
        EXPECT_FALSE(RememberedLinks::Has(AuthProvider::GoogleSignIn)) << "the game would sign in again by itself";
        if (isDeleted)
            EXPECT_TRUE(Delete(oldPhone));
        else
            SignIn(oldPhone, "bob" + round);
        // Deleting gives a new game at level 1. Signing in gives Bob's own game with level 9,
        // although Ann's level was 60.
        EXPECT_EQ(Here().level, isDeleted ? 1 : 9);
        EXPECT_EQ(questions, 0) << "Ann's game is saved online";
        EXPECT_NE(Session().userID, account);
        End(false);
        Begin(newPhone);
        EXPECT_EQ(Session().userID, account);
        EXPECT_EQ(Here(), anns);
        EXPECT_TRUE(AccountLinks().HasProvider(AuthProvider::GoogleSignIn));
        End(false);
    }
}

// Bob has never signed in before. He can begin a new game, or continue without what Ann has paid for.
TEST_F(DevicesTest, NewPlayerCanChooseANewGame) {
    for (const bool isNewGame : {true, false}) {
        SCOPED_TRACE(isNewGame);
        const Device tablet{data.folder / ("tablet" + std::to_string(isNewGame)), {}};
        Saved<bool> pass("IsPremiumPassActivated");
        Begin(tablet);
        Win(5);
        Buy();
        pass = true;
        SignIn(tablet, "ann" + std::to_string(isNewGame));
        const Belongings anns = Here();
        EXPECT_TRUE(UnlinkGoogle());
        questions = 0;
        // Selects the empty game of the new account, or leaves the choice to the higher level,
        // which is that of the game on the device.
        prefersAccount = isNewGame;
        SignIn(tablet, "bob" + std::to_string(isNewGame));
        EXPECT_EQ(questions, 1);
        EXPECT_EQ(Here().level, isNewGame ? 1 : 6);
        // Who continues Ann's game keeps the 1000 coins that it already contains, but neither her
        // order nor her pass.
        EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + (isNewGame ? 0 : 1000));
        EXPECT_TRUE(Here().orders.empty());
        EXPECT_FALSE(pass);
        const std::string bob = Session().userID, name = player.PlayerName;
        // Sends what is still waiting, so that the server has Bob's name when the test looks it
        // up.
        Finish(Outbox::Instance().SendAll());

        EXPECT_TRUE(UnlinkGoogle());
        SignIn(tablet, "ann" + std::to_string(isNewGame));
        EXPECT_EQ(Here(), anns);
        EXPECT_TRUE(pass);
        End(false);

        const auto known = KnownPlayer(bob);
        EXPECT_EQ(known->Text("name"), name);
        EXPECT_NE(known->Text("country"), "") << "the ranking of the country needs it";
    }
}

// Ann always returns to the game that somebody else has continued.
TEST_F(DevicesTest, PurchasesComeOnceIfTheirBuyerReturns) {
    const Device tablet{data.folder / "tablet", {}};
    Begin(tablet);
    const int boosters = player.BoosterQuantity(BoostType::Stripes);
    Win(5);
    Buy("brisklane.bundle.1");
    SignInWithFacebook(tablet, "ann");
    int bundles = 1;
    // The first element names the pair type, which the braced ones need. Of the three visitors
    // only Cleo buys something.
    for (const auto& [name, buys] : {std::pair("ben", false), {"cleo", true}, {"dan", false}}) {
        EXPECT_TRUE(Finish(AccountLinks().LogoutWithFacebook()));
        SignIn(tablet, name);
        EXPECT_EQ(player.TotalIAPCount, 0);
        if (buys) Buy("brisklane.bundle.1");
        // Cleo's bundle counts for Ann from then on, as Ann continues that game. Her return gives
        // 9000 coins, 4 boosters and 7200 of infinite lives for two bundles, and Dan's visit must
        // not change that.
        bundles += buys ? 1 : 0;
        Win(1);
        SignInWithFacebook(tablet, "ann");
        EXPECT_EQ(player.TotalIAPCount, bundles);
        EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + 4500 * bundles);
        EXPECT_EQ(player.BoosterQuantity(BoostType::Stripes), boosters + 2 * bundles);
        EXPECT_EQ(player.Lives.InfiniteDuration, 3600 * bundles);
    }
    // Two for each of the three visitors: each round has two sign-ins.
    EXPECT_EQ(questions, 6);
    End(false);
}

TEST_F(DevicesTest, SeasonPassReturnsToItsBuyerWithoutItsFormerRewards) {
    const Device tablet{data.folder / "tablet", {}};
    // Fills the current target and lets the pass move on to the next tier.
    const auto completeTier = [] {
        Pass().PendingCollectedTarget = Pass().Target();
        Pass().UpdateCollectedTarget();
    };
    Begin(tablet);
    Win(50);
    Buy(Pass().IAPProductId());
    completeTier();
    completeTier();
    EXPECT_TRUE(Pass().Claim(Pass().premium, 1));
    SignInWithFacebook(tablet, "ann");
    EXPECT_TRUE(Finish(AccountLinks().LogoutWithFacebook()));
    SignIn(tablet, "bob");
    EXPECT_FALSE(Pass().IsPremiumPassActivated());
    // Tier 2 is complete, but its premium reward belongs to the buyer of the pass.
    EXPECT_FALSE(Pass().Claim(Pass().premium, 2));
    completeTier();
    Win(1);
    SignInWithFacebook(tablet, "ann");
    EXPECT_TRUE(Pass().IsPremiumPassActivated());
    // Tier 1 was claimed before and must not come back. Tier 2 was left open, and tier 3 was
    // completed while Bob played.
    EXPECT_THAT(Pass().premium.pending.Items(), testing::ElementsAre("2", "3"));
    End(false);
}

TEST_F(DevicesTest, PurchaseThatIsPaidLaterGoesToItsBuyer) {
    for (const bool choosesOwnProgress : {true, false}) {
        SCOPED_TRACE(choosesOwnProgress);
        const std::string round = std::to_string(choosesOwnProgress);
        const Device phone{data.folder / ("phone" + round), {}}, tablet{data.folder / ("tablet" + round), {}};
        // In the first round Bob has a game of his own with level 2 and goes back to it. In the
        // second he is new and continues with Ann's level 6.
        if (choosesOwnProgress) {
            Begin(phone);
            Win(1);
            SignIn(phone, "bob" + round);
            End(false);
        }

        Begin(tablet);
        Win(5);
        SignIn(tablet, "ann" + round);
        Order();
        EXPECT_TRUE(UnlinkGoogle());
        prefersAccount = choosesOwnProgress;
        SignIn(tablet, "bob" + round);
        Simulation::SetReply("store", "bought");
        // Ann's order is paid during Bob's session. It must wait for her instead of appearing
        // among his orders.
        Run(60);
        EXPECT_EQ(Here().level, choosesOwnProgress ? 2 : 6);
        EXPECT_TRUE(Here().orders.empty());

        if (choosesOwnProgress) {
            EXPECT_TRUE(DeleteUser());
            DeletePlayerData();
            End(false);
            Begin(tablet);
        } else {
            EXPECT_TRUE(UnlinkGoogle());
        }
        prefersAccount = true;
        SignIn(tablet, "ann" + round);
        // The order arrives once, whether Bob's profile was deleted or just disconnected in
        // between.
        EXPECT_EQ(Here().orders.size(), 1);
        EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + 1000);
        End(false);
    }
}

TEST_F(DevicesTest, PurchaseIsDeliveredAfterItsBuyerWasDeleted) {
    prefersAccount = true;
    for (const bool isDeletedHere : {true, false}) {
        SCOPED_TRACE(isDeletedHere);
        const Device tablet{data.folder / ("tablet" + std::to_string(isDeletedHere)), {}};
        Begin(tablet);
        SignIn(tablet);
        Order();
        EXPECT_TRUE(UnlinkGoogle());
        // Two changes of account follow without a restart, so the order has passed through Bob's
        // session before its buyer is deleted.
        ASSERT_EQ(LinkWithGoogle("bob"), AccountResult::ACCOUNT_LOGIN);
        ASSERT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LOGIN);
        if (isDeletedHere) {
            EXPECT_TRUE(DeleteUser());
            DeletePlayerData();
        } else {
            End(false);
            Begin(tablet);
            EXPECT_EQ(Self().Post("/v1.0/gdpr/delete", R"({"aaid":""})"), 200);
            End(false);
            // The restart lets the game notice that the account was deleted elsewhere.
            Begin(tablet);
        }
        Simulation::SetReply("store", "bought");
        Run(60);
        // The buyer no longer exists, so the paid order goes to the game that is on the device
        // now.
        EXPECT_EQ(Here().orders.size(), 1);
        End(false);
    }
}

// The last upload has failed when the next player signs in.
TEST_F(DevicesTest, ProgressIsSavedOnlineBeforeSomebodyElseSignsIn) {
    const Device tablet{data.folder / "tablet", {}};
    prefersAccount = true;
    Begin(tablet);
    SignIn(tablet);
    EXPECT_TRUE(UnlinkGoogle());
    // Neither an error nor the behaviour "200" may count as a saved profile. As long as the upload
    // isn't confirmed, the change to Bob has to fail, because Ann's levels exist just here.
    for (const char* failure : {"500", "200"}) {
        SCOPED_TRACE(failure);
        services->SetBehaviour(failure, "/v1.0/profile");
        Win(5);
        CloudProfileDataManager::Instance()->FinishUploads();
        EXPECT_EQ(LinkWithGoogle("bob"), AccountResult::FAILED);
    }
    services->SetBehaviour("up");

    SignIn(tablet, "bob");
    Win(1);
    EXPECT_TRUE(UnlinkGoogle());
    SignIn(tablet);
    // Both failed rounds count: 1 + 5 + 5 = 11. Bob's level isn't added.
    EXPECT_EQ(Here().level, 11);
    End(false);
}

// The player signs in to an older account, and keeps this device's progress.
TEST_F(DevicesTest, LeagueContinuesWithTheProgressThatThePlayerKeeps) {
    for (const bool isGuest : {true, false}) {
        SCOPED_TRACE(isGuest);
        const std::string round = std::to_string(isGuest);
        const Device phone{data.folder / ("phone" + round), {}}, tablet{data.folder / ("tablet" + round), {}};
        Begin(phone);
        Win(1);
        SignIn(phone, "ann" + round);
        End(false);
        Begin(tablet);
        SceneObject::Create("Contests").Add<Contests>();
        Win(5);
        player.CurrentLeagueStage = 4;
        // Runs the test with an account that has a link, too, not just with a guest.
        if (!isGuest) ASSERT_EQ(LinkWithFacebook("ann"), AccountResult::ACCOUNT_LINKED);
        Order();
        ASSERT_EQ(LinkWithGoogle("ann" + round), AccountResult::ACCOUNT_LOGIN);
        RestartGame();
        End(false);
        Begin(tablet);
        // The device's 6 beats the account's 2, so the league stage of the device has to come
        // along.
        EXPECT_EQ(Here().level, 6);
        EXPECT_EQ(player.CurrentLeagueStage, 4);
        Approve();
        EXPECT_EQ(Here().orders.size(), 1) << "ordered before the sign-in, and paid afterwards";
        End(false);
    }
}

TEST_F(DevicesTest, FriendsFindPlayersWhoReturnToTheirAccount) {
    const Device tablet{data.folder / "tablet", {}};
    prefersAccount = true;
    waitsForOutsideWork = true;
    Begin(tablet);
    EXPECT_EQ(LinkWithFacebook("ann"), AccountResult::ACCOUNT_LINKED);
    ASSERT_EQ(Self().Post("/v2.0/leaderboard/score", R"({"level":2,"stars":3})"), 200);
    EXPECT_TRUE(Finish(AccountLinks().LogoutWithFacebook()));
    SignIn(tablet, "bob");
    // The friends can't be told while Ann returns to her account. The trouble ends with the
    // session, so the game has to make up for it after the restart, or her friend wouldn't find
    // her.
    services->SetBehaviour("500", "/v1.0/friends");
    EXPECT_EQ(LinkWithFacebook("ann"), AccountResult::ACCOUNT_LOGIN);
    Run(1);
    End(false);
    Begin(tablet);
    Run(1);
    const kit::TestClient friendly;
    ASSERT_EQ(friendly.Post("/v1.0/friends/social/befriend", R"({"ids":["ann"],"provider":1})"), 200);
    EXPECT_THAT(friendly.Request("GET", "/v1.0/leaderboard/friends").Content, testing::HasSubstr(Session().userID));
    End(false);
}

// The server doesn't know a guest for a while. Meanwhile, the player signs in to a new account, and disconnects.
TEST_F(DevicesTest, LostGuestDoesNotReplaceTheAccountAfterIt) {
    const Device tablet{data.folder / "tablet", {}};
    Begin(tablet);
    Win(5);
    End(false);
    // The prefix makes each stored token unknown to the server, as if it had lost the guest, and
    // can be removed again later.
    Query("UPDATE refresh_tokens SET token = '-' || token");
    Begin(tablet);
    SignIn(tablet);
    Win(20);
    const std::string account = Session().userID;
    EXPECT_TRUE(UnlinkGoogle());
    for (const bool isUploaded : {true, false}) {
        SCOPED_TRACE(isUploaded);
        if (!isUploaded) {
            services->SetBehaviour("500", "/v1.0/profile");
            Win(1);
            CloudProfileDataManager::Instance()->FinishUploads();
        }
        End(true);
        // SQL counts characters from 1, so this drops the dash. Tokens issued in the meantime have
        // none and stay as they are.
        if (isUploaded) Query("UPDATE refresh_tokens SET token = substr(token, 2) WHERE token LIKE '-%'");
        Begin(tablet);
        // 1 + 5 + 20 = 26. The second round adds a level that was never uploaded, and it must
        // survive on the device as 27. The guest, known to the server again, must not replace
        // either.
        EXPECT_EQ(Here().level, isUploaded ? 26 : 27);
        EXPECT_EQ(Session().userID, account);
    }
    End(false);
}

// The game is killed after it has stored Bob's account, but before it has stored his progress. Earlier releases could
// leave a device in this state for days.
TEST_F(DevicesTest, KilledSignInReturnsToTheOwnerOfTheProgress) {
    const Device phone{data.folder / "phone", {}}, tablet{data.folder / "tablet", {}};
    Begin(phone);
    Win(1);
    SignIn(phone, "bob");
    End(false);
    Begin(tablet);
    Win(5);
    Buy();
    Order();
    for (const char* owner : {"guest", "guest with a full disk", "ann"}) {
        SCOPED_TRACE(owner);
        // Converted to a string, as comparing two char pointers would compare addresses.
        if (owner == std::string("ann")) SignIn(tablet);
        const std::string account = Session().userID;
        const Belongings owners = Here();
        // Writes what is still pending, so that the file read next has the owner's latest
        // progress.
        Store().SyncPendingData();
        const std::string profile = *ReadFile(tablet.folder / "data.bin");
        const std::filesystem::path identity = tablet.folder / "auth/default", copy = tablet.folder / "copy";
        std::filesystem::copy(identity, copy);
        prefersAccount = true;
        ASSERT_EQ(LinkWithGoogle("bob"), AccountResult::ACCOUNT_LOGIN);
        EXPECT_EQ(Here().level, 2);
        End(true);
        // Builds the state of the interrupted sign-in: the current identity is Bob's, the profile
        // is the owner's, and the owner's identity lies in "previous".
        ReplaceFile(tablet.folder / "data.bin", profile);
        std::filesystem::remove_all(tablet.folder / "auth/previous");
        std::filesystem::rename(copy, tablet.folder / "auth/previous");
        if (owner == std::string("guest with a full disk")) {
            // A directory with the name of the temporary file keeps the game from writing the
            // identity, like a full disk would. The owner must be able to play nevertheless.
            const std::filesystem::path obstacle = identity / "identity.new";
            std::filesystem::create_directory(obstacle);
            Begin(tablet);
            EXPECT_EQ(Session().userID, account);
            EXPECT_EQ(Here(), owners);
            std::filesystem::remove(obstacle);
            // With the obstacle gone, the return to the owner can be completed, and has to survive
            // the kill that follows.
            Finish(PreviousAccount::Instance().Settle());
            End(true);
        }
        Begin(tablet);
        EXPECT_EQ(Session().userID, account);
        EXPECT_EQ(Here(), owners);
        EXPECT_FALSE(PreviousAccount::Instance().Exists());
    }
    Approve();
    EXPECT_EQ(Here().orders.size(), 2) << "ordered before, and paid now";
    End(false);
}

TEST_F(DevicesTest, SignInCanBeKilledAtAnyTime) {
    const Device phone{data.folder / "phone", {}};
    Begin(phone);
    Win(1);
    SignIn(phone, "bob");
    const std::string bob = Session().userID;
    End(false);
    bool isOver = false;
    // Cuts the sign-in off three frames later each time, with a new tablet, until it finishes. The
    // loop ends only when BeginToSignIn reports a completed change.
    for (int frames = 0; !isOver; frames += 3) {
        SCOPED_TRACE(frames);
        const Device tablet{data.folder / ("tablet" + std::to_string(frames)), {}};
        Begin(tablet);
        Win(5);
        const std::string guest = Session().userID;
        prefersAccount = true;
        isOver = BeginToSignIn(tablet, "bob", frames);
        // There is nothing in between: either Bob's account with level 2, or the guest's with
        // level 6.
        EXPECT_EQ(Session().userID, isOver ? bob : guest);
        EXPECT_EQ(Here().level, isOver ? 2 : 6);
        End(false);
    }
}

// Ann and Bob share two devices, and continue with any game.
TEST_P(Devices, ContainEachPurchaseOnceWhoeverContinues) {
    const Device shared[] = {{data.folder / "phone", {}}, {data.folder / "tablet", {}}};
    for (int session = 0; session < 8; ++session) {
        const Device& device = shared[dice.Range(0, 2)];
        Begin(device);
        for (int acts = dice.Range(2, 9); acts > 0; --acts) {
            const int act = dice.Range(0, 8);
            const bool withGoogle = AccountLinks().HasProvider(AuthProvider::GoogleSignIn);
            if (act <= 1) {
                Buy();
            } else if (act <= 3) {
                Win(act);
            } else if (act == 4 && withGoogle) {
                EXPECT_TRUE(UnlinkGoogle());
            } else if (act == 4 || !AccountLinks().HasProvider(AuthProvider::Facebook)) {
                const std::string name = dice.Range(0, 2) == 0 ? "ann" : "bob";
                // Google is linked first, and Facebook once Google is there, so one game can get
                // links to both Ann's and Bob's accounts.
                const std::string provider = withGoogle ? "facebook" : "google";
                // Must be read before the sign-in, which may change what the server has for this
                // account.
                const Belongings own = Stored(provider + "/login", {{"token", provider + ":" + name}});
                prefersAccount = dice.Range(0, 3) == 0;
                withGoogle ? SignInWithFacebook(device, name) : SignIn(device, name);
                // The last upload of a killed game may have arrived only now.
                RunAndChoose(CloudProfileDataManager::Instance()->DownloadProfileData());
                // Whichever game is continued, the orders that the account had before must still
                // be in it.
                EXPECT_TRUE(std::ranges::includes(Here().orders, own.orders));
            } else {
                EXPECT_TRUE(Finish(AccountLinks().LogoutWithFacebook()));
            }
            // A continued game keeps the coins of orders that others have paid for, and lists
            // those separately. Both lists together must explain the balance: 2 own and 1 of
            // others give 3000 coins.
            const std::size_t orders = Here().orders.size() + SavedList("OrdersOfOthers").Items().size();
            EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + 1000 * static_cast<int>(orders));
        }
        End(dice.Range(0, 3) == 0);
    }
}

TEST_P(Devices, NeverLoseOrDuplicateProgress) {
    // Two or three devices, as the upper bound is excluded.
    for (int number = dice.Range(2, 4); number > 0; --number) {
        const std::filesystem::path folder = data.folder / ("device" + std::to_string(number));
        devices.push_back({folder, folder.string() + ".backup"});
    }
    for (int session = 0; session < 12; ++session) {
        Device& device = devices[static_cast<std::size_t>(dice.Range(0, static_cast<int>(devices.size())))];
        // The root still points at the device of the last session.
        DataFolder::SetRoot(data.folder);
        // One session in six runs against the second server, which has its own data.
        GoTo(dice.Range(0, 6) == 0 ? "second" : "first");
        // The check in RestoreBackup asks the current server, so it must be the first one, where
        // Ann's accounts are.
        if (current == "first" && device.hasBackup && dice.Range(0, 2) == 0) RestoreBackup(device);
        Begin(device);
        for (int acts = dice.Range(1, 8); acts > 0; --acts) {
            ActAtRandom(device);
            // Lend has returned the device by now, so what it shows is Ann's. This sum only grows,
            // except after a deletion, which rebuilds it.
            all.Add(Here());
        }
        End(dice.Range(0, 3) == 0);
        if (!device.hasBackup && dice.Range(0, 2) == 0) {
            // Copied after End, when the game no longer changes its files. The backup stays as it
            // is, getting older, until it's restored.
            std::filesystem::copy(device.folder, device.backup, std::filesystem::copy_options::recursive);
            device.hasBackup = true;
        }
    }
    DataFolder::SetRoot(data.folder);
    GoTo("first");
    // Start several times: the game believes only after some minutes that an account has no profile.
    for (int round = 1; round <= 3; ++round)
        for (const Device& device : devices) {
            Clock::Advance(300);
            Begin(device);
            SignIn(device);
            Approve();
            Belongings here = Here();
            // A new game has level 1 and DEF_SUPPLIES, and each level adds one: level 12 must come
            // with 11 more.
            EXPECT_EQ(player.SuppliesCount, UserData::DEF_SUPPLIES + here.level - 1);
            // Checked before lost orders are taken out below, because one that has returned has
            // brought its coins, too.
            EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + 1000 * static_cast<int>(here.orders.size()));
            // Orders of a deleted account may return or not, so they are ignored unless Ann must
            // have them for another reason.
            std::erase_if(here.orders, [this](const std::string& order) {
                return lost.orders.contains(order) && !all.orders.contains(order);
            });
            // In the first rounds a device may not yet have what the others upload after it. By
            // the third, each must show everything.
            if (round == 3) {
                EXPECT_EQ(here.level, all.level);
                EXPECT_EQ(here.orders, all.orders);
            }
            End(false);
        }
}
