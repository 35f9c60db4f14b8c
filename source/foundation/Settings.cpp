/*
 * Does the part of `Settings::Fetch` that doesn't depend on the type: it keeps the shared cache,
 * works out the id and finds the files. On a miss, `Fetch` takes a slot from the cache and passes
 * `Overlay` a callback that merges one file into the defaults. The content goes first and the data
 * folder second, so the latter wins. A file that can't be read or merged is logged and skipped,
 * without stopping the other.
 */
#include "foundation/Settings.h"

#include <boost/core/demangle.hpp>
#include <map>

#include "engine/core/Log.h"
#include "engine/core/Singleton.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "foundation/AssetReader.h"

namespace brisklane {
namespace {

std::map<std::type_index, std::shared_ptr<void>>& Cache() {
    // Never deleted, so settings can still be fetched while other static objects are being
    // destroyed.
    static auto& cache = *new std::map<std::type_index, std::shared_ptr<void>>;
    return cache;
}

bool areBuiltInServersIgnored = false;

// Removes the members that lead to a simulated server by default.
void RemoveServers(Value& file, const Value& defaults) {
    auto* members = file.As<Value::Map>();
    if (!members) return;
    // The default decides, not the text in the file. Erasing the member from the file lets that
    // default stand. Only top-level strings are checked.
    for (const auto& entry : *defaults.As<Value::Map>())
        if (const auto* text = entry.value.As<std::string>(); text && text->find(".brisklane.example") != text->npos)
            members->Erase(entry.key);
}

}  // namespace

const OnProcessReset forget(Settings::Forget);

// Makes an empty slot for a new type. `Fetch` holds this reference while it merges, so nothing
// called from there may run `Forget`.
std::shared_ptr<void>& Settings::Cached(std::type_index type) { return Cache()[type]; }
void Settings::Forget() { Cache().clear(); }
void Settings::IgnoreBuiltInServers() { areBuiltInServersIgnored = true; }

std::string Settings::MakeID(const std::string& id, const std::type_info& type) {
    if (!id.empty()) return id;
    const std::string name = boost::core::demangle(type.name());
    // "brisklane::ListenerSettings" becomes "ListenerSettings". Without a colon, `npos + 1` wraps
    // to 0 and the whole name is kept.
    return name.substr(name.rfind(':') + 1);
}

void Settings::Overlay(const std::string& id, const Value& defaults, const std::function<void(const Value&)>& take) {
    const std::string name = id + ".json";
    try {
        const AssetReader builtIn = AssetReader::MakeScoped("settings");
        if (builtIn.FileExists(name)) {
            Value file = ParseJson(builtIn.ReadString(name));
            // Done only here, so a file in the data folder can still name a server.
            if (areBuiltInServersIgnored) RemoveServers(file, defaults);
            take(file);
        }
    } catch (const std::exception&) {
        LogError("{}", Describe(std::current_exception()));
    }
    try {
        if (const auto text = ReadFile(DataFolder::Root() / "settings" / name)) take(ParseJson(*text));
    } catch (const std::exception& error) {
        LogWarning("SettingsReader: {}", error.what());
    }
}

}  // namespace brisklane
