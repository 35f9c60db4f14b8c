/*
 * Keeps the queue of events in memory and mirrors it in files. `Append` fills the buffer and
 * `CutChunk` turns it into a numbered chunk. The sender calls `GetDecoratedChunkForSending` and
 * then either `ConsumeChunk` or `PostponeChunk`, which find the chunk again by `numberInFlight`.
 * One lock guards this state, while `hasData` is an atomic summary that can be read without it, so
 * each change to the queue ends with `UpdateHasData`.
 */
#include "analytics/pipeline/PersistentAnalyticsEventLog.h"

#include <algorithm>
#include <fmt/core.h>
#include <functional>

#include "analytics/Utf16.h"
#include "engine/core/Digest.h"

namespace brisklane {

std::shared_ptr<PersistentAnalyticsEventLog> PersistentAnalyticsEventLog::CreateAnalyticsEventLog(
    std::string storagePath, int chunkSizeThresholdKB, int storageLimitKB, std::unique_ptr<IStorage> storage,
    Log logger) {
    if (chunkSizeThresholdKB <= 0) throw ArgumentException("Chunk size threshold must be >0");
    if (storageLimitKB <= 0) throw ArgumentException("Storage limit must be >0");
    ChunkFiles files(std::move(storagePath), std::move(storage), logger);
    return std::shared_ptr<PersistentAnalyticsEventLog>(new PersistentAnalyticsEventLog(
        std::size_t{1024} * chunkSizeThresholdKB, std::size_t{1024} * storageLimitKB, std::move(files), logger));
}

PersistentAnalyticsEventLog::PersistentAnalyticsEventLog(std::size_t chunkSize, std::size_t storageLimit,
                                                         ChunkFiles ownFiles, Log logger)
    : chunkSize(chunkSize), storageLimit(storageLimit), logger(std::move(logger)), files(std::move(ownFiles)) {
    for (std::string& records : files.RecoverChunks(static_cast<int>(storageLimit / chunkSize) + 1)) {
        chunksSize += records.size();
        // These records came from files, so `onDisk` is true. `isPostponed` starts as false, which
        // is why a chunk set aside in the last run is offered again.
        chunks.push_back({std::move(records), nextNumber++, true});
    }
    buffer = files.RestoreBuffer();
    UpdateHasData();
}

// Catches everything, so a failed write or delete never stops the change in memory.
// `OnChunkStorageFailed` is raised while the caller holds the lock, and the mutex isn't recursive:
// a listener that calls `Append` would block forever.
void PersistentAnalyticsEventLog::TryFileOperation(const std::function<void()>& operation) {
    try {
        operation();
    } catch (...) {
        const std::exception_ptr error = std::current_exception();
        logger.ErrorFormat("Error appending data to chunk storage: {}", Describe(error));
        OnChunkStorageFailed(error);
    }
}

void PersistentAnalyticsEventLog::Append(const std::string& json) {
    if (json.empty()) return;
    // The byte count is a cheap first test. UTF-8 never has fewer bytes than UTF-16 has units, so
    // only longer texts need the exact count.
    if (json.size() > chunkSize && Utf16::Length(json) > chunkSize) {
        const std::string problem = fmt::format(
            "Trying to add supersized analytics event to log! Event data is ~{0} bytes, max chunk size {2}, "
            "content:\n{1}",
            Utf16::Length(json), json, chunkSize);
        logger.Error(problem);
        throw ArgumentException(problem);
    }

    bool isCut = false;
    {
        std::lock_guard guard(lock);
        // With a limit of 1024 KB and chunks of 100 KB, the second condition holds from 11 chunks
        // on. Either condition implies that there is at least one chunk, so `begin()` is valid.
        // The buffer isn't counted.
        if (chunksSize >= storageLimit || chunks.size() > storageLimit / chunkSize) {
            logger.Warning("Analytics cache reached max limit. Discarding a chunk so we can add more data");
            Drop(chunks.begin());
        }
        if (!buffer.empty()) buffer += ',';
        buffer += json;
        // Checked after adding, so a chunk may exceed the threshold: 1000 bytes, a comma and 500
        // more make 1501 at a threshold of 1024.
        isCut = buffer.size() >= chunkSize;
        if (isCut)
            CutChunk();
        else
            TryFileOperation([this] { files.StoreBuffer(buffer); });
        UpdateHasData();
    }
    // Raised after the lock is released, so that listeners can call the log again.
    if (isCut) OnNewChunkCreated();
}

void PersistentAnalyticsEventLog::Clear() {
    std::lock_guard guard(lock);
    // `nextNumber` goes on counting, so a late `ConsumeChunk` for a cleared chunk finds nothing.
    chunks.clear();
    chunksSize = 0;
    buffer.clear();
    TryFileOperation([this] { files.DeleteAll(); });
    UpdateHasData();
}

std::string PersistentAnalyticsEventLog::PendingRecords() {
    std::lock_guard guard(lock);
    std::string records;
    for (const StoredChunk& chunk : chunks) records += (records.empty() ? "" : ",") + chunk.records;
    if (!buffer.empty()) records += (records.empty() ? "" : ",") + buffer;
    return records;
}

void PersistentAnalyticsEventLog::CutChunk() {
    bool onDisk = false;
    TryFileOperation([&] {
        files.CutChunk(buffer);
        onDisk = true;
    });
    // Add the size first, because the next line empties the buffer.
    chunksSize += buffer.size();
    chunks.push_back({std::exchange(buffer, {}), nextNumber++, onDisk});
}

void PersistentAnalyticsEventLog::Drop(Chunks::iterator chunk) {
    // Chunks that exist only in memory have no file, so the file's position counts only stored
    // chunks. If the second of three isn't on disk, the third has position 1.
    const auto file = static_cast<int>(std::count_if(chunks.begin(), chunk, std::mem_fn(&StoredChunk::onDisk)));
    if (chunk->onDisk) TryFileOperation([this, file] { files.DeleteChunk(file); });
    chunksSize -= chunk->records.size();
    chunks.erase(chunk);
}

PersistentAnalyticsEventLog::Chunks::iterator PersistentAnalyticsEventLog::NextToSend() {
    return std::ranges::find(chunks, false, &StoredChunk::isPostponed);
}

// Returns `chunks.end()` if the chunk was dropped while it was being sent.
PersistentAnalyticsEventLog::Chunks::iterator PersistentAnalyticsEventLog::ChunkInFlight() {
    return std::ranges::find(chunks, numberInFlight, &StoredChunk::number);
}

std::optional<IChunkConsumer::Chunk> PersistentAnalyticsEventLog::GetDecoratedChunkForSending() {
    Chunk chunk;
    bool isCut = false;
    {
        std::lock_guard guard(lock);
        // If no chunk can be sent, a partly filled buffer is cut early. The cut always leaves a
        // chunk to send, so the return below can't skip `OnNewChunkCreated`.
        isCut = NextToSend() == chunks.end() && !buffer.empty();
        if (isCut) CutChunk();
        const auto next = NextToSend();
        if (next == chunks.end()) return std::nullopt;
        numberInFlight = next->number;
        chunk.Body = "{\"events\":[" + next->records + "]}";
    }
    if (isCut) OnNewChunkCreated();
    chunk.Md5 = Md5Text(chunk.Body);
    return chunk;
}

void PersistentAnalyticsEventLog::ConsumeChunk() {
    std::lock_guard guard(lock);
    if (const auto sent = ChunkInFlight(); sent != chunks.end()) Drop(sent);
    UpdateHasData();
}

void PersistentAnalyticsEventLog::PostponeChunk() {
    std::lock_guard guard(lock);
    // The chunk keeps its file and still counts towards the storage limit.
    if (const auto sent = ChunkInFlight(); sent != chunks.end()) sent->isPostponed = true;
    UpdateHasData();
}

}  // namespace brisklane
