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
enum class ProgressionType;

// Lets the player's profile follow the account from device to device: compares it with the server's copy at the start
// and at each return to the game, and uploads it whenever the store asks, again and again until the server has it.
// Until both were compared nothing is uploaded, so that no failure can cost what another device has stored.
class CloudProfileDataManager : public SceneSingleton<CloudProfileDataManager>, public ProfileBackend {
public:
    // The player gives up this device's progress or leaves the account: what rooms keep of it outside the profile must
    // go.
    Event<> LocalProgressGivenUp;
    // The store holds another profile: what was made from the old one is to be made again.
    Event<> ProfileReplaced;

    // A provider's sign-in screen covers the game: the return from it is none to the game.
    bool SocialAuthInProgress = false;

    // Done when it is settled which profile counts, which may need the player. A server that doesn't answer leaves
    // everything as it is; the next return to the game tries again. Never fails.
    Task<> DownloadProfileData();

    bool IsAuthenticated() const override;
    bool IsProfileLoaded() const override;
    // Of several profiles that wait only the last one goes out.
    void UploadProfileData(const DataContainer& profile) override;
    // For the end of the process: holds it up, but not for long, until what goes up has arrived.
    void FinishUploads();
    void DeleteUser(std::function<void(bool deleted)> callback) override;
    void UpdatePlayerName(const std::string& name, const std::string& countryCode) override;

    // Finds the account again, if there is none, and compares the profiles anew: at each return to the game, and for
    // whoever got no answer so far.
    Task<> Resume();
    void AppPaused(bool paused) override;
    void AppQuit() override { TryUploadAgain(); }

private:
    // What the server says of the profile; nothing when it doesn't answer.
    struct Copy {
        bool isKnown = false;
        std::optional<DataContainer> profile;
    };
    struct Upload {
        std::stop_token wanted;
        std::string body;
    };

    void Initialize() override;
    Task<> Synchronise();
    Task<> Compare();
    Task<Copy> Download();
    // What the player has chosen holds at once, and without a line. Nothing goes up before the profiles are settled.
    void Choose(ProgressionType chosen, const DataContainer& server);
    void Settle(ProfileMerge merge, const std::optional<DataContainer>& server);
    void KeepProfile(const std::optional<DataContainer>& server);
    void TakeProfile(const DataContainer& server);
    static bool HasSwitched();
    // The profile is this account's from now on.
    static void Belong(bool hasSwitched, bool comesAlong);
    Task<> SendUploads();
    // Starts no more uploads until the profiles were compared, because another device may have played on. An upload
    // that is under way continues.
    void StopUploads();
    void TryUploadAgain();

    std::optional<Task<>> synchronising;
    std::stop_token synchronised;  // the account
    std::optional<Task<>> uploading;
    std::optional<Upload> nextUpload;
    CancelScope uploads;       // until they are stopped
    bool isUploadDue = false;  // the last one got no answer
};
BOOST_DESCRIBE_STRUCT(CloudProfileDataManager, (Component), ())

}  // namespace brisklane
