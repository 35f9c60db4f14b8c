/*
 * Passes the content of the wrapped reader through `EncryptedCTRStream`; `ReadString` does the
 * work for both methods.
 */
#include "game_data/sets/EncryptedAssetsReader.h"

#include <istream>

#include "foundation/storage/Convert.h"
#include "foundation/storage/EncryptedCTRStream.h"

namespace brisklane {

std::unique_ptr<std::istream> EncryptedAssetsReader::ReadStream(std::string_view path) const {
    // The whole file is held in memory, even for a stream.
    return Convert::ToStream(ReadString(path));
}

std::string EncryptedAssetsReader::ReadString(std::string_view path) const {
    return Convert::ToBytes(*EncryptedCTRStream::ReadStream(reader->ReadStream(path)));
}

}  // namespace brisklane
