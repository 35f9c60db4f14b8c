#pragma once

#include <functional>
#include <optional>
#include <stop_token>
#include <string>

#include "engine/core/CancelScope.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/scene/SceneSingleton.h"
#include "game/interfaces/ProfileBackend.h"
#include "game/profile/DataContainer.h"

namespace brisklane {

using namespace engine;

enum class ProfileMerge;
enum class ProgressOwner;
struct AuthUser;

// Synchronises the player's profile with the server. Compares the two copies at start-up and whenever the player
// returns to the game. Uploads the profile after each change, and retries until the server has it. Before the copies
// are compared, nothing is uploaded, so that no error can destroy progress from another device.
class CloudProfileDataManager : public SceneSingleton<CloudProfileDataManager>, public ProfileBackend {
public:
    // Raised when the player gives up this device's progress or leaves the account. Delete everything that belongs to
    // the progress but is stored outside the profile.
    Event<> LocalProgressDiscarded;
    // Raised when the profile was replaced. Rebuild everything that was made from the old one.
    Event<> ProfileReplaced;
    // Raised after the player has kept this device's profile. Deliver purchases made in the discarded one.
    Event<> ProfileKept;

    // True while the player signs in or deletes the profile. Meanwhile, don't restart the game and don't deliver
    // purchases. Coming back from a provider's sign-in screen doesn't count as a return to the game.
    bool SocialAuthInProgress = false;

    // The server's copy of a profile. `isKnown` is false if the server didn't reply.
    struct SavedGame {
        bool isKnown = false;
        std::optional<DataContainer> profile;
        std::string tag = {};
    };
    // `token` is for the profile of another account.
    Task<SavedGame> Download(std::string token = {});
    // Replaces the profile by the one in `server`, or keeps it for `account`. `owner` is the present owner.
    void ChangeProgress(ProfileMerge merge, const std::optional<DataContainer>& server, ProgressOwner owner,
                        const AuthUser& account);

    // Finishes when it is decided which profile to keep, for which the player may have to choose. If the server doesn't
    // reply, nothing changes, and the game tries again later. Never throws.
    Task<> DownloadProfileData();

    bool IsAuthenticated() const override;
    bool IsProfileLoaded() const override;
    // If several profiles are waiting, only the last one is uploaded.
    void UploadProfileData(const DataContainer& profile) override;
    // If necessary, signs the player in and compares the profiles first. Gives up after the first missing reply.
    Task<bool> SaveOnline() override;
    // Blocks for up to two seconds until the current upload has finished. Call it before the process ends.
    void FinishUploads();
    Task<bool> DeleteUser() override;
    void UpdatePlayerName(const std::string& name, const std::string& countryCode) override;

    // Finds the account again if there is none, and compares the profiles again. Runs whenever the player returns to
    // the game. Call it to retry after the server didn't reply.
    Task<> Resume();
    void AppPaused(bool paused) override;
    void AppQuit() override { RetryUpload(); }

private:
    struct Upload {
        std::stop_token wanted;
        std::string body;
    };

    void Initialize() override;
    Task<bool> UploadAndVerify();
    Task<> Synchronise();
    Task<> Compare();
    void ApplyMerge(ProfileMerge merge, const std::optional<DataContainer>& server);
    // Call it after replacing the profile, because everything on screen was made from the old one.
    void RestartGame();
    Task<> SendUploads();
    // Prevents new uploads until the profiles are compared, because another device may have played on. A running upload
    // continues.
    void StopUploads();
    void RetryUpload();

    std::optional<Task<>> synchronising;
    std::stop_token synchronised;  // for the account that `synchronising` is about
    std::optional<Task<>> uploading;
    std::optional<Task<bool>> saving;
    std::optional<Upload> nextUpload;
    // Tags of the server's copy, as far as this device knows, and of the last upload, which may have replaced it even
    // without a reply. The server refuses to replace any other copy, because another device has played on.
    std::string serverCopy, lastUpload;
    CancelScope uploads;           // ends when uploads are stopped
    bool hasUploadFailed = false;  // the last upload got no reply
};
BOOST_DESCRIBE_STRUCT(CloudProfileDataManager, (Component), ())

// Sets `SocialAuthInProgress` while it exists.
class SignInScope {
public:
    SignInScope() { Set(true); }
    ~SignInScope() { Set(false); }
    SignInScope(const SignInScope&) = delete;
    SignInScope& operator=(const SignInScope&) = delete;

private:
    static void Set(bool on) {
        if (CloudProfileDataManager::Instance()) CloudProfileDataManager::Instance()->SocialAuthInProgress = on;
    }
};

}  // namespace brisklane
