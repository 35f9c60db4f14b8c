/*
 * Checks the binary format of the profile file, which is the .NET binary serialization of a list
 * of key-value objects. Small helpers build the records by hand, so the writer and the reader are
 * compared with the format itself and not only with each other. The first tests work on byte
 * strings in memory. The later ones put a file in place, restart the player and follow what
 * happens to old, damaged, unreadable or half-written files. Throughout, a saved profile must
 * never be lost without a trace.
 */
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>

#include "engine/core/Exception.h"
#include "engine/data/Files.h"
#include "engine/scene/World.h"
#include "game/interfaces/ProfileBackend.h"
#include "game/profile/ProfileFile.h"
#include "tests/kit/KillWhile.h"
#include "tests/kit/PlayerTest.h"
#include "tests/kit/SavedProfiles.h"
#include "tests/kit/UnreadableFile.h"

namespace brisklane {
namespace {

using kit::PlayerTest;

// The bytes are copied as they lie in memory, which matches the format on little-endian machines.
std::string Int(std::int32_t value) { return std::string(reinterpret_cast<const char*>(&value), 4); }
// A single length byte is enough up to 127 bytes. The longest text built here, the class name of
// the list, has 121.
std::string Text(std::string_view text) { return static_cast<char>(text.size()) + std::string(text); }
std::string Bytes(std::initializer_list<int> bytes) { return {bytes.begin(), bytes.end()}; }

const std::string library = "Brisklane, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null";
// The first number after the record type is the id of the root object. It's 1, the id that List
// uses.
const std::string header = Bytes({0}) + Int(1) + Int(-1) + Int(1) + Int(0);
const std::string end = Bytes({11});

// The list object has three fields: a reference to the array with id 3, the number of used items
// and a version. The used size may be smaller than the length of the array.
std::string List(const std::string& itemClass, int size) {
    const std::string name = "System.Collections.Generic.List`1[[" + itemClass + ", " + library + "]]";
    return Bytes({4}) + Int(1) + Text(name) + Int(3) + Text("_items") + Text("_size") + Text("_version") +
           Bytes({4, 0, 0}) + Text(itemClass + "[]") + Int(2) + Bytes({8, 8}) + Bytes({9}) + Int(3) + Int(size) +
           Int(0);
}
// The id 3 is the one List refers to. The length counts all slots, and a record for each slot, or
// for a run of empty ones, must follow.
std::string Array(const std::string& itemClass, int length) {
    return Bytes({7}) + Int(3) + Bytes({0}) + Int(1) + Int(length) + Bytes({4}) + Text(itemClass) + Int(2);
}
std::string Library(const std::string& name) { return Bytes({12}) + Int(2) + Text(name); }
std::string Reference(int id) { return Bytes({9}) + Int(id); }
std::string String(int id, const std::string& text) { return Bytes({6}) + Int(id) + Text(text); }
// The first item carries the full class description. Later items can use a short record, 1, that
// names their own id and the id of an item with the description.
std::string ItemClass(int id) {
    return Bytes({5}) + Int(id) + Text("Brisklane.DataItem") + Int(2) + Text("DataKey") + Text("DataValue") +
           Bytes({1, 1}) + Int(2);
}

const std::string begin = header + Library(library);
const std::string item = "Brisklane.DataItem";

// The length 300 is 2 * 128 + 44, so it's stored as 44 + 0x80 = 0xAC, followed by 2.
TEST(ProfileFile, OutputMatchesTheFormatByteForByte) {
    EXPECT_EQ(WriteProfile({}), begin + List(item, 0) + Array(item, 0) + end);
    // The items get their ids first, 4 and 5, and the texts follow in the order they're written. A
    // missing value is a null record without an id.
    EXPECT_EQ(WriteProfile({{{"CoinsCount", "2000"}, {"IDFA", std::nullopt}}}),
              begin + List(item, 2) + Array(item, 2) + Reference(4) + Reference(5) + ItemClass(4) +
                  String(6, "CoinsCount") + String(7, "2000") + Bytes({1}) + Int(5) + Int(4) + String(8, "IDFA") +
                  Bytes({10}) + end);
    // Lengths are stored with seven bits per byte, the lowest bits first.
    EXPECT_THAT(WriteProfile({{{"a", std::string(300, 'z')}}}),
                testing::HasSubstr(Bytes({6, 6, 0, 0, 0, 0xAC, 2}) + "zz"));
}

TEST(ProfileFile, ItemsKeepTheirOrder) {
    DataContainer profile{{{"a", ""}, {"a", "second"}, {std::nullopt, "x"}, {"long", std::string(70000, 'z')}}};
    // A length of 127 still fits into one byte, and 128 is the first that needs two.
    for (const std::size_t length : {127, 128}) profile.DataItemList.push_back({"edge", std::string(length, 'z')});
    for (int i = 0; i < 300; ++i) profile.DataItemList.push_back({"key" + std::to_string(i), "Grüße"});
    EXPECT_EQ(ReadProfile(WriteProfile(profile), ProfileLayout::Current).DataItemList, profile.DataItemList);
}

// Other writers may leave free slots, share texts and change the order of the records.
TEST(ProfileFile, FilesOfOtherWritersCanBeRead) {
    const std::vector<DataItem> coins{{"CoinsCount", "2000"}};
    const std::string object = ItemClass(4) + String(5, "CoinsCount") + String(6, "2000");
    const std::string array = Array(item, 4) + Reference(4);
    // The array has 4 slots and one item, so 3 nulls must follow. They can come as a run with a
    // short count, a run with a long count, single records or a mix.
    for (const std::string& nulls : {Bytes({13, 3}), Bytes({14}) + Int(3), Bytes({10, 10, 10}), Bytes({10, 13, 2})}) {
        EXPECT_EQ(
            ReadProfile(begin + List(item, 1) + array + nulls + object + end, ProfileLayout::Current).DataItemList,
            coins);
        // Here the item and the array come before the list, so references must be resolved by id
        // and not by position.
        EXPECT_EQ(
            ReadProfile(begin + object + array + nulls + List(item, 1) + end, ProfileLayout::Current).DataItemList,
            coins);
    }
    // The value refers to the key's text by its id instead of repeating it.
    const std::string shared = ItemClass(4) + String(5, "1") + Reference(5);
    EXPECT_EQ(ReadProfile(begin + List(item, 1) + Array(item, 1) + Reference(4) + shared + end, ProfileLayout::Current)
                  .DataItemList,
              (std::vector<DataItem>{{"1", "1"}}));
}

TEST(ProfileFile, DamagedFilesAreRejected) {
    const std::string good = WriteProfile({{{"CoinsCount", "2000"}, {"Lives", "5"}}});
    // Every shorter piece has to be rejected, even one that lacks only the end record, because an
    // incomplete save must not pass as a profile.
    for (std::size_t length = 0; length < good.size(); ++length)
        EXPECT_THROW(ReadProfile(good.substr(0, length), ProfileLayout::Current), FormatException) << length;
    EXPECT_THROW(ReadProfile(good, ProfileLayout::Older), FormatException);

    const std::string list = begin + List(item, 1);
    const std::string object = ItemClass(4) + String(5, "a") + String(6, "b") + end;
    // Each entry breaks one rule: a negative length, too many nulls, a negative count, a reference
    // to nothing, a null among the used items, a size that reaches into the nulls, a text longer
    // than the data, and an item in place of a text.
    const std::string hostile[] = {
        list + Array(item, -1) + object,
        list + Array(item, 0x7fffffff) + Reference(4) + Bytes({14}) + Int(0x7fffffff) + object,
        list + Array(item, 2) + Reference(4) + Bytes({14}) + Int(-1) + object,
        list + Array(item, 1) + Reference(9) + object,
        list + Array(item, 1) + Bytes({10}) + object,
        begin + List(item, 0x7fffffff) + Array(item, 0x7fffffff) + Reference(4) + Bytes({14}) + Int(0x7ffffffe) +
            object,
        list + Array(item, 1) + Reference(4) + ItemClass(4) + Bytes({6}) + Int(5) + Bytes({255, 255, 255, 255, 15}) +
            end,
        list + Array(item, 1) + Reference(4) + ItemClass(4) + Reference(4) + Reference(4) + end,
    };
    for (const std::string& bytes : hostile) EXPECT_THROW(ReadProfile(bytes, ProfileLayout::Current), FormatException);
    // One item and 0x7ffffffe nulls fill the 0x7fffffff slots exactly, so this is valid. The
    // reader must not reserve memory for each slot, since only one is used.
    EXPECT_EQ(ReadProfile(list + Array(item, 0x7fffffff) + Reference(4) + Bytes({14}) + Int(0x7ffffffe) + object,
                          ProfileLayout::Current)
                  .DataItemList.size(),
              1u);
    // If any byte is flipped, the result must be a profile or a FormatException.
    for (std::size_t place = 0; place < good.size(); ++place)
        for (const int flip : {1, 0x80, 0xff}) {
            std::string bytes = good;
            bytes[place] = static_cast<char>(bytes[place] ^ flip);
            try {
                ReadProfile(bytes, ProfileLayout::Current);
            } catch (const FormatException&) {
            }
        }
}

class ProfileOnDisk : public PlayerTest {
protected:
    const std::filesystem::path file = data.folder / "data.bin";
    void PutFile(const std::string& bytes) {
        // The stream is a temporary object, so the file is closed before the restart reads it.
        std::ofstream(file, std::ios::binary) << bytes;
        Restart(true);
    }
};

TEST_F(ProfileOnDisk, OlderLayoutIsConverted) {
    // The older layout has class names without a namespace and a third field, a truth value stored
    // as a single byte after the two texts.
    const std::string old = header + Library("Game, Version=1.0.0.0, Culture=neutral, PublicKeyToken=null") +
                            List("DataItem", 2) + Array("DataItem", 4) + Reference(4) + Reference(5) + Bytes({13, 2}) +
                            Bytes({5}) + Int(4) + Text("DataItem") + Int(3) + Text("DataKey") + Text("DataValue") +
                            Text("IsSync") + Bytes({1, 1, 0, 1}) + Int(2) + String(6, "CoinsCount") + String(7, "77") +
                            Bytes({1}) + Bytes({1}) + Int(5) + Int(4) + String(8, "UserSegment") +
                            String(9, "SEGMENT_B") + Bytes({0}) + end;
    PutFile(old);
    // The current layout is tried first, and its failure is logged once before the older one is
    // used.
    EXPECT_EQ(log.Count("Exception This is not a profile"), 1);
    EXPECT_EQ(player.CoinsCount, 77);
    EXPECT_EQ(player.UserSegment, eUserSegment::SEGMENT_B);
    Store().Save();
    // Saving writes the current layout, so the conversion happens only once and the third field is
    // gone.
    EXPECT_EQ(ReadFile(file), WriteProfile(Store().DataContainer()));
    EXPECT_EQ(Store().DataContainer().DataItemList.size(), 2u);
}

TEST_F(ProfileOnDisk, DamagedFileIsKeptUnderAnotherName) {
    PutFile("torn");
    EXPECT_EQ(player.CoinsCount, 2000);
    // This save puts a good file in place again, so the next damaged one is a second case and
    // needs a name of its own.
    Store().Save();
    PutFile("torn again");
    Store().Save();
    EXPECT_EQ(ReadFile(data.folder / "data.bin.bad"), "torn");
    EXPECT_EQ(ReadFile(data.folder / "data.bin.bad2"), "torn again");
    Restart();
    // The last restart finds a good file and must not add a third error.
    EXPECT_EQ(log.Errors().size(), 2u);
}

TEST_F(ProfileOnDisk, UnreadableFileIsNotOverwritten) {
    const kit::SavedProfiles uploads;
    // These coins are the old progress. They must still be there at the end.
    player.CoinsCount = 77;
    Store().SyncPendingData();
    EXPECT_EQ(uploads.all.size(), 1u);
    {
        const kit::UnreadableFile unreadable(file);
        Restart(true);
        EXPECT_TRUE(log.Has("data.bin can't be read for now, so it is left unchanged"));
        EXPECT_EQ(player.CoinsCount, 2000);
        // The player runs on defaults here. Saving or uploading this state would replace the real
        // progress of 77 coins.
        player.CoinsCount = 2001;
        World::SendPaused(true);
        EXPECT_TRUE(unreadable.IsUntouched());
        EXPECT_EQ(uploads.all.size(), 1u) << "uploaded a new player's profile over the old one";
    }
    // The file can be read again, but this session began without it and still mustn't save.
    // Otherwise the restart would find 2001 coins.
    World::SendPaused(true);
    Restart(true);
    EXPECT_EQ(player.CoinsCount, 77);
}

TEST_F(ProfileOnDisk, IncompleteFileIsLoggedWithTheReason) {
    const std::string whole = WriteProfile({{{"CoinsCount", "2000"}, {"Lives", "5"}}});
    PutFile(whole.substr(0, whole.size() / 2));
    EXPECT_TRUE(log.Has("set aside as data.bin.bad: This is not a profile: it ends too early"));
}

// The child process saves one complete profile after another until it's killed.
TEST_F(ProfileOnDisk, KillDuringSavingLosesNothing) {
    // All keys get the same number in each save, so a file mixed from two saves would show
    // different numbers.
    for (int i = 0; i < 200; ++i) Store().AddString("key" + std::to_string(i), "0");
    Store().Save();
    std::string last = "0";
    for (int round = 0; round < 60; ++round) {
        long count = std::stol(last);
        // This runs in the child process, whose memory the test can't see. What was saved can be
        // learned only from the file.
        const auto save = [&] {
            ++count;
            for (int i = 0; i < 200; ++i) Store().AddString("key" + std::to_string(i), std::to_string(count));
            Store().Save();
        };
        // The second argument grows with each round, so the kill hits different moments of a save.
        kit::KillWhile(save, 397 * round);

        const DataContainer found = ReadProfile(ReadFile(file).value(), ProfileLayout::Current);
        const std::string value = found.GetValue("key0").value();
        // At least one save must have been completed in each round, or the test would prove
        // nothing.
        EXPECT_GT(std::stol(value), std::stol(last));
        for (int i = 0; i < 200; ++i) ASSERT_EQ(found.GetValue("key" + std::to_string(i)), value);
        last = value;
    }
    Restart(true);
    EXPECT_EQ(Store().GetString("key7", ""), last);
}

}  // namespace
}  // namespace brisklane
