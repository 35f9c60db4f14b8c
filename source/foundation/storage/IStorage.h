#pragma once

#include <cstdint>
#include <initializer_list>
#include <iosfwd>
#include <memory>
#include <stop_token>
#include <string>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

// A folder with one file per key. Input streams are read from their current position to the end. Keys may come from
// servers, so a key that leaves the folder throws ArgumentException. Errors of the file system throw std::system_error.
class IStorage {
public:
    struct Info {
        UtcTime ModifiedUtc;
        std::int64_t Length;  // the size on the disk
    };

    virtual ~IStorage() = default;
    virtual bool Exists(const std::string& key) = 0;
    // Throws FileNotFoundException if the key doesn't exist.
    virtual Task<std::shared_ptr<std::istream>> ReadStream(const std::string& key, std::stop_token stop) = 0;
    virtual std::unique_ptr<std::istream> ReadStream(const std::string& key) = 0;
    // Writes directly to the file. If this is interrupted, the file is incomplete.
    virtual void Write(const std::string& key, std::istream& data) = 0;
    // Replaces the whole file. If this is interrupted, the file has either the old or the new content. The asynchronous
    // version waits for the disk, and `data` must exist until its task has ended. The other one is fast enough for a
    // frame, but a power cut may damage what it has just written.
    virtual Task<> WriteTransactional(const std::string& key, std::istream& data, std::stop_token stop) = 0;
    virtual void WriteTransactional(const std::string& key, std::istream& data) = 0;
    virtual void Delete(const std::string& key) = 0;
    // Deletes all other files, including those of interrupted writes.
    virtual void Prune(const std::vector<std::string>& keysToKeep) = 0;
    virtual Task<> Prune(std::vector<std::string> keysToKeep, std::stop_token stop) = 0;
    virtual Task<> Prune(LocalTime lastAccessedBefore, std::stop_token stop) = 0;
    virtual Task<> Clear(std::stop_token stop) = 0;
    // If this is interrupted, the complete file exists under one of the two keys.
    virtual void Move(const std::string& sourceKey, const std::string& destinationKey) = 0;
    virtual Info Stat(const std::string& key) = 0;
};

class IStorageFactory {
public:
    virtual ~IStorageFactory() = default;
    // Returns a storage for a subfolder of the factory's root folder.
    virtual std::unique_ptr<IStorage> Create(std::initializer_list<std::string> keys) = 0;
};

}  // namespace brisklane
