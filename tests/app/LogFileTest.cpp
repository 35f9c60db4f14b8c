/*
 * Writes two logs in the same folder, one after the other. Each LogFile ends with its pass of the
 * loop, which must give stderr back: only the text written afterwards may reach the terminal.
 */
#include <cstdio>

#include "app/LogFile.h"
#include "engine/core/Log.h"
#include "engine/data/Files.h"
#include "tests/kit/WorldTest.h"

TEST(LogFile, ReplacesTheTerminalAndKeepsThePreviousLog) {
    const kit::FreshData data;
    const auto read = [&data](const char* name) { return engine::ReadFile(data.folder / name).value_or("none"); };
    testing::internal::CaptureStderr();
    for (const char* run : {"first", "second"}) {
        const brisklane::LogFile file(data.folder);
        engine::LogInfo("the {} run", run);
    }
    std::fputs("for the player", stderr);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "for the player");
    EXPECT_EQ(read("log-before.txt"), "the first run\n");
    EXPECT_EQ(read("log.txt"), "the second run\n");
}
