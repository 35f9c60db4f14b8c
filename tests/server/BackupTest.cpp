#include <cstdlib>
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/data/Files.h"
#include "tests/kit/ProjectRoot.h"
#include "tests/kit/WorldTest.h"

class BackupTest : public kit::WorldTest {
protected:
    // Makes a backup of a server with these folders, but with another program instead of a usual one. Returns the
    // folders that are left.
    std::vector<std::string> BackUp(const char* program, const char* script, const std::vector<std::string>& folders) {
        const std::filesystem::path programs = data.folder / "programs", server = data.folder / "server";
        engine::ReplaceFile(programs / program, std::string("#!/bin/sh\n") + script);
        std::filesystem::permissions(programs / program, std::filesystem::perms::owner_all);
        for (const std::string& folder : folders) engine::ReplaceFile(server / folder / "services.db", "");
        const std::string command = fmt::format("PATH='{}':$PATH '{}' --data '{}' --keep 30", programs.string(),
                                                (kit::ProjectRoot() / "scripts/backup").string(), server.string());
        EXPECT_NE(std::system(command.c_str()), 0) << "the operator must notice the error";
        std::vector<std::string> left;
        for (const auto& folder : std::filesystem::directory_iterator(server)) left.push_back(folder.path().filename());
        return left;
    }
};

// Otherwise, deleted players would stay in them for longer than promised.
TEST_F(BackupTest, DeletesOldBackupsEvenIfTheDiskIsFull) {
    EXPECT_THAT(BackUp("sqlite3", "exit 1",
                       {"services", "backup-2026-01-01-040000", "backup-2026-01-02-040000",
                        "backup-2026-01-03-040000.part", "former-2026-01-03-120000", "backup-1"}),
                testing::UnorderedElementsAre("services", "backup-2026-01-02-040000", "backup-1"))
        << "the newest one must stay";
}

TEST_F(BackupTest, MakesABackupEvenIfAnOldOneCannotBeDeleted) {
    EXPECT_THAT(BackUp("rm", "exit 1", {"services", "backup-2026-01-01-040000", "backup-2026-01-02-040000"}),
                testing::SizeIs(4));
}
