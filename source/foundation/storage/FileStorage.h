/*
 * Declares the storage that maps keys to files in one folder, and a factory template that creates
 * storages for subfolders of a common root. The storage's state is just its folder and logger, so
 * workers can use a copy of it in place of the original.
 */
#pragma once

#include "foundation/logging/Log.h"
#include "foundation/storage/IStorage.h"
#include "foundation/storage/Paths.h"

namespace brisklane {

// Stores data unchanged. Creates the folder when it's first written to.
class FileStorage : public IStorage {
public:
    // Doesn't touch the disk, so creating a storage for a missing folder succeeds.
    explicit FileStorage(std::string directory, Log logger = {});

    bool Exists(const std::string& key) override;
    Task<std::shared_ptr<std::istream>> ReadStream(const std::string& key, std::stop_token stop) override;
    std::unique_ptr<std::istream> ReadStream(const std::string& key) override;
    void Write(const std::string& key, std::istream& data) override;
    Task<> WriteTransactional(const std::string& key, std::istream& data, std::stop_token stop) override;
    void WriteTransactional(const std::string& key, std::istream& data) override;
    void Delete(const std::string& key) override;
    Task<> Prune(std::vector<std::string> keysToKeep, std::stop_token stop) override;
    Task<> Prune(LocalTime lastAccessedBefore, std::stop_token stop) override;
    Task<> Clear(std::stop_token stop) override;
    void Move(const std::string& sourceKey, const std::string& destinationKey) override;
    Info Stat(const std::string& key) override;

    // Only deletes files directly in the folder, not those in subfolders.
    void Clear();
    void Prune(const std::vector<std::string>& keysToKeep) override;

private:
    // Turns a key into the path of its file, or throws ArgumentException if that would leave the
    // folder.
    std::string PathOf(const std::string& key) const;
    enum class WaitFor { Disk, Nothing };
    // It's const because the asynchronous write calls it on the constant copy inside its lambda.
    void Replace(const std::string& key, std::istream& data, WaitFor waitFor, const std::stop_token& stop = {}) const;

    std::string directory;
    Log logger;
};

// `Storage` needs a constructor that takes a folder and a logger, in this order.
template <class Storage>
class StorageFactory : public IStorageFactory {
public:
    StorageFactory(Log logger, std::string root) : logger(std::move(logger)), root(std::move(root)) {}
    std::unique_ptr<IStorage> Create(std::initializer_list<std::string> keys) override {
        // The root comes first: with the root "data", the keys "a" and "b" give the folder
        // "data/a/b". Slashes within a key aren't replaced here, so they create deeper folders.
        std::vector<std::string> parts{root};
        parts.insert(parts.end(), keys);
        return std::make_unique<Storage>(Paths::Join(parts), logger);
    }

private:
    Log logger;
    std::string root;
};
using FileStorageFactory = StorageFactory<FileStorage>;

}  // namespace brisklane
