#include "foundation/Settings.h"

#include "engine/core/Log.h"
#include "engine/core/Singleton.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "foundation/AssetReader.h"

namespace brisklane {
namespace {

std::map<std::string, std::shared_ptr<void>>& Cache() {
    static auto& cache = *new std::map<std::string, std::shared_ptr<void>>;
    return cache;
}

}  // namespace

const AtForgetting forget(Settings::Forget);

std::shared_ptr<void>& Settings::Cached(const char* id) { return Cache()[id]; }
void Settings::Forget() { Cache().clear(); }

void Settings::Overlay(const char* id, const std::function<void(const Value&)>& take) {
    const std::string name = std::string(id) + ".json";
    try {
        const AssetReader builtIn = AssetReader::MakeScoped("settings");
        if (builtIn.FileExists(name)) take(ParseJson(builtIn.ReadString(name)));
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
