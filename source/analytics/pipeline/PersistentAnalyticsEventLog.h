#pragma once

#include <atomic>
#include <deque>
#include <mutex>

#include "analytics/pipeline/ChunkFiles.h"
#include "analytics/pipeline/IBackend.h"

namespace brisklane {

// Keeps every event on the disk until the collector has accepted it. Events gather in a buffer; a full buffer becomes a
// chunk, and chunks leave oldest first. Only when the storage is full the oldest goes unsent. Any thread.
class PersistentAnalyticsEventLog : public IChunkConsumer {
public:
    // Begins with the events that an earlier run has left. Limits of 0 or less are an ArgumentException.
    static std::shared_ptr<PersistentAnalyticsEventLog> CreateAnalyticsEventLog(std::string storagePath,
                                                                                int chunkSizeThresholdKB,
                                                                                int storageLimitKB,
                                                                                std::unique_ptr<IStorage> storage,
                                                                                Log logger);

    // Raised on the thread that causes them: subscribe before the first event.
    Event<> OnNewChunkCreated;
    // The events concerned stay in memory and are written with the next ones. Listeners must not post events.
    Event<const std::exception_ptr&> OnChunkStorageFailed;

    // One event as JSON. An ArgumentException when it is larger than a chunk may be.
    void Append(const std::string& json);

    // Drops all events that were not sent yet.
    void Clear();

    // Every event, oldest first, with commas between them.
    std::string KeptRecords();

    bool HasData() const override { return hasData; }
    std::optional<Chunk> GetDecoratedChunkForSending() override;
    void ConsumeChunk() override;
    void SetChunkAside() override;

private:
    struct StoredChunk {
        std::string records;
        int number;
        bool onDisk;
        bool isAside = false;
    };
    using Chunks = std::deque<StoredChunk>;
    PersistentAnalyticsEventLog(std::size_t chunkSize, std::size_t storageLimit, ChunkFiles files, Log logger);

    // These are called with the lock held.
    void CutChunk();
    void Drop(Chunks::iterator chunk);
    Chunks::iterator NextToSend();
    Chunks::iterator HandedOut();
    void TryOnDisk(const std::function<void()>& operation);
    void NoteWhetherEmpty() { hasData = NextToSend() != chunks.end() || !buffer.empty(); }

    const std::size_t chunkSize;
    const std::size_t storageLimit;
    const Log logger;

    std::mutex lock;
    ChunkFiles files;
    Chunks chunks;
    std::size_t chunksSize = 0;
    std::string buffer;
    int nextNumber = 0;
    int handedOut = -1;
    std::atomic<bool> hasData = false;
};

}  // namespace brisklane
