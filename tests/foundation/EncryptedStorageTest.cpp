/*
 * Checks the encrypting stream alone, then the storage that writes its files through it. A file
 * starts with a 32-byte header, 16 bytes of counter and 16 of key, and the encrypted text that
 * follows is as long as the plain text. The stream tests build such files by hand, while the
 * storage tests let the store create the header and look at lengths and contents.
 */
#include <sstream>

#include "engine/data/Files.h"
#include "foundation/storage/Convert.h"
#include "foundation/storage/EncryptedCTRStream.h"
#include "foundation/storage/EncryptedFileStorage.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;

namespace {

// Takes two digits per byte, so the number of digits must be even.
std::string FromHex(std::string_view digits) {
    std::string bytes;
    for (std::size_t place = 0; place < digits.size(); place += 2)
        bytes += static_cast<char>(std::stoi(std::string(digits.substr(place, 2)), nullptr, 16));
    return bytes;
}

std::string ReadAll(std::string file) {
    return Convert::ToBytes(*EncryptedCTRStream::ReadStream(Convert::ToStream(std::move(file))));
}

}  // namespace

// The example for this mode from NIST SP 800-38A, F.5.1.
TEST(EncryptedStream, ResultMatchesThePublishedExample) {
    const std::string counter = FromHex("f0f1f2f3f4f5f6f7f8f9fafbfcfdfeff");
    const std::string key = FromHex("2b7e151628aed2a6abf7158809cf4f3c");
    const std::string plain = FromHex(
        "6bc1bee22e409f96e93d7e117393172aae2d8a571e03ac9c9eb76fac45af8e51"
        "30c81c46a35ce411e5fbc1191a0a52eff69f2445df4f9b17ad2b417be66c3710");
    const std::string encrypted = FromHex(
        "874d6191b620e3261bef6864990db6ce9806f66b7970fdff8617187bb9fffdff"
        "5ae4df3edbd5d35e5b4f09020db03eab1e031dda2fbe03d1792170a0f3009cee");
    EXPECT_EQ(ReadAll(counter + key + encrypted), plain);

    // Appending continues the key stream at the end of the file.
    std::stringstream file(counter + key + encrypted.substr(0, 21), std::ios::in | std::ios::out | std::ios::binary);
    // The file holds 21 encrypted bytes, one block of 16 and 5 of the next, so writing resumes in
    // the middle of a block. The pieces of 20, 1 and 22 bytes then cross block borders at odd
    // places.
    const auto rest = EncryptedCTRStream::WriteStream(file);
    *rest << plain.substr(21, 20) << plain[41] << plain.substr(42);
    EXPECT_EQ(file.str(), counter + key + encrypted);
    // Seeking must fail, as the key stream depends on the position.
    rest->seekp(0);
    EXPECT_TRUE(rest->fail());
}

TEST(EncryptedStream, CounterWrapsAroundToZero) {
    const std::string key = FromHex("2b7e151628aed2a6abf7158809cf4f3c");
    const std::string zeros(32, '\0');
    // Encrypting zeros yields the bare key stream. After a counter of all ones comes zero, so the
    // second block here must equal the first block of a file whose counter starts at zero.
    const std::string second = ReadAll(std::string(16, '\xff') + key + zeros).substr(16);
    EXPECT_EQ(second, ReadAll(zeros.substr(16) + key + zeros).substr(0, 16));
    EXPECT_THROW(CounterModeCryptoTransform(key, "short"), ArgumentException);
    EXPECT_EQ(ReadAll("shorter than a header"), "");
}

using EncryptedStorageTest = kit::WorldTest;

TEST_F(EncryptedStorageTest, EachFileHasItsOwnEncryptionKey) {
    const auto store = EncryptedFileStorageFactory(Log(), data.folder.string()).Create({"a", "b"});
    // The text has 100,003 bytes, which is 3 more than a multiple of 16, so the last block is
    // incomplete.
    const std::string text = fmt::format("{:x>100000}end", "");
    store->Write("one", *Convert::ToStream(text));
    store->WriteTransactional("two", *Convert::ToStream(text));
    Finish(store->WriteTransactional("three", *Convert::ToStream(text), {}));
    store->Write("empty", *Convert::ToStream(""));
    for (const char* key : {"one", "two", "three"}) {
        EXPECT_EQ(store->Stat(key).Length, static_cast<std::int64_t>(text.size()) + 32) << key;
        EXPECT_EQ(Convert::ToBytes(*store->ReadStream(key)), text) << key;
    }
    // The text is the same, so the files differ only through their own headers.
    EXPECT_NE(ReadFile(data.folder / "a/b/one"), ReadFile(data.folder / "a/b/two"));
    EXPECT_EQ(store->Stat("empty").Length, 32);
    EXPECT_EQ(Convert::ToBytes(*store->ReadStream("empty")), "");
    store->Move("one", "moved");
    EXPECT_EQ(Convert::ToBytes(*Finish(store->ReadStream("moved", {}))), text);
    EXPECT_THROW(Finish(store->ReadStream("one", {})), FileNotFoundException);
}
