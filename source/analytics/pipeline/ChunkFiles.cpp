#include "analytics/pipeline/ChunkFiles.h"

#include "engine/core/Log.h"
#include "foundation/storage/Convert.h"

namespace brisklane {

constexpr const char* bufferKey = "Quvo_Analytics_Buffer.log";
constexpr std::string_view endMark = "\u00AC";

ChunkFiles::ChunkFiles(std::string storagePath, std::unique_ptr<IStorage> storage, Log log)
    : storagePath(std::move(storagePath)), storage(std::move(storage)), log(std::move(log)) {}

std::string ChunkFiles::ChunkKey(int index) const {
    return fmt::format("{}/Quvo_Analytics_Chunk_{}.log", storagePath, index);
}

std::vector<std::string> ChunkFiles::RecoverChunks(int highestCount) {
    std::vector<std::string> known{bufferKey};
    for (int index = 0; index < highestCount; ++index) known.push_back(ChunkKey(index));
    CatchAndLog("deleting incomplete analytics files", [&] { storage->Prune(known); });

    std::vector<std::string> chunks;
    for (int index = 0; index < highestCount; ++index) {
        const std::string key = ChunkKey(index);
        if (!storage->Exists(key)) continue;
        std::string records = Read(key);
        if (records.empty()) {
            storage->Delete(key);
            continue;
        }
        if (index != count) {
            log.Warning("Analytics recovering lost chunk left behind from crash.");
            storage->Move(key, ChunkKey(count));
        }
        ++count;
        chunks.push_back(std::move(records));
    }
    return chunks;
}

std::string ChunkFiles::RestoreBuffer() { return storage->Exists(bufferKey) ? Read(bufferKey) : ""; }

std::string ChunkFiles::Read(const std::string& key) {
    std::string records = Convert::ToBytes(*storage->ReadStream(key));
    // Files are always replaced as a whole. If the end mark is missing, the file is an incomplete copy of another one,
    // so ignore it.
    if (!records.ends_with(endMark)) return "";
    records.resize(records.size() - endMark.size());
    return records;
}

void ChunkFiles::StoreBuffer(std::string_view records) {
    storage->WriteTransactional(bufferKey, *Convert::ToStream(std::string(records).append(endMark)));
}

// Moves the buffer's file instead of copying it, so that the records are never in two files if the game is killed.
void ChunkFiles::CutChunk(std::string_view records) {
    StoreBuffer(records);
    storage->Move(bufferKey, ChunkKey(count));
    ++count;
}

void ChunkFiles::DeleteChunk(int deleted) {
    storage->Delete(ChunkKey(deleted));
    // Files may be missing if an earlier call has failed halfway.
    for (int index = deleted + 1; index < count; ++index)
        if (storage->Exists(ChunkKey(index))) storage->Move(ChunkKey(index), ChunkKey(index - 1));
    --count;
}

void ChunkFiles::DeleteAll() {
    storage->Delete(bufferKey);
    for (; count > 0; --count) storage->Delete(ChunkKey(count - 1));
}

}  // namespace brisklane
