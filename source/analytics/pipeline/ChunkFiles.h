#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/logging/Log.h"
#include "foundation/storage/IStorage.h"

namespace brisklane {

// The files of the event log: a buffer and numbered chunks. Chunk 0 is the oldest. Each file ends with a mark, which
// shows that it's complete. Other programs also read these files.
class ChunkFiles {
public:
    ChunkFiles(std::string storagePath, std::unique_ptr<IStorage> storage, Log log);

    // Returns the chunks from the last run, oldest first. If chunks are missing after a crash, renumbers the others.
    // Deletes incomplete files.
    std::vector<std::string> RecoverChunks(int highestCount);
    std::string RestoreBuffer();

    // On failure, the following functions throw std::system_error and leave the old files intact.
    void StoreBuffer(std::string_view records);
    // Turns the buffer into a new chunk. `records` must contain all records of the buffer.
    void CutChunk(std::string_view records);
    void DeleteChunk(int index);
    void DeleteAll();

private:
    std::string ChunkKey(int index) const;
    std::string Read(const std::string& key);

    std::string storagePath;
    std::unique_ptr<IStorage> storage;
    Log log;
    int count = 0;
};

}  // namespace brisklane
