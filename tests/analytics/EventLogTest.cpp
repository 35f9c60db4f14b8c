/*
 * Checks how the event log keeps events on the disk until a server has accepted them. Events go
 * through Append() into a buffer file, move on into numbered chunk files, and leave through
 * GetDecoratedChunkForSending() and ConsumeChunk(), in that order. The tests open a second log on
 * the same folder to stand for a restart of the game. Crashes are played by damaged files or by a
 * storage that stops working, and the last test sends a chunk through the HTTP backend to a local
 * server.
 */
#include <gmock/gmock.h>
#include <set>

#include "analytics/pipeline/HttpBackend.h"
#include "analytics/pipeline/PersistentAnalyticsEventLog.h"
#include "engine/core/Json.h"
#include "engine/data/Files.h"
#include "foundation/logging/LogChannels.h"
#include "foundation/storage/FileStorage.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;

namespace {

class EventLogTest : public kit::WorldTest {
protected:
    const Log logger{std::make_shared<LogChannelConsole>("analytics", LogLevel::All)};

    // Opens a log with chunks of 1 KiB and a limit of 3 KiB.
    std::shared_ptr<PersistentAnalyticsEventLog> Open() {
        FileStorageFactory stores(logger, data.folder.string());
        return PersistentAnalyticsEventLog::CreateAnalyticsEventLog("q/raw", 1, 3, stores.Create({"q/raw"}), logger);
    }
    std::filesystem::path ChunkFile(int index) const {
        return data.folder / "q/raw" / Format("q_raw_Quvo_Analytics_Chunk_{0}.log", index);
    }
    std::filesystem::path BufferFile() const { return data.folder / "q/raw/Quvo_Analytics_Buffer.log"; }
    // An event that fills a chunk.
    static std::string Full(int number) {
        // With a number of one digit this is 2 + 1 + 3 + 1016 + 2 = 1024 characters, exactly the
        // largest event that a chunk of 1 KiB takes. A number of two digits would make Append()
        // throw.
        return "{\"" + std::to_string(number) + "\":\"" + std::string(1016, 'x') + "\"}";
    }

    // Only looks at the oldest chunk, so it returns the same body until ConsumeChunk() is called.
    // An empty string means that no events are left.
    static std::string NextBody(PersistentAnalyticsEventLog& events) {
        const auto chunk = events.GetDecoratedChunkForSending();
        return chunk ? chunk->Body : "";
    }
};

}  // namespace

TEST_F(EventLogTest, ChunksAreSentOldestFirstAndKeptUntilAccepted) {
    auto events = Open();
    EXPECT_FALSE(events->HasData());
    EXPECT_FALSE(events->GetDecoratedChunkForSending());
    events->Append(R"({"a":1})");
    events->Append(R"({"ä":2})");
    EXPECT_EQ(ReadFile(BufferFile()), "{\"a\":1},{\"ä\":2}\xC2\xAC");
    events = Open();
    // No chunk is full yet, so asking for one turns the buffer into a chunk, and its file
    // disappears.
    EXPECT_EQ(NextBody(*events), R"({"events":[{"a":1},{"ä":2}]})");
    EXPECT_FALSE(std::filesystem::exists(BufferFile()));
    events->Append(R"({"b":1})");
    EXPECT_EQ(events->GetDecoratedChunkForSending()->Md5, "BEqYNcXPxeZED28d1eevmw==");
    events = Open();
    // The chunk was handed out before but never consumed, so it has to come again after a restart,
    // still ahead of the newer event.
    EXPECT_EQ(NextBody(*events), R"({"events":[{"a":1},{"ä":2}]})");
    events->ConsumeChunk();
    EXPECT_FALSE(std::filesystem::exists(ChunkFile(0)));
    EXPECT_EQ(NextBody(*events), R"({"events":[{"b":1}]})");
    events->ConsumeChunk();
    EXPECT_FALSE(events->HasData());
    EXPECT_FALSE(Open()->HasData());
}

TEST_F(EventLogTest, EventLimitCountsUtf16Units) {
    const auto events = Open();
    EXPECT_THROW(events->Append(std::string(1025, 'x')), ArgumentException);
    EXPECT_TRUE(log.Has("Event data is ~1025 bytes, max chunk size 1024, content:\nxxx"));
    std::string umlauts;
    for (int count = 0; count < 700; ++count) umlauts += "ä";
    // 700 umlauts are 700 UTF-16 units, below the limit of 1024, but 1400 bytes in UTF-8. The body
    // adds 13 bytes, 11 for {"events":[ and 2 for ]}.
    events->Append(umlauts);
    EXPECT_TRUE(std::filesystem::exists(ChunkFile(0)));
    EXPECT_EQ(NextBody(*events).size(), 1400u + 13);
}

TEST_F(EventLogTest, FullStorageDropsOnlyTheOldestChunk) {
    auto events = Open();
    for (const int number : {0, 1, 2}) events->Append(Full(number));
    EXPECT_THAT(NextBody(*events), testing::HasSubstr("\"0\""));
    // Three full chunks already use up the 3 KiB, so this event pushes out chunk 0, which has just
    // been handed out for sending.
    events->Append(R"({"late":1})");
    EXPECT_TRUE(log.Has("Analytics cache reached max limit."));
    // It must not remove chunk 1, which is now the oldest one and hasn't been sent.
    events->ConsumeChunk();  // the reply to the dropped chunk
    events = Open();
    for (const char* expected : {"\"1\"", "\"2\"", "late"}) {
        EXPECT_THAT(NextBody(*events), testing::HasSubstr(expected));
        events->ConsumeChunk();
    }
    EXPECT_FALSE(events->HasData());
}

TEST_F(EventLogTest, ChunksAreRecoveredAfterACrash) {
    ReplaceFile(ChunkFile(0), "{\"a\":1}\xC2\xAC");
    // The end mark also occurs inside this text, so a chunk counts as whole only if the mark is at
    // its very end.
    ReplaceFile(ChunkFile(1), "{\"b\":\"\xC2\xAC half of a copy");
    // Index 2 is missing, so this chunk can't be reached by counting up. Opening the log moves its
    // events to index 1, in place of the broken chunk.
    ReplaceFile(ChunkFile(3), "{\"b\":\"\xC2\xAC whole\"}\xC2\xAC");
    ReplaceFile(BufferFile(), "\xAC");
    const std::filesystem::path halfWritten = data.folder / "q/raw/k3jx92ab.q1z";
    ReplaceFile(halfWritten, "{\"c\":");
    const auto events = Open();
    EXPECT_FALSE(std::filesystem::exists(halfWritten));
    EXPECT_EQ(log.Count("Analytics recovering lost chunk left behind from crash."), 1);
    EXPECT_TRUE(std::filesystem::exists(ChunkFile(1)));
    EXPECT_FALSE(std::filesystem::exists(ChunkFile(3)));
    EXPECT_EQ(NextBody(*events), R"({"events":[{"a":1}]})");
    events->ConsumeChunk();
    EXPECT_EQ(NextBody(*events), "{\"events\":[{\"b\":\"\xC2\xAC whole\"}]}");
    events->ConsumeChunk();
    EXPECT_FALSE(events->HasData());
}

TEST_F(EventLogTest, KillNeverDuplicatesEvents) {
    // Fails after a number of changes, as if the game had been killed.
    struct DyingStorage : FileStorage {
        int left;
        DyingStorage(const std::string& folder, int changes) : FileStorage(folder), left(changes) {}
        void FailIfKilled() {
            // With `left` at 2, two changes succeed and the third and all later ones throw. The
            // check runs before the real change, so a failed one leaves the disk as it was.
            if (left-- <= 0) throw Exception("killed");
        }
        void WriteTransactional(const std::string& key, std::istream& data) override {
            FailIfKilled();
            FileStorage::WriteTransactional(key, data);
        }
        void Move(const std::string& from, const std::string& to) override {
            FailIfKilled();
            FileStorage::Move(from, to);
        }
        void Delete(const std::string& key) override {
            FailIfKilled();
            FileStorage::Delete(key);
        }
    };
    // Each round dies one change later than the round before, which puts the kill between
    // different pairs of steps. At 0 nothing is ever written.
    for (int changes = 0; changes < 30; ++changes) {
        const std::string folder = data.folder / "q/raw";
        std::filesystem::remove_all(folder);
        const auto events = PersistentAnalyticsEventLog::CreateAnalyticsEventLog(
            "q/raw", 1, 3, std::make_unique<DyingStorage>(folder, changes), logger);
        for (int number = 0; number < 14; ++number) {
            events->Append("{\"" + std::to_string(number) + "\":\"" + std::string(400, 'x') + "\"}");
            // Consumes a chunk after events 4 and 9, so that kills also fall between deleting old
            // chunks and writing new ones.
            if (number % 5 == 4 && events->GetDecoratedChunkForSending()) events->ConsumeChunk();
        }

        const auto found = Open();
        std::set<std::string> seen;
        // Reads what the dead log left behind. Lost events are allowed here, but finding the same
        // number twice fails the test.
        for (std::string body; !(body = NextBody(*found)).empty(); found->ConsumeChunk()) {
            const Value chunk = ParseJson(body);
            for (const Value& event : *chunk.As<Value::Map>()->Find("events")->As<Value::List>())
                EXPECT_TRUE(seen.insert(event.As<Value::Map>()->begin()->key).second) << changes << " changes";
        }
    }
}

TEST_F(EventLogTest, EventsStayInMemoryIfTheDiskFails) {
    const auto events = Open();
    int failures = 0;
    events->OnChunkStorageFailed.Add([&failures](const std::exception_ptr&) { ++failures; });
    // A plain file where the folder was makes each write fail. This must come after Open(), which
    // needs the folder.
    ReplaceFile(data.folder / "q/raw", "a file in the folder's place");
    events->Append(R"({"a":1})");
    events->Append(Full(1));
    EXPECT_EQ(failures, 2);
    // Both events come in one body, though together they are larger than a chunk.
    EXPECT_THAT(NextBody(*events), testing::StartsWith(R"({"events":[{"a":1},{"1":)"));
    events->ConsumeChunk();
    EXPECT_FALSE(events->HasData());
}

TEST_F(EventLogTest, HttpBackendRetriesOnceAndKeepsUnacceptedEvents) {
    struct Case {
        std::vector<kit::LocalServer::Response> responses;
        std::string outcomes;
        bool isLeft;
    };
    // A 503 is retried once, so those cases list two responses, one for each request. Other
    // answers end the flush at once. A 413 removes the events, since the same body would be too
    // large again, while 201, 302 and a 200 with a foreign body keep them.
    for (const Case& given :
         {Case{{{503}, {200}}, "2 3 ", false}, Case{{{503}, {503}}, "2 2 ", true}, Case{{{201}}, "4 ", true},
          Case{{{302}}, "4 ", true}, Case{{{413}}, "4 ", false}, Case{{{200, "<html>"}}, "1 ", true}}) {
        std::atomic<std::size_t> turn = 0;
        kit::LocalServer server([&](const auto&) { return given.responses[turn++]; });
        const auto events = Open();
        events->Append(R"({"a":1})");
        // Read before the flush, because an accepted chunk is gone afterwards.
        const std::string md5 = events->GetDecoratedChunkForSending()->Md5;
        HttpBackend backend({.BaseURL = server.Address(), .UseCompression = true},
                            std::make_shared<HttpRequester>(logger), logger);
        std::string outcomes;
        backend.OnSendEventsChunkToServerFinished.Add(
            [&](ProcessAnalyticsEventsResponse response) { outcomes += std::to_string(int(response)) + " "; });
        Finish(backend.Flush(events, {}));
        EXPECT_EQ(outcomes, given.outcomes);
        EXPECT_EQ(events->HasData(), given.isLeft);
        const auto headers = server.Requests().front().Headers;
        EXPECT_EQ(headers.at("content-encoding"), "gzip");
        EXPECT_EQ(headers.at("content-md5"), md5);
        // Removes what the case has left, as the next one opens the same folder.
        events->ConsumeChunk();
    }
}
