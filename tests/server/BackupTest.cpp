/*
 * Runs the server's backup and restore scripts on a folder of test data, and checks which folders,
 * accounts and sign-ins are left. BackupTest calls the scripts and can put failing programs before
 * the usual ones. RestoreTest adds a server in this process: a test starts it, makes a backup,
 * changes some data, and restores with the server stopped. Afterwards, it compares the account ids
 * that devices get.
 */
#include <boost/algorithm/string/trim.hpp>
#include <cstdlib>
#include <fmt/core.h>
#include <gmock/gmock.h>

#include "engine/core/Json.h"
#include "engine/data/Files.h"
#include "server/framework/Database.h"
#include "tests/kit/OpenIdProvider.h"
#include "tests/kit/ProjectRoot.h"
#include "tests/kit/RealBackend.h"
#include "tests/kit/WorldTest.h"

using namespace engine;
using kit::TestClient;
using testing::HasSubstr;

namespace {

class BackupTest : public kit::WorldTest {
protected:
    // Runs a script for the server's data. Returns what it prints.
    std::string Run(const std::string& script, bool succeeds = true) {
        const std::filesystem::path output = data.folder / "output";
        // The folder of replaced programs comes first in PATH, so they win over the usual ones.
        // The script's name is not quoted, because it may bring arguments, as in "backup --keep
        // 30". Errors go to the same file as the output, and are shown if the result is not the
        // expected one.
        const std::string command =
            fmt::format("PATH='{}':$PATH '{}'/scripts/{} --data '{}' >'{}' 2>&1", programs.string(),
                        kit::ProjectRoot().string(), script, folder.string(), output.string());
        const bool hasSucceeded = std::system(command.c_str()) == 0;
        const std::string printed = ReadFile(output).value_or("");
        EXPECT_EQ(hasSucceeded, succeeds) << printed;
        // Tests pass the folder that "backup" prints on to "restore", so the line break after it
        // must not get into that command.
        return boost::trim_copy(printed);
    }
    // Lets scripts call this one in place of a usual program.
    void ReplaceProgram(const std::string& program, const std::string& script) {
        ReplaceFile(programs / program, "#!/bin/sh\n" + script);
        std::filesystem::permissions(programs / program, std::filesystem::perms::owner_all);
    }
    // Tries to make a backup of a server with these folders, although a program fails. Returns the folders that are
    // left.
    std::vector<std::string> FailToBackUp(const char* program, const std::vector<std::string>& folders) {
        ReplaceProgram(program, "exit 1");
        for (const std::string& name : folders) ReplaceFile(folder / name / "services.db", "");
        Run("backup --keep 30", false);
        std::vector<std::string> left;
        for (const auto& entry : std::filesystem::directory_iterator(folder)) left.push_back(entry.path().filename());
        return left;
    }

    const std::filesystem::path folder = data.folder / "server", programs = data.folder / "programs";
};

// Players of a server whose backup is restored.
class RestoreTest : public BackupTest {
protected:
    void Start() {
        if (isReal) provider.WriteSettings(folder / "services", address);
        services.emplace(folder / "services", "127.0.0.1", 0, true);
        // Port 0 asks for any free port, so clients must be redirected again after each start.
        services->RedirectHostsHere();
    }
    std::string Restore(const std::string& backup) {
        // The script refuses to work while the server runs, so the server stops first and starts
        // again with the restored data.
        services.reset();
        std::string printed = Run("restore " + backup);
        Start();
        return printed;
    }

    // Signs in on a device, and returns the id of the account that it then uses.
    std::string SignIn(const TestClient& device, const std::string& user) {
        const Value::Map token{{"token", isReal ? provider.MakeToken(user, address) : "google:" + user}};
        const std::string linked = Send(device, "google/connect", token);
        // 409 means that the name belongs to another account, so the device moves there. A new
        // device that signs in as "ann" thus returns the id of Ann's account.
        return linked == "409" ? Send(device, "google/login", token) : linked;
    }
    // Starts the game on a device, and returns the id of its account.
    static std::string Open(const TestClient& device) {
        return Send(device, "refresh", {{"refreshToken", device.refreshToken}});
    }
    static std::string Send(const TestClient& device, const std::string& request, const Value::Map& body) {
        const HttpResponse reply = device.Request("POST", "/v1.0/auth/" + request, WriteJson(body));
        // A failure is returned as its status, for example "400", so that comparing it with an
        // account's id fails.
        if (reply.Status != 200) return std::to_string(reply.Status);
        return server::Fields(ParseObject(reply.Content)).Map("user").Text("id");
    }
    static std::string Get(TestClient player, const std::string& path) {
        player.RenewToken();
        return player.Request("GET", path).Content;
    }

    static constexpr const char* address = "https://backend.brisklane.example";
    kit::OpenIdProvider provider;
    bool isReal = false;  // otherwise, players sign in with any name
    std::optional<server::Services> services;
};

}  // namespace

// Otherwise, deleted players would stay in them for longer than promised.
TEST_F(BackupTest, DeletesOldBackupsEvenIfTheDiskIsFull) {
    // The failing sqlite3 prevents a new backup, so the newest of the old ones is the last resort.
    // All folders were made a moment ago, so the dates in the names have to decide. The name
    // backup-1 has no such date, and stays.
    EXPECT_THAT(FailToBackUp("sqlite3", {"services", "backup-2026-01-01-040000", "backup-2026-01-02-040000",
                                         "backup-2026-01-03-040000.part", "former-2026-01-03-120000", "backup-1"}),
                testing::UnorderedElementsAre("services", "backup-2026-01-02-040000", "backup-1"))
        << "the newest one must stay";
}

TEST_F(BackupTest, MakesABackupEvenIfAnOldOneCannotBeDeleted) {
    EXPECT_THAT(FailToBackUp("rm", {"services", "backup-2026-01-01-040000", "backup-2026-01-02-040000"}),
                testing::SizeIs(4));
}

TEST_F(RestoreTest, PlayersStaySignedIn) {
    for (const bool real : {false, true}) {
        SCOPED_TRACE(real);
        // The server of the round before must stop before its folder is removed, and isReal must
        // be set before Start, which reads it.
        services.reset();
        std::filesystem::remove_all(folder);
        isReal = real;
        Start();
        const TestClient ann, bob, deleted, disconnected;
        ASSERT_EQ(SignIn(ann, "ann"), ann.id);
        ASSERT_EQ(SignIn(disconnected, "dan"), disconnected.id);
        ASSERT_EQ(ann.Post("/v1.0/teams", R"({"name":"Bees","public":true})"), 200);
        const std::string backup = Run("backup");

        // The backup doesn't contain these two accounts, Bob's link or the saved game. The checks
        // after the restore show that they are taken over from the current database.
        const TestClient cem, guest;
        ASSERT_EQ(SignIn(bob, "bob"), bob.id);
        ASSERT_EQ(SignIn(cem, "cem"), cem.id);
        ASSERT_EQ(cem.Post("/v1.0/profile", R"({"profile":"a saved game"})"), 200);
        ASSERT_EQ(deleted.Post("/v1.0/gdpr/delete", R"({"aaid":""})"), 200);
        ASSERT_EQ(disconnected.Post("/v1.0/auth/google/disconnect"), 200);
        // The backup still contains the player who was deleted after it, so the script has to end
        // with the id of that account.
        EXPECT_THAT(Restore(backup), testing::EndsWith(":\n" + deleted.id + "|"));

        for (const auto& [player, name] : {std::pair(&ann, "ann"), {&bob, "bob"}, {&cem, "cem"}}) {
            EXPECT_EQ(Open(*player), player->id) << name;
            EXPECT_EQ(SignIn(TestClient(), name), player->id) << name;
        }
        EXPECT_EQ(Open(guest), guest.id);
        EXPECT_EQ(SignIn(disconnected, "bob"), bob.id) << "Bob uses this device now";
        EXPECT_EQ(SignIn(TestClient(), "dan"), disconnected.id);
        EXPECT_THAT(Get(cem, "/v1.0/profile"), HasSubstr("a saved game"));
        EXPECT_THAT(Get(ann, "/v1.0/teams/user"), HasSubstr("Bees"));
    }
}

TEST_F(RestoreTest, PlayersReturnToTheirAccountsAfterALossOfData) {
    Start();
    const TestClient ann;
    ASSERT_EQ(SignIn(ann, "ann"), ann.id);
    const std::string backup = Run("backup");
    services.reset();
    // The -wal file holds SQLite's latest writes, so both files must go for the server to start
    // without data.
    for (const char* file : {"services.db", "services.db-wal"}) std::filesystem::remove(folder / "services" / file);
    Start();
    const TestClient phone, newcomer;
    // The server doesn't know Ann now, so the phone's new account gets her link. After the
    // restore, two accounts claim the name, and the phone has to open the one from the backup.
    ASSERT_EQ(SignIn(phone, "ann"), phone.id);
    ASSERT_EQ(SignIn(newcomer, "bob"), newcomer.id);
    Restore(backup);
    EXPECT_EQ(Open(ann), ann.id);
    EXPECT_EQ(Open(phone), ann.id);
    EXPECT_EQ(SignIn(TestClient(), "ann"), ann.id);
    EXPECT_EQ(Open(newcomer), newcomer.id);
}

TEST_F(RestoreTest, FailedAttemptChangesNothing) {
    Start();
    const std::string backup = Run("backup");
    // Registered after the backup, so opening this account fails if an attempt has put the
    // backup's data in place.
    const TestClient ann;
    ASSERT_EQ(SignIn(ann, "ann"), ann.id);
    EXPECT_THAT(Run("restore " + backup, false), HasSubstr("Stop the game server"));
    // Each replacement drops its own folder from PATH with ${PATH#*:} before exec, or it would
    // call itself forever instead of the usual program.
    for (const std::string program : {"sqlite3", "sync", "mv"}) {
        services.reset();
        // Fails as soon as it gets the name of the new database.
        ReplaceProgram(program, "case $* in *.new*) exit 1 ;; esac; PATH=${PATH#*:} exec " + program + " \"$@\"");
        ReplaceProgram("date", "echo " + program);  // in the same second, the next attempt would need the same folder
        Run("restore " + backup, false);
        std::filesystem::remove_all(programs);
        Start();
        EXPECT_EQ(Open(ann), ann.id) << program;
    }
    ReplaceFile(folder / "services/services.db.new", "an incomplete copy");  // as if an attempt was killed
    Restore(backup);
    EXPECT_EQ(Open(ann), ann.id);
}

TEST_F(RestoreTest, DamagedDatabaseIsReplaced) {
    Start();
    const TestClient ann;
    const std::string backup = Run("backup");
    services.reset();
    const std::string file = folder / "services/services.db";
    ReplaceFile(file, std::string(10'000, 'a'));
    ReplaceFile(file + ".bad", "of an earlier repair");
    EXPECT_THAT(Restore(backup), HasSubstr("must do so again"));
    EXPECT_EQ(Open(ann), ann.id);
    EXPECT_FALSE(std::filesystem::exists(file + ".bad")) << "it tells operators to restore a backup";
}

// Without a current database, nothing else would notice the damage.
TEST_F(RestoreTest, DamagedBackupIsRefused) {
    Start();
    const std::string backup = Run("backup");
    services.reset();
    const std::filesystem::path current = folder / "services/services.db", copy = backup + "/services/services.db",
                                other = data.folder / "other.db";
    std::filesystem::remove(current);
    // An intact database without the server's tables. It must be refused like the cut one, and so
    // must the empty file, which SQLite would open as an empty database.
    server::Database(other).Run("CREATE TABLE notes(text TEXT)");
    const std::string whole = ReadFile(copy).value();
    for (const std::string& damaged :
         {std::string(), std::string("some text"), whole.substr(0, whole.size() / 2), ReadFile(other).value()}) {
        ReplaceFile(copy, damaged);
        EXPECT_THAT(Run("restore " + backup, false), HasSubstr(backup + "/services/services.db is damaged"));
        EXPECT_FALSE(std::filesystem::exists(current));
    }
}

// The operator has signed out everybody who used Ann's account.
TEST_F(RestoreTest, StrangersStaySignedOut) {
    Start();
    const TestClient stranger, ann;
    ASSERT_EQ(SignIn(stranger, "ann"), stranger.id);
    const std::string backup = Run("backup");
    services.reset();
    // Signs out every device while the server is stopped. The backup still has the stranger's
    // token, so bringing it back would undo this.
    server::Database(folder / "services/services.db").Run("DELETE FROM refresh_tokens");
    Start();
    ASSERT_EQ(SignIn(ann, "ann"), stranger.id);
    Restore(backup);
    EXPECT_EQ(Open(stranger), "400");
}

TEST_F(RestoreTest, EarlierReleasesHaveFewerTables) {
    Start();
    const TestClient ann;
    const std::string backup = Run("backup");
    // Linked after the backup, so the link can only come from the current database, even though
    // the table is dropped from both.
    ASSERT_EQ(SignIn(ann, "ann"), ann.id);
    services.reset();
    for (const std::filesystem::path& old : {folder, std::filesystem::path(backup)})
        server::Database(old / "services/services.db").Run("DROP TABLE removed_links");
    Restore(backup);
    EXPECT_EQ(SignIn(TestClient(), "ann"), ann.id);
}
