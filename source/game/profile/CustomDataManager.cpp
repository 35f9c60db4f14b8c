#include "game/profile/CustomDataManager.h"

#include <algorithm>
#include <limits>

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/scene/Describe.h"
#include "game/neighbours/ProfileBackend.h"
#include "game/profile/ProfileFile.h"

namespace brisklane {

DESCRIBE_COMPONENT(CustomDataManager);

namespace {

constexpr int maxUpdateRequest = 8;

std::filesystem::path ProfilePath() { return DataFolder::Root() / "data.bin"; }

// Blanks around a number and a plus are fine.
std::string_view Bare(std::string_view text) {
    const auto begin = text.find_first_not_of(" \t\r\n");
    if (begin != text.npos) text.remove_prefix(begin);
    return text.size() > 1 && text[0] == '+' && text[1] != '-' ? text.substr(1) : text;
}

template <class T>
T GetWhole(const DataContainer& data, std::string_view key, T defaultValue) {
    const DataItem* item = data.Find(key);
    if (!item) return defaultValue;
    using Limits = std::numeric_limits<T>;
    return item->DataValue ? static_cast<T>(ReadWholeNumber(Bare(*item->DataValue), Limits::min(), Limits::max())) : 0;
}

// A profile that can't be read is set aside, so that no later save destroys what is left of it.
DataContainer ReadFileOf(const std::filesystem::path& path) {
    try {
        const std::string bytes = ReadFile(path).value_or("");
        if (bytes.empty()) return {};
        try {
            return ReadProfile(bytes, ProfileLayout::Current);
        } catch (const FormatException& error) {
            LogWarning("Exception {}", error.what());
            return ReadProfile(bytes, ProfileLayout::Older);
        }
    } catch (const std::exception& error) {
        SetAside(path, error.what());
        return {};
    }
}

}  // namespace

int CustomDataManager::GetInt(std::string_view key, int defaultValue) const {
    return GetWhole(dataContainer, key, defaultValue);
}
std::int64_t CustomDataManager::GetLong(std::string_view key, std::int64_t defaultValue) const {
    return GetWhole(dataContainer, key, defaultValue);
}

float CustomDataManager::GetFloat(std::string_view key, float defaultValue) const {
    const DataItem* item = dataContainer.Find(key);
    if (!item) return defaultValue;
    if (!item->DataValue) return 0;
    std::string text(Bare(*item->DataValue));
    std::erase(text, ',');
    return static_cast<float>(ReadNumber(text));
}

std::string CustomDataManager::GetString(std::string_view key, std::string_view defaultValue) const {
    const DataItem* item = dataContainer.Find(key);
    return item ? item->DataValue.value_or("") : std::string(defaultValue);
}

void CustomDataManager::SetLong(std::string_view key, std::int64_t value) { Store(key, std::to_string(value), false); }
void CustomDataManager::SetFloat(std::string_view key, float value) { Store(key, ToText(value), false); }
void CustomDataManager::SetString(std::string_view key, std::string_view value) {
    Store(key, std::string(value), true);
}

void CustomDataManager::Store(std::string_view key, std::string value, bool emptyCounts) {
    DataItem* item = dataContainer.Find(key);
    if (!item) item = &dataContainer.DataItemList.emplace_back(std::string(key), std::nullopt);
    if (item->DataValue != value || (emptyCounts && value.empty())) {
        item->DataValue = std::move(value);
        ++updateRequestCount;
    }
    if (updateRequestCount >= maxUpdateRequest) SyncPendingData();
}

void CustomDataManager::AddString(std::string_view key, std::string_view value) {
    if (DataItem* item = dataContainer.Find(key))
        item->DataValue = value;
    else
        dataContainer.DataItemList.emplace_back(std::string(key), std::string(value));
}

void CustomDataManager::DeleteKey(std::string_view key) {
    const DataItem* item = dataContainer.Find(key);
    if (item)
        dataContainer.DataItemList.erase(dataContainer.DataItemList.begin() +
                                         (item - dataContainer.DataItemList.data()));
}

void CustomDataManager::LoadData(const brisklane::DataContainer& data) {
    LogInfo("LoadData {}", data.DataItemList.size());
    dataContainer = data;
}

void CustomDataManager::Save() {
    if (savedTogether > 0) return;
    std::string bytes = WriteProfile(dataContainer);
    if (bytes == savedBytes && std::filesystem::exists(ProfilePath())) return;
    ReplaceFile(ProfilePath(), bytes);
    savedBytes = std::move(bytes);
}

void CustomDataManager::Load() {
    const std::filesystem::path path = ProfilePath();
    LogInfo("Load {}", path.string());
    if (!std::filesystem::exists(path)) {
        LogInfo("{} does not exists", path.string());
        return;
    }
    dataContainer = ReadFileOf(path);
    LogInfo("{}", dataContainer.DataItemList.size());
}

void CustomDataManager::SyncPendingData() {
    if (savedTogether > 0) return;
    try {
        Save();
    } catch (const std::exception&) {
        // A full disk must not break the rule that just gave the player something: the next change tries again.
        LogCaught("saving the profile");
    }
    const ProfileBackend& backend = ProfileBackend::Get();
    if (!backend.IsAuthenticated() || !backend.IsProfileLoaded()) return;
    LogInfo("SyncPendingData {}", updateRequestCount);
    if (updateRequestCount > 0) Upload();
}

void CustomDataManager::SyncAllData() {
    if (!ProfileBackend::Get().IsAuthenticated()) return;
    LogInfo("SyncAllData");
    Upload();
}

void CustomDataManager::Upload() {
    if (dataContainer.DataItemList.empty()) return;
    updateRequestCount = 0;
    AddString("LastDataSyncDeviceId", Device::UniqueId());
    ProfileBackend::Get().UploadProfileData(dataContainer);
}

void CustomDataManager::Delete() {
    std::filesystem::remove(ProfilePath());
    dataContainer = {};
    updateRequestCount = 0;
}

bool CustomDataManager::ServerReset() {
    ProfileBackend& backend = ProfileBackend::Get();
    if (!backend.IsAuthenticated()) return false;
    backend.DeleteUser([](bool) {});
    return true;
}

bool CustomDataManager::DeleteData() {
    if (!ServerReset()) return false;
    Delete();
    Preferences::DeleteAll();
    return true;
}

void CustomDataManager::Initialize() { Load(); }

void CustomDataManager::AppPaused(bool paused) {
    LogInfo("The profile store hears of a pause: {}", ToText(paused));
    if (paused) SyncPendingData();
}

void CustomDataManager::AppQuit() {
    LogInfo("The profile store hears that the game quits");
    SyncPendingData();
}

// --- saving together

SavedTogether::SavedTogether() : store(CustomDataManager::Instance()) {
    if (store) ++store->savedTogether;
}

SavedTogether::~SavedTogether() {
    if (store && --store->savedTogether == 0) Guarded("saving together", [this] { store->SyncPendingData(); });
}

}  // namespace brisklane
