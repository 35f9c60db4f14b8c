/*
 * Wraps a FileStorage so that file contents are encrypted while everything else stays the same.
 * Only reads and writes need work of their own; the other operations go straight to the inner
 * storage, which handles keys, folders, file times and cancellation.
 */
#pragma once

#include "foundation/storage/FileStorage.h"

namespace brisklane {

// Like FileStorage, but encrypts all files (see EncryptedCTRStream).
class EncryptedFileStorage : public IStorage {
public:
    // Both arguments go to the inner storage, so its rules for the folder and for keys apply here
    // too.
    explicit EncryptedFileStorage(std::string directory, Log logger = {})
        : storage(std::move(directory), std::move(logger)) {}

    // Keys aren't encrypted: a file has the same name as in a plain FileStorage.
    bool Exists(const std::string& key) override { return storage.Exists(key); }
    Task<std::shared_ptr<std::istream>> ReadStream(const std::string& key, std::stop_token stop) override;
    std::unique_ptr<std::istream> ReadStream(const std::string& key) override;
    void Write(const std::string& key, std::istream& data) override;
    Task<> WriteTransactional(const std::string& key, std::istream& data, std::stop_token stop) override;
    void WriteTransactional(const std::string& key, std::istream& data) override;
    void Delete(const std::string& key) override { storage.Delete(key); }
    void Prune(const std::vector<std::string>& keysToKeep) override { storage.Prune(keysToKeep); }
    Task<> Prune(std::vector<std::string> keysToKeep, std::stop_token stop) override {
        return storage.Prune(std::move(keysToKeep), std::move(stop));
    }
    Task<> Prune(LocalTime lastAccessedBefore, std::stop_token stop) override {
        return storage.Prune(lastAccessedBefore, std::move(stop));
    }
    Task<> Clear(std::stop_token stop) override { return storage.Clear(std::move(stop)); }
    // Renaming is enough, because each file carries its own counter and key and nothing in it
    // depends on its name.
    void Move(const std::string& sourceKey, const std::string& destinationKey) override {
        storage.Move(sourceKey, destinationKey);
    }
    // The length includes 32 bytes that aren't data.
    Info Stat(const std::string& key) override { return storage.Stat(key); }

private:
    // Holds no encryption state between calls, since each file contains what is needed to read it.
    FileStorage storage;
};

using EncryptedFileStorageFactory = StorageFactory<EncryptedFileStorage>;

}  // namespace brisklane
