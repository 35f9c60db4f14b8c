#include <cstdlib>
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/data/Files.h"
#include "tests/kit/ProjectRoot.h"
#include "tests/kit/WorldTest.h"

using BackupTest = kit::WorldTest;

// Otherwise, deleted players would stay in them for longer than promised.
TEST_F(BackupTest, DeletesOldBackupsEvenIfTheDiskIsFull) {
    const std::filesystem::path program = data.folder / "programs/sqlite3", server = data.folder / "server";
    engine::ReplaceFile(program, "#!/bin/sh\nexit 1\n");  // as on a full disk
    std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    for (const char* folder : {"services", "backup-2026-01-01-040000", "backup-2026-01-02-040000",
                               "backup-2026-01-03-040000.part", "former-2026-01-03-120000", "backup-1"})
        engine::ReplaceFile(server / folder / "services.db", "");
    const std::string command =
        fmt::format("PATH='{}':$PATH '{}' --data '{}' --keep 30", program.parent_path().string(),
                    (kit::ProjectRoot() / "scripts/backup").string(), server.string());
    EXPECT_NE(std::system(command.c_str()), 0);
    std::vector<std::string> left;
    for (const auto& folder : std::filesystem::directory_iterator(server)) left.push_back(folder.path().filename());
    EXPECT_THAT(left, testing::UnorderedElementsAre("services", "backup-2026-01-02-040000", "backup-1"))
        << "the newest one must stay";
}
