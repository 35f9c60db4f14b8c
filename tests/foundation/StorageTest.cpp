/*
 * Checks the plain file storage: how keys become file names, what missing files report, what
 * pruning and clearing leave behind, and whether a transactional write survives errors and kills.
 * The store works in a subfolder of the test's data folder, so a test can put a file beside it and
 * see whether a key reaches it. Most tests write through the store and then compare the real files
 * on disk with the expected names.
 */
#include <fstream>

#include "engine/data/Files.h"
#include "foundation/storage/Convert.h"
#include "foundation/storage/FileStorage.h"
#include "foundation/storage/Paths.h"
#include "tests/kit/KillWhile.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;
namespace files = std::filesystem;

namespace {

class StorageTest : public kit::WorldTest {
protected:
    StorageTest() : store((data.folder / "store").string()) {}
    void Write(const std::string& key, std::string text) { store.Write(key, *Convert::ToStream(std::move(text))); }
    std::string Read(const std::string& key) { return Convert::ToBytes(*store.ReadStream(key)); }
    // Lists every file, including temporary ones a write left behind. The order of a directory
    // walk isn't defined, hence the sorting.
    std::vector<std::string> Files() {
        std::vector<std::string> names;
        for (const auto& entry : files::recursive_directory_iterator(data.folder / "store"))
            if (entry.is_regular_file()) names.push_back(entry.path().lexically_relative(data.folder / "store"));
        std::sort(names.begin(), names.end());
        return names;
    }
    FileStorage store;
};

using Names = std::vector<std::string>;

// Returns a few bytes, then fails.
struct BrokenBuffer : std::streambuf {
    char text[4] = {'h', 'a', 'l', 'f'};
    // The four characters are served from the buffer; the next read calls underflow, which throws
    // halfway through the copy.
    BrokenBuffer() { setg(text, text, text + 4); }
    int underflow() override { throw std::runtime_error("broken"); }
};

}  // namespace

TEST_F(StorageTest, KeysCannotLeaveTheFolder) {
    Write("a/b", "1");
    Write("sub\\c", "2");
    // A slash in a key turns into an underscore, while a backslash separates folders.
    EXPECT_EQ(Files(), (Names{"a_b", "sub/c"}));
    EXPECT_EQ(Read("sub\\c"), "2");
    std::ofstream(data.folder / "outside") << "secret";
    // Each key climbs with "..", at the start, after a subfolder or behind a leading backslash.
    // All are refused before the file outside can be touched.
    for (const char* key : {"..", "..\\outside", "sub\\..\\..\\outside", "\\..\\outside"}) {
        EXPECT_THROW(store.ReadStream(key), ArgumentException) << key;
        EXPECT_THROW(Write(key, "x"), ArgumentException) << key;
        EXPECT_THROW(store.Delete(key), ArgumentException) << key;
        EXPECT_THROW(store.Move("a/b", key), ArgumentException) << key;
    }
    EXPECT_EQ(ReadFile(data.folder / "outside"), "secret");
    EXPECT_EQ(Paths::Join({"/root/", "\\x\\", "/y"}), "/root/x/y");
    EXPECT_EQ(Paths::Filename("a//b\\c"), "a__b\\c");

    // The keys differ only in their last character, so simply cutting them to a permitted length
    // would make the second overwrite the first.
    const std::string address(300, 'a');
    Write(address + "1", "first");
    Write(address + "2", "second");
    EXPECT_EQ(Read(address + "1"), "first") << "too long for a file name";
}

TEST_F(StorageTest, MissingFilesAreReportedWithTheirPathOrKey) {
    const std::string path = (data.folder / "store/x").string();
    // Catches only FileNotFoundException, so another exception type fails the test.
    const auto message = [](auto call) -> std::string {
        try {
            call();
        } catch (const FileNotFoundException& error) {
            return error.what();
        }
        return "none";
    };
    EXPECT_EQ(message([&] { store.ReadStream("x"); }), "File not found: " + path);
    EXPECT_EQ(message([&] { store.ReadStream("x", {}); }), "File not found: " + path);
    EXPECT_EQ(message([&] { store.Stat("x"); }), path);
    EXPECT_EQ(message([&] { store.Move("x", "y"); }), "x");
    // Deleting a missing file and clearing a store without files must not throw.
    store.Delete("x");
    store.Clear();

    Write("x", "data");
    EXPECT_EQ(store.Stat("x").Length, 4);
    EXPECT_EQ(store.Stat("x").ModifiedUtc, Clock::UtcNow());
    Clock::MoveWallClock(std::chrono::hours(24 * 365 * 300));
    Write("x", "data");
    EXPECT_EQ(store.Stat("x").ModifiedUtc, Clock::UtcNow()) << "64-bit nanoseconds end in 2262";
    std::stop_source stop;
    stop.request_stop();
    EXPECT_THROW(store.ReadStream("x", stop.get_token()), OperationCanceledException);
    Write("y", "old");
    // Moving replaces an existing target.
    store.Move("x", "y");
    EXPECT_EQ(Read("y"), "data");
    EXPECT_FALSE(store.Exists("x"));
}

TEST_F(StorageTest, ClearAndPruneKeepSubfoldersAndUsedFiles) {
    for (const char* key : {"a", "b/c", "d", "sub\\e"}) Write(key, key);
    // Takes keys, not file names: "b/c" keeps the file b_c. The file in the subfolder isn't listed
    // and stays all the same.
    Finish(store.Prune({"b/c", "d"}, {}));
    EXPECT_EQ(Files(), (Names{"b_c", "d", "sub/e"}));

    Run(10);
    const LocalTime cutoff = Clock::LocalNow();
    // Reading counts as use, so "d" is now newer than the cutoff, while b_c was last used 10 s
    // earlier and goes.
    Read("d");
    Finish(store.Prune(cutoff, {}));
    EXPECT_EQ(Files(), (Names{"d", "sub/e"}));

    std::stop_source stop;
    stop.request_stop();
    EXPECT_THROW(Finish(store.Clear(stop.get_token())), OperationCanceledException);
    EXPECT_TRUE(store.Exists("d"));
    Finish(store.Clear({}));
    EXPECT_EQ(Files(), (Names{"sub/e"}));
}

TEST_F(StorageTest, FailedTransactionKeepsTheOldContent) {
    Write("a", "old");
    BrokenBuffer broken;
    std::istream stream(&broken);
    EXPECT_ANY_THROW(store.WriteTransactional("a", stream));
    EXPECT_EQ(Read("a"), "old");
    // The unfinished copy must be gone as well.
    EXPECT_EQ(Files(), Names{"a"});
    Finish(store.WriteTransactional("a", *Convert::ToStream("new"), {}));
    EXPECT_EQ(Read("a"), "new");
    EXPECT_EQ(Files(), Names{"a"});
}

TEST_F(StorageTest, KillLeavesTheOldOrTheNewContent) {
    // Different letters and lengths make a mixed or shortened file easy to recognise.
    const std::string contents[] = {std::string(1'000'000, 'a'), std::string(700'000, 'b')};
    Write("a", contents[0]);
    for (int round = 0; round < 40; ++round) {
        // The lambda is const but changes its counter, so it can only run as a copy. Each round
        // therefore starts again with contents[1].
        const auto write = [&, turn = 0]() mutable {
            store.WriteTransactional("a", *Convert::ToStream(contents[++turn % 2]));
        };
        // The number grows from 0 to 737 * 39 = 28,743, so the rounds don't all stop at the same
        // point.
        kit::KillWhile(write, 737 * round);
        const std::string left = Read("a");
        ASSERT_TRUE(left == contents[0] || left == contents[1]) << "round " << round << ", " << left.size() << " bytes";
    }
    // A killed write can't tidy up after itself, so pruning has to remove what it left.
    store.Prune(std::vector<std::string>{"a"});
    EXPECT_EQ(Files(), Names{"a"});
}
