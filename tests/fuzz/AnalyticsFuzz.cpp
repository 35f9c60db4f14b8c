/*
 * Writes the same fuzz input as a stored chunk and as the buffer, then opens an event log on them
 * and consumes up to two chunks.
 */
#include <fstream>

#include "analytics/pipeline/PersistentAnalyticsEventLog.h"
#include "engine/data/DataFolder.h"
#include "foundation/storage/FileStorage.h"
#include "tests/fuzz/Fuzz.h"

using namespace brisklane;

FUZZ(EventFiles, "tests/fuzz/seeds/EventFiles") {
    const std::filesystem::path folder = DataFolder::Root() / "events";
    std::filesystem::create_directories(folder);
    // Both files must exist before the log is created on their folder.
    for (const char* name : {"events_Quvo_Analytics_Chunk_0.log", "Quvo_Analytics_Buffer.log"})
        std::ofstream(folder / name, std::ios::binary) << input;
    const auto events = PersistentAnalyticsEventLog::CreateAnalyticsEventLog(
        "events", 1, 3, std::make_unique<FileStorage>(folder.string()), Log());
    for (int chunk = 0; chunk < 2 && events->GetDecoratedChunkForSending(); ++chunk) events->ConsumeChunk();
}
