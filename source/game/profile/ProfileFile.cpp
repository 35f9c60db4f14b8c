/*
 * Converts a profile between its list of key-value items and a binary stream of typed records. The
 * writer emits a fixed sequence: header, library, list, array of references, then the items with
 * their texts. The reader accepts other orders too: it collects texts, items and array slots by id
 * and connects them only after the end record, because a reference may come before its object.
 * Unexpected classes or members end in an exception, and a different class name has its own
 * exception type, so that callers can tell another layout from damage.
 */
#include "game/profile/ProfileFile.h"

#include <algorithm>
#include <cstdint>
#include <fmt/core.h>
#include <unordered_map>
#include <unordered_set>

namespace brisklane {

using engine::FormatException;

namespace {

// Names and numbers as defined by MS-NRBF.
enum class RecordType : std::uint8_t {
    SerializedStreamHeader = 0,
    ClassWithId = 1,
    SystemClassWithMembersAndTypes = 4,
    ClassWithMembersAndTypes = 5,
    BinaryObjectString = 6,
    BinaryArray = 7,
    MemberReference = 9,
    ObjectNull = 10,
    MessageEnd = 11,
    BinaryLibrary = 12,
    ObjectNullMultiple256 = 13,
    ObjectNullMultiple = 14,
};
// A byte from a file can hold a number that isn't listed here. The cast keeps it as it is, and
// ReadMembers rejects it.
enum class BinaryType : std::uint8_t { Primitive = 0, String = 1, Class = 4 };
// None marks members that aren't primitive, so that whole members can be compared.
enum class PrimitiveType : std::uint8_t { None = 0, Boolean = 1, Int32 = 8 };

constexpr std::uint8_t singleArray = 0;
// The writer's object ids: items count up from 4, and texts follow the last item. With two items,
// the items get 4 and 5, and the first text gets 6.
constexpr std::int32_t rootId = 1, libraryId = 2, arrayId = 3, firstItemId = 4;
constexpr std::string_view library = "Brisklane, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null";
constexpr std::string_view listClass = "System.Collections.Generic.List`1[[";

std::string_view ItemClass(ProfileLayout layout) {
    return layout == ProfileLayout::Current ? "Brisklane.DataItem" : "DataItem";
}

// Appends the basic parts of records to a string. It doesn't check their order, so WriteProfile
// must call it in the order of the format.
class Writer {
public:
    template <class T>
    requires std::is_enum_v<T>
    void Byte(T value) { bytes += static_cast<char>(value); }
    void Byte(std::uint8_t value) { bytes += static_cast<char>(value); }
    void Int(std::int32_t value) {
        // Emits the lowest byte first on any machine: 258 becomes 02 01 00 00, and -1 becomes four
        // FF bytes.
        for (int shift = 0; shift < 32; shift += 8)
            bytes += static_cast<char>(static_cast<std::uint32_t>(value) >> shift);
    }
    void Text(std::string_view text) {
        auto length = static_cast<std::uint32_t>(text.size());
        // The length takes seven bits per byte, lowest first, and the high bit says that another
        // byte follows. 300 becomes AC 02, and an empty text has the single byte 00.
        for (; length >= 0x80; length >>= 7) bytes += static_cast<char>(length | 0x80);
        bytes += static_cast<char>(length);
        bytes += text;
    }
    // A missing text uses up no id, so nextId advances only for texts that are written. An empty
    // text still gets a record, which keeps it distinct from a missing one.
    void Value(const std::optional<std::string>& text, std::int32_t& nextId) {
        if (!text) return Byte(RecordType::ObjectNull);
        Byte(RecordType::BinaryObjectString);
        Int(nextId++);
        Text(*text);
    }

    std::string bytes;
};

}  // namespace

std::string WriteProfile(const DataContainer& profile) {
    const auto& items = profile.DataItemList;
    const auto count = static_cast<std::int32_t>(items.size());
    const std::string_view itemClass = ItemClass(ProfileLayout::Current);
    Writer out;

    out.Byte(RecordType::SerializedStreamHeader);
    // The id of the root object, a header id and the version 1.0. Read skips the header id but
    // checks the others.
    for (const std::int32_t part : {rootId, -1, 1, 0}) out.Int(part);

    out.Byte(RecordType::BinaryLibrary);
    out.Int(libraryId);
    out.Text(library);

    out.Byte(RecordType::SystemClassWithMembersAndTypes);
    out.Int(rootId);
    out.Text(fmt::format("{}{}, {}]]", listClass, itemClass, library));
    out.Int(3);
    for (const char* member : {"_items", "_size", "_version"}) out.Text(member);
    // First come the types of all members, then the details in the same order: class name and
    // library for the array, and one byte for each number.
    for (const BinaryType type : {BinaryType::Class, BinaryType::Primitive, BinaryType::Primitive}) out.Byte(type);
    out.Text(fmt::format("{}[]", itemClass));
    out.Int(libraryId);
    out.Byte(PrimitiveType::Int32);
    out.Byte(PrimitiveType::Int32);
    // The values must follow the order in which the members were declared: array, size, version.
    out.Byte(RecordType::MemberReference);
    out.Int(arrayId);
    // Equals the length of the array below, so the stream has no empty slots.
    out.Int(count);
    out.Int(0);

    out.Byte(RecordType::BinaryArray);
    out.Int(arrayId);
    out.Byte(singleArray);
    out.Int(1);
    out.Int(count);
    out.Byte(BinaryType::Class);
    out.Text(itemClass);
    out.Int(libraryId);
    // The array can refer to items that haven't been written yet, because their ids follow from
    // their position.
    for (std::int32_t index = 0; index < count; ++index) {
        out.Byte(RecordType::MemberReference);
        out.Int(firstItemId + index);
    }

    std::int32_t textId = firstItemId + count;
    for (std::int32_t index = 0; index < count; ++index) {
        // Only the first item describes the class. The others name the id of that item instead, so
        // it has to come first.
        if (index == 0) {
            out.Byte(RecordType::ClassWithMembersAndTypes);
            out.Int(firstItemId);
            out.Text(itemClass);
            out.Int(2);
            out.Text("DataKey");
            out.Text("DataValue");
            out.Byte(BinaryType::String);
            out.Byte(BinaryType::String);
            out.Int(libraryId);
        } else {
            out.Byte(RecordType::ClassWithId);
            out.Int(firstItemId + index);
            out.Int(firstItemId);
        }
        // Key before value, as declared above. Both calls advance the same counter, so no two
        // texts share an id.
        out.Value(items[index].DataKey, textId);
        out.Value(items[index].DataValue, textId);
    }
    out.Byte(RecordType::MessageEnd);
    // A member of a local object isn't moved implicitly on return; without the move, the whole
    // stream would be copied.
    return std::move(out.bytes);
}

namespace {

// Limits the memory that a damaged file can use: several items may refer to the same text, so a small file can contain
// any amount of text.
constexpr std::size_t maxTextSize = 64 << 20;

// Never returns, so functions with a result, such as ReadValue, can end with a call to it.
[[noreturn]] void ThrowInvalid(std::string_view why) {
    throw FormatException(fmt::format("This is not a profile: {}", why));
}

[[noreturn]] void ThrowOtherLayout(std::string_view what) {
    throw OtherLayoutException(fmt::format("This is not a profile: {} of an unexpected class", what));
}

// Reads one stream and can't be reused, because reading consumes the view and fills the tables of
// ids. The texts stay views into the caller's bytes until Resolve copies them, so the bytes must
// exist until Read returns.
class Reader {
public:
    Reader(std::string_view bytes, ProfileLayout layout) : rest(bytes), layout(layout) {}

    DataContainer Read() {
        if (Type() != RecordType::SerializedStreamHeader) ThrowInvalid("the header is missing");
        const std::int32_t root = Int();
        Int();
        if (Int() != 1 || Int() != 0) ThrowInvalid("unknown version");
        for (RecordType type = Type(); type != RecordType::MessageEnd; type = Type()) ReadRecord(type);
        // Only known now, because the list can come after other records. A root of 0 without a
        // list passes here, but then Resolve finds no listed array and throws.
        if (root != listId) ThrowInvalid("the root isn't a list");
        return Resolve();
    }

private:
    // Equality covers name and type, so a member with a known name but another type is not
    // accepted.
    struct Member {
        std::string_view name;
        BinaryType type;
        PrimitiveType primitive = PrimitiveType::None;
        bool operator==(const Member&) const = default;
    };
    using Members = std::vector<Member>;
    // Ids of strings. 0 means that there is no value.
    struct Item {
        std::int32_t key = 0, value = 0;
    };

    // --- parts of records
    std::string_view Take(std::size_t count) {
        // Without this check, substr would silently return a shorter piece at the end of the data.
        if (count > rest.size()) ThrowInvalid("it ends too early");
        const std::string_view taken = rest.substr(0, count);
        rest.remove_prefix(count);
        return taken;
    }
    std::uint8_t Byte() { return static_cast<std::uint8_t>(Take(1)[0]); }
    RecordType Type() { return static_cast<RecordType>(Byte()); }
    std::int32_t Int() {
        std::uint32_t value = 0;
        int shift = 0;
        for (const char byte : Take(4)) {
            // The cast to an unsigned byte comes first because char may be signed: 0x80 would
            // otherwise also set all higher bits.
            value |= static_cast<std::uint32_t>(static_cast<std::uint8_t>(byte)) << shift;
            shift += 8;
        }
        return static_cast<std::int32_t>(value);
    }
    std::string_view Text() {
        std::uint64_t length = 0;
        // Accepts up to five bytes. AC 02 gives 0x2C + (2 << 7) = 300; a fifth byte that announces
        // another one is an error.
        for (int shift = 0; shift < 35; shift += 7) {
            const std::uint8_t byte = Byte();
            length |= std::uint64_t{byte & 0x7Fu} << shift;
            if (byte < 0x80) return Take(length);
        }
        ThrowInvalid("a text with an invalid length");
    }
    std::int32_t NewId() {
        const std::int32_t id = Int();
        // List, array, items and texts share one set of ids, so a reference can mean only one
        // object. Ids must be positive because 0 stands for "none" in this class. Library ids
        // aren't included.
        if (id <= 0 || !ids.insert(id).second) ThrowInvalid("an invalid or repeated object id");
        return id;
    }
    // The object may come later in the stream, so whether it exists is checked only in Resolve.
    std::int32_t Reference() {
        const std::int32_t id = Int();
        if (id <= 0) ThrowInvalid("an invalid reference");
        return id;
    }

    // --- records
    void ReadRecord(RecordType type) {
        switch (type) {
            case RecordType::BinaryLibrary:
                Int();
                Text();
                return;
            case RecordType::SystemClassWithMembersAndTypes:
                return ReadList();
            case RecordType::BinaryArray:
                return ReadArray();
            case RecordType::ClassWithMembersAndTypes:
            case RecordType::ClassWithId:
                // The returned id isn't needed at this level, since the object is already stored
                // under it and the array refers to it.
                ReadItem(type);
                return;
            case RecordType::BinaryObjectString:
                ReadString();
                return;
            // This includes nulls and references, which are accepted only inside an array or as
            // the value of a member.
            default:
                ThrowInvalid(fmt::format("an unexpected record of type {}", static_cast<int>(type)));
        }
    }

    std::int32_t ReadString() {
        const std::int32_t id = NewId();
        texts.emplace(id, Text());
        return id;
    }

    Members ReadMembers() {
        const std::int32_t count = Int();
        // Checked before the allocation below. None of the known classes has more than three
        // members.
        if (count < 0 || count > 3) ThrowInvalid("a class with unexpected members");
        Members members(static_cast<std::size_t>(count));
        // The stream holds all names, then all types, then the details of those types that have
        // any, so this takes three passes.
        for (Member& member : members) member.name = Text();
        for (Member& member : members) member.type = static_cast<BinaryType>(Byte());
        for (Member& member : members) {
            if (member.type == BinaryType::Primitive) {
                member.primitive = static_cast<PrimitiveType>(Byte());
            } else if (member.type == BinaryType::Class) {
                Text();
                Int();
            } else if (member.type != BinaryType::String) {
                ThrowInvalid("a member of an unexpected type");
            }
        }
        return members;
    }
    static void Expect(const Members& members, const Members& expected) {
        // The order of the members is free, so their values are later assigned by name and read in
        // the declared order.
        if (!std::ranges::is_permutation(members, expected)) ThrowInvalid("a class with unexpected members");
    }

    void ReadList() {
        if (listId != 0) ThrowInvalid("a second list");
        listId = NewId();
        // Compares only up to the comma after the item class, so the name and version of the
        // library don't matter.
        if (!Text().starts_with(fmt::format("{}{},", listClass, ItemClass(layout)))) ThrowOtherLayout("a list");
        const Members members = ReadMembers();
        Expect(members, {{"_items", BinaryType::Class},
                         {"_size", BinaryType::Primitive, PrimitiveType::Int32},
                         {"_version", BinaryType::Primitive, PrimitiveType::Int32}});
        for (const Member& member : members) {
            if (member.name == "_items") {
                const RecordType type = Type();
                // The array can be nested in the list or be a record of its own. ReadArray stores
                // its id in `array`, which Resolve compares with the one noted here.
                if (type == RecordType::BinaryArray) {
                    ReadArray();
                    listedArray = array;
                } else if (type == RecordType::MemberReference) {
                    listedArray = Reference();
                } else {
                    ThrowInvalid("a list without an array");
                }
            } else {
                // The version is read as well, although it isn't used, to get to the next member.
                const std::int32_t value = Int();
                if (member.name == "_size") size = value;
            }
        }
    }

    void ReadArray() {
        if (array != 0) ThrowInvalid("a second array");
        array = NewId();
        if (Byte() != singleArray || Int() != 1) ThrowInvalid("an unexpected kind of array");
        // The number of slots still to be read. One record can fill several when it stands for a
        // run of nulls.
        std::int64_t left = Int();
        if (static_cast<BinaryType>(Byte()) != BinaryType::Class || Text() != ItemClass(layout))
            ThrowOtherLayout("an array");
        Int();
        // Only count empty slots. Storing them would let a small file use any amount of memory.
        bool filled = true;
        while (left > 0) {
            const RecordType type = Type();
            std::int64_t empty = 0;
            switch (type) {
                case RecordType::ObjectNull:
                    empty = 1;
                    break;
                case RecordType::ObjectNullMultiple256:
                    empty = Byte();
                    break;
                case RecordType::ObjectNullMultiple:
                    empty = Int();
                    break;
                default: {
                    const std::int32_t item = type == RecordType::MemberReference ? Reference() : ReadItem(type);
                    // Items after a gap are parsed but not listed, so that an index in `slots`
                    // equals the index in the array. For item, null, item, `slots` has one entry,
                    // and Resolve rejects a size of 2.
                    if (filled) slots.push_back(item);
                    --left;
                    continue;
                }
            }
            // With 5 slots left, a run of 6 is rejected, and so is a run of 0 or less. `left`
            // therefore never drops below zero in this loop.
            if (empty <= 0 || empty > left) ThrowInvalid("more empty slots than the array has");
            left -= empty;
            filled = false;
        }
        // A negative length skips the loop and ends up here.
        if (left < 0) ThrowInvalid("an array of negative length");
    }

    // Stores the item under its id and returns that id. ReadArray passes on any record type it
    // doesn't handle itself, so unsuitable ones are rejected here.
    std::int32_t ReadItem(RecordType type) {
        const std::int32_t id = [&] {
            if (type == RecordType::ClassWithId) {
                const std::int32_t own = NewId();
                // The class is named by the id of the first item, so an item of this kind can't
                // come before the full description.
                if (itemClassId == 0 || Int() != itemClassId) ThrowInvalid("an object of an unknown class");
                return own;
            }
            // A second full description is refused, which lets a single `itemMembers` apply to all
            // items.
            if (type != RecordType::ClassWithMembersAndTypes || itemClassId != 0) ThrowInvalid("an unexpected object");
            itemClassId = NewId();
            if (Text() != ItemClass(layout)) ThrowOtherLayout("an object");
            itemMembers = ReadMembers();
            Int();
            Members expected = {{"DataKey", BinaryType::String}, {"DataValue", BinaryType::String}};
            if (layout == ProfileLayout::Older)
                expected.push_back({"IsSync", BinaryType::Primitive, PrimitiveType::Boolean});
            Expect(itemMembers, expected);
            return itemClassId;
        }();

        // NewId has refused repeated ids, so this creates a new item without key and value.
        Item& item = items[id];
        for (const Member& member : itemMembers) {
            // Expect lets only one primitive member through, the Boolean of the older layout. It
            // takes one byte, which is skipped.
            if (member.type == BinaryType::Primitive)
                Byte();
            else
                (member.name == "DataKey" ? item.key : item.value) = ReadValue();
        }
        return id;
    }

    // Returns the id of a text, or 0 for null. A text written in place is stored first, so that
    // later items can refer to it.
    std::int32_t ReadValue() {
        switch (Type()) {
            case RecordType::ObjectNull:
                return 0;
            case RecordType::BinaryObjectString:
                return ReadString();
            case RecordType::MemberReference:
                return Reference();
            default:
                ThrowInvalid("a value that isn't a text");
        }
    }

    // --- the profile, built from all records
    DataContainer Resolve() const {
        if (array == 0 || listedArray != array) ThrowInvalid("a list without an array");
        // A size below the number of filled slots is fine: the slots after it are ignored.
        if (size < 0 || static_cast<std::size_t>(size) > slots.size()) ThrowInvalid("a list longer than its array");
        DataContainer profile;
        profile.DataItemList.reserve(static_cast<std::size_t>(size));
        std::size_t textSize = 0;
        const auto resolve = [&](std::int32_t id) -> std::optional<std::string> {
            if (id == 0) return std::nullopt;
            const auto text = texts.find(id);
            if (text == texts.end()) ThrowInvalid("a value that isn't a text");
            // Counts each use of a text, not each text, because each use becomes a copy. Two items
            // that share a 40 MiB value exceed the limit of 64 MiB.
            textSize += text->second.size();
            if (textSize > maxTextSize) ThrowInvalid("too much text");
            return std::string(text->second);
        };
        for (std::int32_t index = 0; index < size; ++index) {
            // Fails if the id is unknown or belongs to something else, such as a text.
            const auto item = items.find(slots[static_cast<std::size_t>(index)]);
            if (item == items.end()) ThrowInvalid("a missing item");
            profile.DataItemList.push_back({resolve(item->second.key), resolve(item->second.value)});
        }
        return profile;
    }

    std::string_view rest;
    ProfileLayout layout;
    std::unordered_set<std::int32_t> ids;
    std::unordered_map<std::int32_t, std::string_view> texts;
    std::unordered_map<std::int32_t, Item> items;
    std::vector<std::int32_t> slots;  // up to the first empty slot
    // 0 means "not read yet". `listedArray` is the array that the list names, and `array` is the
    // one that was found.
    std::int32_t listId = 0, listedArray = 0, array = 0, itemClassId = 0;
    std::int32_t size = 0;
    Members itemMembers;
};

}  // namespace

// The result owns its texts, so the bytes may be released afterwards.
DataContainer ReadProfile(std::string_view bytes, ProfileLayout layout) { return Reader(bytes, layout).Read(); }

}  // namespace brisklane
