#include "backend/profile/ProfileMerge.h"

#include "engine/core/Exception.h"
#include "engine/scene/ReadText.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/UserData.h"

namespace brisklane {

namespace {

constexpr const char* mergedKey = "LastMergedProfile";
constexpr const char* uploadsKey = "Uploads";
constexpr PlayerProgress newPlayer{1, UserData::DEF_COINS, UserData::DEF_SUPPLIES};

int Number(const DataContainer& profile, const char* key, int fallback) {
    const std::optional<std::string> text = profile.GetValue(key);
    if (!text || text->empty()) return fallback;
    try {
        return static_cast<int>(ReadWholeNumber(*text, INT_MIN, INT_MAX));
    } catch (const FormatException&) {
        LogWarning("Can't read {} in a profile: expected a number, not {}", key, *text);
        return fallback;
    }
}

bool IsUntouched(const DataContainer& profile) {
    const bool hasOpenTask = !profile.GetValue("CurrentTaskNames").value_or("").empty();
    return !hasOpenTask && PlayerProgress::Of(profile) == newPlayer;
}

std::string UploadsKey(const std::string& account) { return uploadsKey + (":" + account); }

// Returns how many of this device's uploads to the account are part of the profile, or -1 if the profile never belonged
// to the account.
int KnownUploads(const DataContainer& local, const std::string& userId) {
    if (local.GetValue("QuvoUserID") == userId) return Number(local, uploadsKey, 0);
    return Number(local, UploadsKey(userId).c_str(), -1);
}

// Identifies a profile on the server. Other builds may compute another value. The player is then asked once more.
std::string Fingerprint(const DataContainer& profile, const std::string& userId) {
    std::string text = userId + '\n';
    for (const DataItem& item : profile.DataItemList)
        text += item.DataKey.value_or("") + '=' + item.DataValue.value_or("") + '\n';
    return std::to_string(std::hash<std::string>()(text));
}

}  // namespace

PlayerProgress PlayerProgress::Of(const DataContainer& profile) {
    return {Number(profile, "CurrentMatchThreeLevel", newPlayer.Level), Number(profile, "CoinsCount", newPlayer.Coins),
            Number(profile, "SuppliesCount", newPlayer.Supplies)};
}

ProfileMerge CompareProfiles(const DataContainer& server, const DataContainer& local, const std::string& deviceId,
                             const std::string& userId) {
    const std::string lastDevice = server.GetValue("LastDataSyncDeviceId").value_or("");
    if (lastDevice.empty()) return ProfileMerge::KeepLocal;

    const PlayerProgress there = PlayerProgress::Of(server);
    // Compare all of the progress, because players may buy coins in the first level.
    if (IsUntouched(local)) return there == newPlayer ? ProfileMerge::KeepLocal : ProfileMerge::BeginWithServer;
    // If the server has more uploads than this device knows about, the device has an older state: a backup was
    // restored, or the disk was full.
    const bool isOwn = lastDevice == deviceId && Number(server, uploadsKey, 0) <= KnownUploads(local, userId);
    if (isOwn || local.GetValue(mergedKey) == Fingerprint(server, userId)) return ProfileMerge::KeepLocal;
    return there == PlayerProgress::Of(local) ? ProfileMerge::TakeServer : ProfileMerge::AskPlayer;
}

void RememberMerged(const DataContainer& server, const DataContainer& local, const std::string& userId,
                    CustomDataManager& store) {
    store.AddString(mergedKey, Fingerprint(server, userId));
    store.AddString(uploadsKey, std::to_string(std::max(Number(server, uploadsKey, 0), Number(local, uploadsKey, 0))));
}

void RememberRefused(const std::string& account, CustomDataManager& store) {
    store.AddString(UploadsKey(account), std::to_string(Number(store.DataContainer(), uploadsKey, 0)));
}

}  // namespace brisklane
