#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/scene/SceneSingleton.h"
#include "game/profile/DataContainer.h"

namespace brisklane {

using namespace engine;

// The player's profile: texts by key, stored in data.bin and on the game server. The component is in the first scene
// and is never destroyed. It saves the profile after eight changes, and when the game is paused or closed. It then also
// uploads it if the player is signed in.
class CustomDataManager : public SceneSingleton<CustomDataManager> {
public:
    const brisklane::DataContainer& DataContainer() const { return dataContainer; }

    bool HasKey(std::string_view key) const { return dataContainer.ContainsKey(key); }
    // Throws FormatException if the stored text isn't a number of this type.
    int GetInt(std::string_view key, int defaultValue) const;
    std::int64_t GetLong(std::string_view key, std::int64_t defaultValue) const;
    float GetFloat(std::string_view key, float defaultValue) const;
    std::string GetString(std::string_view key, std::string_view defaultValue) const;

    // Each of these calls counts as a change if the value differs. The eighth change since the last upload saves and
    // uploads the profile. As long as it can't be uploaded, every further call saves it. If the file can't be written,
    // an error is logged, and a later call tries again.
    void SetInt(std::string_view key, int value) { SetLong(key, value); }
    void SetLong(std::string_view key, std::int64_t value);
    void SetFloat(std::string_view key, float value);
    void SetString(std::string_view key, std::string_view value);

    // These functions don't count as changes and don't save.
    void AddString(std::string_view key, std::string_view value);
    void DeleteKey(std::string_view key);
    void LoadData(const brisklane::DataContainer& data);

    void Save();  // throws std::system_error if the file can't be written
    // Waits until the saved data is on the disk, so that it survives a power cut. Returns false if that fails.
    bool FlushToDisk() const;
    void Load();
    // Saves the profile. Then uploads it if it has changed, the player is signed in, and the server's profile has been
    // checked.
    void SyncPendingData();  // logs errors of `Save`, but doesn't throw them
    // Like `SyncPendingData`, but also uploads if nothing has changed. Does nothing if the player is signed out.
    void SyncAllData();

    // Deletes the file and all values, but not the copy on the server.
    void Delete();
    void DeleteLocalData() { Delete(); }
    // Deletes the account on the server. If the player is signed out, returns false and does nothing.
    bool ServerReset();
    // Deletes the account on the server, the profile and the preferences. If the player is signed out, returns false
    // and does nothing.
    bool DeleteData();

    void AppPaused(bool paused) override;
    void AppQuit() override;

private:
    friend class SaveTransaction;
    void Initialize() override;
    void Store(std::string_view key, std::string value, bool emptyCounts);
    void Sync(bool uploads);

    brisklane::DataContainer dataContainer;
    int updateRequestCount = 0;
    int openTransactions = 0;  // the number of active SaveTransactions
    std::string savedBytes;
};
BOOST_DESCRIBE_STRUCT(CustomDataManager, (Component), ())

// Groups changes that belong together, such as a reward and its price. While an instance exists, the profile isn't
// saved. At the end, it's saved once. So if the game is killed, the player keeps either all of the changes or none.
// Don't keep an instance across a `co_await`.
//
//     const SaveTransaction reward;
//     player.AddCoins(-price);
//     player.AddBooster(BoostType::Hand, 3);
class SaveTransaction {
public:
    SaveTransaction();
    ~SaveTransaction();
    SaveTransaction(const SaveTransaction&) = delete;
    SaveTransaction& operator=(const SaveTransaction&) = delete;

private:
    const WeakRef<CustomDataManager> store;
};

}  // namespace brisklane
