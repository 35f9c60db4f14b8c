#pragma once

#include <any>
#include <map>
#include <memory>
#include <string>

#include "foundation/logging/Log.h"
#include "foundation/storage/IStorage.h"
#include "game_data/records/Validated.h"

namespace brisklane {

// Stores small structs by key, each in its own file. Reading never throws.
class DefaultStateManager {
public:
    DefaultStateManager(Log log, std::unique_ptr<IStorage> storage)
        : log(std::move(log)), storage(std::move(storage)) {}

    // Returns a default `T` if the file is missing or can't be read.
    template <class T>
    T Read(const std::string& key) {
        const auto known = cache.find(key);
        if (known != cache.end()) {
            const T* value = std::any_cast<T>(&known->second);
            return value ? *value : T();
        }
        const std::string text = ReadText(key);
        if (text.empty()) return {};
        try {
            T value = Validated::Parse<T>(text);
            cache[key] = value;
            return value;
        } catch (const ParsingException&) {
            log.Warning("Configuration file is not valid json: " + key + ", returning fallback");
            return {};
        }
    }

    // Like `Read`, but logs a missing file. Use it for files that are only missing on new devices.
    template <class T>
    T ReadKnown(const std::string& key) {
        if (!storage->Exists(key)) log.Warning("Configuration file not found: " + key + ", returning fallback");
        return Read<T>(key);
    }

    // If the file can't be written, the task throws, but `Read` still returns the new value until the process exits.
    template <class T>
    Task<> Write(const std::string& key, const T& value, std::stop_token stop) {
        cache[key] = value;
        return WriteText(key, ToJson(value), std::move(stop));
    }

private:
    std::string ReadText(const std::string& key) const;
    Task<> WriteText(std::string key, std::string text, std::stop_token stop);

    const Log log;
    std::unique_ptr<IStorage> storage;
    std::map<std::string, std::any> cache;
};

}  // namespace brisklane
