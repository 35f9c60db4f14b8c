#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/logging/Log.h"
#include "foundation/storage/IStorage.h"

namespace brisklane {

// The files of the event log: the buffer and the numbered chunks, 0 being the oldest. Each ends with a mark by which a
// whole file is known. Other programs read them too.
class ChunkFiles {
public:
    ChunkFiles(std::string storagePath, std::unique_ptr<IStorage> storage, Log log);

    // What an earlier run left, oldest first. Closes the gaps that a crash has made and removes half-written files.
    std::vector<std::string> RecoverChunks(int highestCount);
    std::string RestoreBuffer();

    // These throw std::system_error and leave the old files whole.
    void StoreBuffer(std::string_view records);
    // Makes a chunk of all records of the buffer, which is gone then.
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
