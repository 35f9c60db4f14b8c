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

// A folder in which every key is one file. Data is read from where its stream stands to its end. Keys may come from
// servers: one that would leave the folder is refused with an ArgumentException. Failures of the file system reach the
// caller as std::system_error.
class IStorage {
public:
    struct Info {
        Moment ModifiedUtc;
        std::int64_t Length;  // as stored on the disk
    };

    virtual ~IStorage() = default;
    virtual bool Exists(const std::string& key) = 0;
    // FileNotFoundException for a missing key.
    virtual Task<std::shared_ptr<std::istream>> ReadStream(const std::string& key, std::stop_token stop) = 0;
    virtual std::unique_ptr<std::istream> ReadStream(const std::string& key) = 0;
    // Straight into the file: an interruption leaves a part of it.
    virtual void Write(const std::string& key, std::istream& data) = 0;
    // The old content or the new one, never a piece. The stream must live until the task ends. The one without a task
    // is for the frame: it doesn't wait for the disk, so a power cut may break what was written in the last moment.
    virtual Task<> WriteTransactional(const std::string& key, std::istream& data, std::stop_token stop) = 0;
    virtual void WriteTransactional(const std::string& key, std::istream& data) = 0;
    virtual void Delete(const std::string& key) = 0;
    // Everything but these keys goes, also what interrupted writes have left.
    virtual void Prune(const std::vector<std::string>& keysToKeep) = 0;
    virtual Task<> Prune(std::vector<std::string> keysToKeep, std::stop_token stop) = 0;
    virtual Task<> Prune(LocalMoment lastAccessedBefore, std::stop_token stop) = 0;
    virtual Task<> Clear(std::stop_token stop) = 0;
    // At no moment both or a piece: an interruption leaves the one or the other.
    virtual void Move(const std::string& sourceKey, const std::string& destinationKey) = 0;
    virtual Info Stat(const std::string& key) = 0;
};

class IStorageFactory {
public:
    virtual ~IStorageFactory() = default;
    // A store for the folder made of the factory's root and the parts.
    virtual std::unique_ptr<IStorage> Create(std::initializer_list<std::string> keys) = 0;
};

}  // namespace brisklane
