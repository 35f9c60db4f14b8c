/*
 * Keeps the profile in memory as a list of text values, saves it to `data.bin` and uploads it to
 * the server. Setters such as `SetLong` go through `Store`, which counts changes and calls
 * `SyncPendingData` when enough have gathered. Pausing, quitting and the end of the outermost
 * `SaveTransaction` call it too. `Sync` then saves and, if allowed, uploads. While a transaction
 * is open, `Save` and `SyncPendingData` do nothing.
 */
#include "game/profile/CustomDataManager.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Preferences.h"
#include "engine/data/SavedFiles.h"
#include "engine/device/Device.h"
#include "engine/scene/Describe.h"
#include "game/interfaces/ProfileBackend.h"
#include "game/profile/PlayerProgress.h"
#include "game/profile/ProfileFile.h"
#include "game/profile/Saved.h"
#include "game/profile/UnreadProfileKeys.h"

namespace brisklane {

DESCRIBE_COMPONENT(CustomDataManager);

namespace {

constexpr int maxUpdateRequest = 8;

std::filesystem::path ProfilePath() { return DataFolder::Root() / "data.bin"; }

// Skips white space and a plus sign before a number.
std::string_view TrimNumber(std::string_view text) {
    const auto begin = text.find_first_not_of(" \t\r\n");
    if (begin != text.npos) text.remove_prefix(begin);
    // "+5" becomes "5", but "+-5" stays as it is, so that it isn't taken for -5.
    return text.size() > 1 && text[0] == '+' && text[1] != '-' ? text.substr(1) : text;
}

// Also removes the key from `UnreadProfileKeys`. A getter that called `data.Find` itself would
// leave its key listed there as unread.
const DataItem* Read(const DataContainer& data, std::string_view key) {
    auto& given = UnreadProfileKeys::Instance().keys;
    if (const auto found = given.find(key); found != given.end()) given.erase(found);
    return data.Find(key);
}

// A missing key gives the default, but a key without a value gives 0. The limits of `T` are passed
// on because the result is cast to `T`.
template <class T>
T GetInteger(const DataContainer& data, std::string_view key, T defaultValue) {
    const DataItem* item = Read(data, key);
    if (!item) return defaultValue;
    using Limits = std::numeric_limits<T>;
    return item->DataValue ? static_cast<T>(ReadWholeNumber(TrimNumber(*item->DataValue), Limits::min(), Limits::max()))
                           : 0;
}

// Only `OtherLayoutException` leads to a second attempt with the older layout. Other exceptions go
// to the caller.
DataContainer ReadEitherLayout(const std::string& bytes) {
    try {
        return ReadProfile(bytes, ProfileLayout::Current);
    } catch (const OtherLayoutException& error) {
        LogWarning("Exception {}", error.what());
        return ReadProfile(bytes, ProfileLayout::Older);
    }
}

}  // namespace

int CustomDataManager::GetInt(std::string_view key, int defaultValue) const {
    return GetInteger(dataContainer, key, defaultValue);
}
std::int64_t CustomDataManager::GetLong(std::string_view key, std::int64_t defaultValue) const {
    return GetInteger(dataContainer, key, defaultValue);
}

float CustomDataManager::GetFloat(std::string_view key, float defaultValue) const {
    const DataItem* item = Read(dataContainer, key);
    if (!item) return defaultValue;
    if (!item->DataValue) return 0;
    std::string text(TrimNumber(*item->DataValue));
    // Commas count as thousands separators: "1,234.5" is read as 1234.5.
    std::erase(text, ',');
    const double number = ReadNumber(text);
    // Converting a double outside the range of float is undefined behaviour, so this has to be
    // checked before the cast.
    if (std::abs(number) > std::numeric_limits<float>::max()) throw FormatException(text + " is too large");
    return static_cast<float>(number);
}

std::string CustomDataManager::GetString(std::string_view key, std::string_view defaultValue) const {
    const DataItem* item = Read(dataContainer, key);
    return item ? item->DataValue.value_or("") : std::string(defaultValue);
}

void CustomDataManager::SetLong(std::string_view key, std::int64_t value) { Store(key, std::to_string(value), false); }
void CustomDataManager::SetFloat(std::string_view key, float value) { Store(key, ToText(value), false); }
void CustomDataManager::SetString(std::string_view key, std::string_view value) {
    Store(key, std::string(value), true);
}

// Storing the same value again doesn't count as a change, except for an empty string if
// `emptyCounts` is set. The eighth change starts a sync. Only an upload or `Delete` resets the
// count, so while uploads aren't possible, each call after that tries to save again.
void CustomDataManager::Store(std::string_view key, std::string value, bool emptyCounts) {
    DataItem* item = dataContainer.Find(key);
    if (!item) item = &dataContainer.DataItemList.emplace_back(DataItem{std::string(key), std::nullopt});
    if (item->DataValue != value || (emptyCounts && value.empty())) {
        item->DataValue = std::move(value);
        ++updateRequestCount;
    }
    if (updateRequestCount >= maxUpdateRequest) SyncPendingData();
}

// Neither counts the change nor starts a sync. `Sync` relies on this for its own entries: if they
// counted, every upload would leave new changes to upload.
void CustomDataManager::AddString(std::string_view key, std::string_view value) {
    if (DataItem* item = dataContainer.Find(key))
        item->DataValue = value;
    else
        dataContainer.DataItemList.push_back({std::string(key), std::string(value)});
}

void CustomDataManager::DeleteKey(std::string_view key) {
    const DataItem* item = dataContainer.Find(key);
    // `Find` returns a pointer into the vector, so subtracting the start gives the index: 1 for
    // the second item.
    if (item)
        dataContainer.DataItemList.erase(dataContainer.DataItemList.begin() +
                                         (item - dataContainer.DataItemList.data()));
}

// Replaces the values in memory only. They reach the disk with the next `Save`.
void CustomDataManager::LoadData(const brisklane::DataContainer& data) {
    LogInfo("LoadData {}", data.DataItemList.size());
    dataContainer = data;
}

void CustomDataManager::Save() {
    if (openTransactions > 0) return;
    std::string bytes = WriteProfile(dataContainer);
    const bool isSaved = bytes == savedBytes && SavedFiles::Instance().IsSaved(ProfilePath());
    // Checks the file as well, because `Delete` removes it but keeps `savedBytes`. Without this,
    // an identical profile wouldn't be written again.
    if (isSaved && std::filesystem::exists(ProfilePath())) return;
    SavedFiles::Instance().Replace(ProfilePath(), bytes);
    // Set only after the file was replaced. If that throws, the next `Save` doesn't mistake the
    // new bytes for saved ones.
    savedBytes = std::move(bytes);
}

void CustomDataManager::Load() {
    const std::filesystem::path path = ProfilePath();
    LogInfo("Load {}", path.string());
    bool found = false;
    SavedFiles::Instance().Read(path, [this, &found](const std::string& bytes) {
        found = true;
        // Cleared before parsing, so no earlier values remain if the file is empty or parsing
        // throws.
        dataContainer = {};
        if (!bytes.empty()) dataContainer = ReadEitherLayout(bytes);
    });
    if (found)
        LogInfo("{} values in the profile", dataContainer.DataItemList.size());
    else if (!SavedFiles::Instance().IsUnread(path))
        LogInfo("{} does not exists", path.string());
}

bool CustomDataManager::FlushToDisk() const { return SavedFiles::Instance().FlushToDisk(ProfilePath()); }

void CustomDataManager::SyncPendingData() {
    if (openTransactions > 0) return;
    const ProfileBackend& backend = ProfileBackend::Get();
    const bool mayUpload = backend.IsAuthenticated() && backend.IsProfileLoaded();
    if (mayUpload) LogInfo("SyncPendingData {}", updateRequestCount);
    // Without an upload this still saves to disk, and the count stays, so the changes are uploaded
    // later.
    Sync(mayUpload && updateRequestCount > 0);
}

// Unlike `SyncPendingData`, uploads even if no changes were counted, and doesn't save at all if
// the player is signed out.
void CustomDataManager::SyncAllData() {
    const ProfileBackend& backend = ProfileBackend::Get();
    if (!backend.IsAuthenticated()) return;
    LogInfo("SyncAllData");
    Sync(backend.IsProfileLoaded());
}

void CustomDataManager::Sync(bool uploads) {
    // If the profile couldn't be read yet, the game runs with a new one. Don't upload that, because it would replace
    // the player's real profile on the server.
    if (dataContainer.DataItemList.empty() || SavedFiles::Instance().IsUnread(ProfilePath())) uploads = false;
    if (uploads) {
        updateRequestCount = 0;
        const std::string& device = Device::UniqueId();
        AddString("LastDataSyncDeviceId", device);
        // Save the new number before uploading. If a device has a lower number than the server, its profile is older.
        constexpr int most = 1'000'000'000;
        const int count = Saved<int>("Uploads", 0, {0, most});
        AddString("Uploads", std::to_string(count + 1));
        AddString(LastUploadKey(device), PlayerProgress::Of(dataContainer).ToString());
    }
    try {
        Save();
    } catch (const std::exception&) {
        // Don't throw if the disk is full, because the caller may just have granted a reward. A later change tries
        // again.
        LogCurrentException("saving the profile");
    }
    if (uploads) ProfileBackend::Get().UploadProfileData(dataContainer);
}

void CustomDataManager::Delete() {
    std::filesystem::remove(ProfilePath());
    // The values in memory must go too, or the next save would bring the deleted profile back.
    dataContainer = {};
    updateRequestCount = 0;
}

// True means that the deletion was requested, not that the server has confirmed it.
bool CustomDataManager::ServerReset() {
    ProfileBackend& backend = ProfileBackend::Get();
    if (!backend.IsAuthenticated()) return false;
    backend.DeleteUser();
    return true;
}

bool CustomDataManager::DeleteData() {
    // The server comes first: if the player is signed out, nothing on the device is deleted
    // either.
    if (!ServerReset()) return false;
    Delete();
    Preferences::DeleteAll();
    return true;
}

void CustomDataManager::Initialize() { Load(); }

void CustomDataManager::AppPaused(bool paused) {
    LogInfo("Profile: AppPaused({})", ToText(paused));
    // The system may end a paused app without calling it again, so this can be the last chance to
    // save.
    if (paused) SyncPendingData();
}

void CustomDataManager::AppQuit() {
    LogInfo("Profile: AppQuit");
    SyncPendingData();
}

// --- transactions

SaveTransaction::SaveTransaction() : store(CustomDataManager::Instance()) {
    if (store) ++store->openTransactions;
}

SaveTransaction::~SaveTransaction() {
    // With nested transactions, only the last one to end syncs. Exceptions are caught because one
    // that leaves a destructor would terminate the game.
    if (store && --store->openTransactions == 0) CatchAndLog("SaveTransaction", [this] { store->SyncPendingData(); });
}

}  // namespace brisklane
