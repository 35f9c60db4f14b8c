#pragma once

#include <atomic>
#include <deque>
#include <mutex>

#include "analytics/pipeline/ChunkFiles.h"
#include "analytics/pipeline/IBackend.h"

namespace brisklane {

// Stores all events on the disk until the collector has accepted them. New events go into a buffer. A full buffer
// becomes a chunk, and the oldest chunk is sent first. If the storage is full, the oldest chunk is dropped. Can be used
// from any thread.
class PersistentAnalyticsEventLog : public IChunkConsumer {
public:
    // Loads the events from the last run. Throws ArgumentException if a limit is 0 or less.
    static std::shared_ptr<PersistentAnalyticsEventLog> CreateAnalyticsEventLog(std::string storagePath,
                                                                                int chunkSizeThresholdKB,
                                                                                int storageLimitKB,
                                                                                std::unique_ptr<IStorage> storage,
                                                                                Log logger);

    // Raised on the thread that causes them, so subscribe before the first event.
    Event<> OnNewChunkCreated;
    // Raised when events can't be written. They stay in memory and are written together with the next ones. Listeners
    // must not post events.
    Event<const std::exception_ptr&> OnChunkStorageFailed;

    // Adds an event in JSON. Throws ArgumentException if it's larger than a chunk.
    void Append(const std::string& json);

    void Clear();

    // Returns all events, oldest first, separated by commas.
    std::string PendingRecords();

    bool HasData() const override { return hasData; }
    std::optional<Chunk> GetDecoratedChunkForSending() override;
    void ConsumeChunk() override;
    void PostponeChunk() override;

private:
    struct StoredChunk {
        std::string records;
        int number;
        bool onDisk;
        bool isPostponed = false;
    };
    using Chunks = std::deque<StoredChunk>;
    PersistentAnalyticsEventLog(std::size_t chunkSize, std::size_t storageLimit, ChunkFiles files, Log logger);

    // Hold the lock when you call these functions.
    void CutChunk();
    void Drop(Chunks::iterator chunk);
    Chunks::iterator NextToSend();
    Chunks::iterator ChunkInFlight();
    void TryFileOperation(const std::function<void()>& operation);
    void UpdateHasData() { hasData = NextToSend() != chunks.end() || !buffer.empty(); }

    const std::size_t chunkSize;
    const std::size_t storageLimit;
    const Log logger;

    std::mutex lock;
    ChunkFiles files;
    Chunks chunks;
    std::size_t chunksSize = 0;
    std::string buffer;
    int nextNumber = 0;
    int numberInFlight = -1;
    std::atomic<bool> hasData = false;
};

}  // namespace brisklane
