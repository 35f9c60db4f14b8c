/*
 * Reads arbitrary bytes through EncryptedCTRStream and converts the result to bytes, which are
 * discarded.
 */
#include <sstream>

#include "foundation/storage/Convert.h"
#include "foundation/storage/EncryptedCTRStream.h"
#include "tests/fuzz/Fuzz.h"

using namespace brisklane;

FUZZ(EncryptedFile, "tests/fuzz/seeds/Bundle") {
    Convert::ToBytes(*EncryptedCTRStream::ReadStream(std::make_unique<std::istringstream>(std::string(input))));
}
