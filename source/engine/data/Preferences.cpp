#include "engine/data/Preferences.h"

#include <exception>
#include <limits>
#include <optional>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/data/DataFolder.h"
#include "engine/data/SavedFiles.h"

namespace engine {
namespace {

struct Store {
    std::filesystem::path file = DataFolder::Root() / "preferences.json";
    Value::Map values;
    bool changed = false;

    Store() {
        SavedFiles::Instance().Read(file, [this](const std::string& text) { values = ParseObject(text); });
    }
};

std::optional<Store>& Current() {
    static std::optional<Store>& store = *new std::optional<Store>;  // static initialisers and destructors use it, too
    return store;
}
Store& TheStore() {
    if (!Current()) Current().emplace();
    return *Current();
}

template <class T>
const T* Find(std::string_view key) {
    const Value* value = TheStore().values.Find(key);
    return value ? value->As<T>() : nullptr;
}

void Set(std::string_view key, Value value) {
    Store& store = TheStore();
    const Value* old = store.values.Find(key);
    if (old && *old == value) return;
    store.values.Set(key, std::move(value));
    store.changed = true;
}

}  // namespace

int Preferences::GetInt(std::string_view key, int fallback) {
    const auto* value = Find<std::int64_t>(key);
    return value && std::in_range<int>(*value) ? static_cast<int>(*value) : fallback;
}

float Preferences::GetFloat(std::string_view key, float fallback) {
    if (const auto* value = Find<float>(key)) return *value;
    if (const auto* value = Find<double>(key)) return static_cast<float>(*value);  // when read from the file
    return fallback;
}

std::string Preferences::GetText(std::string_view key, std::string_view fallback) {
    const auto* value = Find<std::string>(key);
    return value ? *value : std::string(fallback);
}

int Preferences::Increment(std::string_view key) {
    const int old = GetInt(key);
    const int count = old == std::numeric_limits<int>::max() ? old : old + 1;
    SetInt(key, count);
    return count;
}

void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, value); }
void Preferences::SetText(std::string_view key, std::string_view value) { Set(key, value); }
bool Preferences::Has(std::string_view key) { return TheStore().values.Find(key) != nullptr; }
void Preferences::Delete(std::string_view key) {
    Store& store = TheStore();
    if (store.values.Erase(key)) store.changed = true;
}
void Preferences::DeleteAll() {
    TheStore().values = {};
    TheStore().changed = true;
}

void Preferences::Save() {
    if (!Current()) return;
    const bool isSaved = !Current()->changed && SavedFiles::Instance().IsSaved(Current()->file);
    if (isSaved) return;
    try {
        SavedFiles::Instance().Replace(Current()->file, WriteJson(Current()->values, JsonLayout::Indented));
        Current()->changed = false;
    } catch (const std::exception&) {
        LogCurrentException("saving the preferences");
    }
}

bool Preferences::FlushToDisk() {
    return !Current() || (!Current()->changed && SavedFiles::Instance().FlushToDisk(Current()->file));
}

void Preferences::Reload() { Current().reset(); }
const Value::Map& Preferences::All() { return TheStore().values; }

}  // namespace engine
