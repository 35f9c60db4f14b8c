/*
 * Encrypts data on its way into an inner storage and decrypts it on its way out. A write builds
 * the whole encrypted copy in memory, then passes it on under the same key. A read gives the inner
 * storage's stream to a decrypting stream, which owns it from then on.
 */
#include "foundation/storage/EncryptedFileStorage.h"

#include <sstream>

#include "foundation/storage/Convert.h"
#include "foundation/storage/EncryptedCTRStream.h"

namespace brisklane {
namespace {

// Encrypts in memory first, because incomplete data must not replace a good file.
std::stringstream Encrypt(std::istream& data) {
    std::stringstream encrypted;
    // The target is still empty, so each write starts with a new counter and key, even when it
    // replaces an existing file.
    const auto into = EncryptedCTRStream::WriteStream(encrypted);
    Convert::Copy(data, [&into](std::string_view piece) { *into << piece; });
    return encrypted;
}

}  // namespace

std::unique_ptr<std::istream> EncryptedFileStorage::ReadStream(const std::string& key) {
    return EncryptedCTRStream::ReadStream(storage.ReadStream(key));
}

Task<std::shared_ptr<std::istream>> EncryptedFileStorage::ReadStream(const std::string& key, std::stop_token stop) {
    if (stop.stop_requested()) throw TaskCanceledException();
    co_return std::shared_ptr<std::istream>(ReadStream(key));
}

void EncryptedFileStorage::Write(const std::string& key, std::istream& data) {
    std::stringstream encrypted = Encrypt(data);
    storage.Write(key, encrypted);
}

void EncryptedFileStorage::WriteTransactional(const std::string& key, std::istream& data) {
    std::stringstream encrypted = Encrypt(data);
    storage.WriteTransactional(key, encrypted);
}

Task<> EncryptedFileStorage::WriteTransactional(const std::string& key, std::istream& data, std::stop_token stop) {
    std::stringstream encrypted = Encrypt(data);
    // Waits here instead of returning the inner task, because `encrypted` is a local variable and
    // must exist until that task has ended.
    AWAIT(storage.WriteTransactional(key, encrypted, std::move(stop)));
}

}  // namespace brisklane
