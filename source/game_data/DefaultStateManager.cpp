#include "game_data/DefaultStateManager.h"

#include <istream>

#include "foundation/storage/Convert.h"

namespace brisklane {

std::string DefaultStateManager::ReadText(const std::string& key) const {
    if (!storage->Exists(key)) return {};
    try {
        std::string text = Convert::ToBytes(*storage->ReadStream(key));
        if (text.empty()) log.Warning("Configuration file was empty: " + key + ", returning fallback");
        return text;
    } catch (const std::exception& error) {
        log.Error("Error reading configuration: " + key +
                  ", returning fallback with this error message: " + error.what());
        return {};
    }
}

Task<> DefaultStateManager::WriteText(std::string key, std::string text, std::stop_token stop) {
    const std::unique_ptr<std::istream> stream = Convert::ToStream(std::move(text));
    try {
        AWAIT(storage->WriteTransactional(key, *stream, std::move(stop)));
    } catch (const std::exception& error) {
        log.Error("Error writing configuration: " + key + " with this error message: " + error.what());
        throw;
    }
}

}  // namespace brisklane
