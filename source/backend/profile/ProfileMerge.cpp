#include "backend/profile/ProfileMerge.h"

#include "game/profile/CustomDataManager.h"

namespace brisklane {

namespace {

constexpr const char* mergedKey = "LastMergedProfile";
constexpr const char* uploadsKey = "Uploads";

std::string UploadsKey(const std::string& account) { return uploadsKey + (":" + account); }

// Returns how many of this device's uploads to the account are part of the profile, or -1 if the profile never belonged
// to the account.
int KnownUploads(const DataContainer& local, const std::string& userId) {
    if (local.GetValue("QuvoUserID") == userId) return NumberIn(local, uploadsKey, 0);
    return NumberIn(local, UploadsKey(userId), -1);
}

// Identifies a profile on the server. Other builds may compute another value. The player is then asked once more.
std::string Fingerprint(const DataContainer& profile, const std::string& userId) {
    std::string text = userId + '\n';
    for (const DataItem& item : profile.DataItemList)
        text += item.DataKey.value_or("") + '=' + item.DataValue.value_or("") + '\n';
    return std::to_string(std::hash<std::string>()(text));
}

}  // namespace

bool IsNewGame(const DataContainer& profile) {
    // Compare all of the progress, because players may buy coins in the first level.
    const bool hasOpenTask = !profile.GetValue("CurrentTaskNames").value_or("").empty();
    return !hasOpenTask && PlayerProgress::Of(profile) == PlayerProgress();
}

ProfileMerge CompareProfiles(const DataContainer& server, const DataContainer& local, const std::string& deviceId,
                             const std::string& userId, ProgressOwner owner) {
    const std::string lastDevice = server.GetValue("LastDataSyncDeviceId").value_or("");
    const PlayerProgress there = PlayerProgress::Of(server), here = PlayerProgress::Of(local);
    const bool isNewThere = IsNewGame(server);
    if (lastDevice.empty() && !isNewThere) return ProfileMerge::KeepLocal;
    if (IsNewGame(local)) return isNewThere ? ProfileMerge::KeepLocal : ProfileMerge::BeginWithServer;

    const bool isForeign = owner != ProgressOwner::Player && owner != ProgressOwner::Guest;
    // If the server has more uploads than this device knows about, the device has an older state: a backup was
    // restored, or the disk was full.
    const bool isOwn =
        !isForeign && lastDevice == deviceId && NumberIn(server, uploadsKey, 0) <= KnownUploads(local, userId);
    if (isOwn || local.GetValue(mergedKey) == Fingerprint(server, userId)) return ProfileMerge::KeepLocal;

    if (isNewThere) return isForeign ? ProfileMerge::AskPlayer : ProfileMerge::KeepLocal;
    if (there == here || owner == ProgressOwner::Left) return ProfileMerge::TakeServer;
    // Players who return on a new device have to win the first level before they can sign in. Ask guests who have
    // bought something, because the account may belong to somebody else.
    const bool hasBought = NumberIn(local, "TotalIAPCount", 0) > 0;
    if (owner == ProgressOwner::Guest && here.Level <= 2 && there.Level > here.Level && !hasBought)
        return ProfileMerge::TakeServer;
    // Both copies are based on this device's last upload. Don't ask if something was won or spent in only one of them.
    const std::string lastUpload = server.GetValue(LastUploadKey(deviceId)).value_or("");
    if (owner == ProgressOwner::Player && lastUpload == here.ToString() && there.Level >= here.Level)
        return ProfileMerge::TakeServer;
    if (owner == ProgressOwner::Player && lastUpload == there.ToString() && here.Level >= there.Level &&
        lastDevice != deviceId)
        return ProfileMerge::KeepLocal;
    return ProfileMerge::AskPlayer;
}

void RememberMerged(const DataContainer& server, const DataContainer& local, const std::string& userId,
                    CustomDataManager& store) {
    store.AddString(mergedKey, Fingerprint(server, userId));
    store.AddString(uploadsKey,
                    std::to_string(std::max(NumberIn(server, uploadsKey, 0), NumberIn(local, uploadsKey, 0))));
    // The player has decided about what the other devices have uploaded.
    for (const DataItem& item : server.DataItemList)
        if (item.DataKey && item.DataKey->starts_with(LastUploadKey("")))
            store.AddString(*item.DataKey, item.DataValue.value_or(""));
}

void RememberRefused(const std::string& refused, const std::string& account, CustomDataManager& store) {
    const int known = std::max(KnownUploads(store.DataContainer(), account), 0);
    store.AddString(UploadsKey(refused), std::to_string(NumberIn(store.DataContainer(), uploadsKey, 0)));
    store.AddString(uploadsKey, std::to_string(known));
}

}  // namespace brisklane
