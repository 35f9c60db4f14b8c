#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/scene/SceneSingleton.h"
#include "game/profile/DataContainer.h"

namespace brisklane {

using namespace engine;

// The player's whole profile: texts by key, kept in the file data.bin and on the backend. Stands in the first scene and
// outlives all others. After every eighth change it saves, and uploads when the player is signed in.
class CustomDataManager : public SceneSingleton<CustomDataManager> {
public:
    const brisklane::DataContainer& DataContainer() const { return dataContainer; }

    bool HasKey(std::string_view key) const { return dataContainer.ContainsKey(key); }
    // A stored text that is no such number throws FormatException.
    int GetInt(std::string_view key, int defaultValue) const;
    std::int64_t GetLong(std::string_view key, std::int64_t defaultValue) const;
    float GetFloat(std::string_view key, float defaultValue) const;
    std::string GetString(std::string_view key, std::string_view defaultValue) const;

    // These count as changes, and every eighth saves: a file that can't be written is logged then, and tried again.
    void SetInt(std::string_view key, int value) { SetLong(key, value); }
    void SetLong(std::string_view key, std::int64_t value);
    void SetFloat(std::string_view key, float value);
    void SetString(std::string_view key, std::string_view value);

    // These neither count nor save.
    void AddString(std::string_view key, std::string_view value);
    void DeleteKey(std::string_view key);
    void LoadData(const brisklane::DataContainer& data);

    void Save();  // throws std::system_error when the file can't be written
    // Waits for the disk: what was saved outlives a power cut, too. False when the disk has refused it.
    bool FlushToDisk() const;
    void Load();
    // Saves, then uploads what has changed, if the player is signed in and the server's profile was looked at.
    void SyncPendingData();  // only logs what Save throws
    // Saves, then uploads everything, under the same conditions.
    void SyncAllData();

    // Deletes the file and all items. The server keeps its copy.
    void Delete();
    void DeleteLocalData() { Delete(); }
    // Has the server delete the account. False when the player is signed out: then nothing happens.
    bool ServerReset();
    // Deletes the account on the server, the profile and the preferences. False as above.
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
    int savedTogether = 0;  // how many scopes hold the saves back
    std::string savedBytes;
};
BOOST_DESCRIBE_STRUCT(CustomDataManager, (Component), ())

// Changes that belong together: what a win, a reward or a purchase gives, and what it costs. While one lives the store
// saves nothing; then it saves once, so that a killed game keeps all of them or none. Not across a wait.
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
