/*
 * Makes reads and Stat fail with FileNotFoundException, since no key ever exists here.
 */
#include "foundation/storage/NullStorage.h"

#include <istream>

#include "engine/data/Files.h"

namespace brisklane {

Task<std::shared_ptr<std::istream>> NullStorage::ReadStream(const std::string& key, std::stop_token) {
    // This is a coroutine, so the exception goes to the task's promise.
    co_return ReadStream(key);
}

std::unique_ptr<std::istream> NullStorage::ReadStream(const std::string& key) {
    throw FileNotFoundException("This storage is always empty: " + key, key);
}
IStorage::Info NullStorage::Stat(const std::string& key) {
    throw FileNotFoundException("This storage is always empty: " + key, key);
}

}  // namespace brisklane
