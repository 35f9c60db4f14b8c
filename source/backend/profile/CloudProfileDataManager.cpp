#include "backend/profile/CloudProfileDataManager.h"

#include <boost/algorithm/string/join.hpp>
#include <set>

#include "backend/accounts/PreviousAccount.h"
#include "backend/accounts/ProgressOwner.h"
#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/identity/DefaultAuthService.h"
#include "backend/profile/ChoosePlayerProgressionPopup.h"
#include "backend/profile/ProfileMerge.h"
#include "backend/session/BackendCall.h"
#include "backend/session/Outbox.h"
#include "backend/session/QuvoBackendService.h"
#include "backend/wire/ProfileBody.h"
#include "engine/device/Device.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "foundation/network/BackendSettings.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/DeliveredOrders.h"
#include "game/profile/LocalDataManager.h"
#include "game/profile/OpenOrders.h"
#include "game/utilities/Utility.h"

namespace brisklane {

DESCRIBE_COMPONENT(CloudProfileDataManager);

namespace {

constexpr const char* profilePath = "/v1.0/profile";

// The server has no profile of a new guest yet, so a wrong reply can't cost them anything.
bool IsNewGuest() { return Session().newGuest == Session().userID; }

// Returns the value of the header If-Match, which mustn't contain empty tags.
std::string JoinTags(std::set<std::string> tags) {
    tags.erase("");
    return boost::join(tags, ", ");
}

void LogOrigin(const DataContainer& server) {
    const auto text = [&server](const char* key) { return server.GetValue(key).value_or(""); };
    LogInfo("CheckServerData Last Device Id: {} This Device Id: {}", text("LastDataSyncDeviceId"), Device::UniqueId());
    LogInfo("CheckServerData Last UserId: {} This UserId: {}", text("QuvoUserID"), Session().userID);
}

// The signed-in player.
AuthUser CurrentUser() { return Session().authService ? Session().authService->User() : AuthUser{Session().userID}; }

}  // namespace

void CloudProfileDataManager::Initialize() {
    Register();
    Session().serverURL = BackendSettings::Address();
    Session().Retry.Add(this, &CloudProfileDataManager::RetryUpload);
}

// --- ProfileBackend

bool CloudProfileDataManager::IsAuthenticated() const { return Session().Authenticated(); }
bool CloudProfileDataManager::IsProfileLoaded() const { return Session().isProfileLoaded; }
Task<bool> CloudProfileDataManager::DeleteUser() { return AccountLinks().DeleteUser(); }
void CloudProfileDataManager::UpdatePlayerName(const std::string& name, const std::string& countryCode) {
    AccountLinks().UpdatePlayerName(name, countryCode);
}

// --- uploads

void CloudProfileDataManager::UploadProfileData(const DataContainer& profile) {
    LogInfo("BackendServiceManager UploadProfileData called {}", profile.ToString());
    nextUpload = Upload{Session().account.StopToken(), WriteProfileBody(profile)};
    if (!uploading || uploading->IsDone()) uploading = SendUploads();
}

// Sends one profile at a time, so that an older one can't arrive last.
Task<> CloudProfileDataManager::SendUploads() {
    const WeakRef self(this);
    while (self && nextUpload) {
        const Upload upload = *std::exchange(nextUpload, std::nullopt);
        if (upload.wanted.stop_requested()) continue;
        Session().newGuest.clear();
        const auto onReply = [](const HttpResponse& response) {
            LogInfo("UploadProfileData {} {}", response.Status, response.ReasonPhrase);
        };
        const std::string tag = ProfileTag(upload.body);
        const std::string replaced = JoinTags({serverCopy, std::exchange(lastUpload, tag), tag});
        const Reply reply = AWAIT(SendForReply({.Name = "UploadProfileData",
                                                .Method = "POST",
                                                .Path = profilePath,
                                                .Body = upload.body,
                                                .Headers = {{"If-Match", replaced}},
                                                .OnReply = onReply,
                                                .ReportsLastReply = true,
                                                .StopRetry = uploads.StopToken()}));
        if (!self) co_return;
        hasUploadFailed = reply == Reply::None;
        if (reply == Reply::Accepted) serverCopy = tag;
        if (reply != Reply::Refused) continue;
        // Compare the profiles again before the next upload, because another device may have uploaded its own. An
        // earlier "no profile" may also have come from another machine, such as a gateway.
        Session().isProfileLoaded = false;
        nextUpload.reset();
        Session().RetryLater();
    }
    if (self && hasUploadFailed) Session().RetryLater();
}

void CloudProfileDataManager::StopUploads() {
    Session().isProfileLoaded = false;
    nextUpload.reset();
    uploads.End();
}

void CloudProfileDataManager::RetryUpload() {
    if (hasUploadFailed && IsProfileLoaded() && CustomDataManager::Instance())
        CustomDataManager::Instance()->SyncAllData();
}

Task<bool> CloudProfileDataManager::SaveOnline() {
    while (saving && !saving->IsDone()) AWAIT(*saving);  // the caller may have changed the profile since it began
    saving = UploadAndVerify();
    co_return AWAIT(*saving);
}

Task<bool> CloudProfileDataManager::UploadAndVerify() {
    const WeakRef self(this);
    const auto isReady = [&self] { return self && self->IsAuthenticated() && self->IsProfileLoaded(); };
    // The first attempt fails if another device has uploaded its profile, or if an earlier reply was wrong.
    for (int attempt = 0; attempt < 2; ++attempt) {
        if (!isReady()) AWAIT(IsAuthenticated() ? DownloadProfileData() : Resume());
        if (!isReady()) co_return false;
        CustomDataManager::Instance()->SyncAllData();
        if (uploading) AWAIT(*uploading);
        if (!self || hasUploadFailed) co_return false;
        // The reply to the upload may come from a broken gateway, so check what the server has stored.
        const SavedGame stored = AWAIT(Download());
        if (!self) co_return false;
        if (!stored.isKnown) break;
        if (isReady() && !lastUpload.empty() && stored.tag == lastUpload) co_return true;
        Session().isProfileLoaded = false;  // compare the profiles before the next upload
    }
    Session().RetryLater();
    co_return false;
}

void CloudProfileDataManager::FinishUploads() {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(2);
    while (uploading && !uploading->IsDone() && std::chrono::steady_clock::now() < end) {
        MainQueue::WaitForOutsideWork(std::chrono::milliseconds(50));
        MainQueue::Run();
    }
}

// --- downloads

void CloudProfileDataManager::AppPaused(bool paused) {
    if (paused) return RetryUpload();
    if (Session().authService && !SocialAuthInProgress) Resume();
}

Task<> CloudProfileDataManager::Resume() {
    StopUploads();
    const std::stop_token wanted = Session().account.StopToken();
    AWAIT(Session().RefreshIdentityToken());
    // The player has changed to another account. Don't return to this one.
    if (wanted.stop_requested() && Session().Authenticated()) co_return;
    // The current token may belong to an account that doesn't exist any more.
    if (!Session().Authenticated() || Session().authService->State() == AuthState::None)
        AWAIT(AccountLinks().LoadUserIdentity());
    AWAIT(DownloadProfileData());
}

Task<> CloudProfileDataManager::DownloadProfileData() {
    if (!synchronising || synchronising->IsDone() || synchronised.stop_requested()) {
        synchronised = Session().account.StopToken();
        synchronising = Synchronise();
    }
    return *synchronising;
}

Task<> CloudProfileDataManager::Synchronise() {
    try {
        AWAIT(Compare());
    } catch (...) {
        LogCurrentException("DownloadProfileData");
    }
}

Task<> CloudProfileDataManager::Compare() {
    const std::stop_token wanted = Session().account.StopToken();
    const WeakRef self(this);
    StopUploads();
    if (uploading) AWAIT(*uploading);

    for (bool isShown = false; self && Session().Authenticated(); isShown = true) {
        const SavedGame server = AWAIT(Download());
        if (!self || wanted.stop_requested()) co_return;
        if (!server.isKnown || (isShown && !server.profile)) break;  // a profile can't disappear in the meantime
        serverCopy = server.tag;
        CustomDataManager& store = *CustomDataManager::Instance();
        ProfileMerge merge = ProfileMerge::KeepLocal;
        if (server.profile) LogOrigin(*server.profile);
        if (server.profile)
            merge = CompareProfiles(*server.profile, store.DataContainer(), Device::UniqueId(), Session().userID,
                                    ProgressOwner::Player);
        // Another profile restarts the game. In a level, wait until the player is at the home screen again.
        if (merge != ProfileMerge::KeepLocal && Scenes::IsLoaded("game")) break;
        if (merge != ProfileMerge::AskPlayer) co_return ApplyMerge(merge, server.profile);

        const ProgressionType chosen = AWAIT(
            ChoosePlayerProgressionPopup::Ask(*server.profile, store.DataContainer(), ProgressOwner::Player, false));
        if (!self || wanted.stop_requested()) co_return;
        // The player may have taken hours to choose, while another device played on. Apply the choice to the profiles
        // that the player saw, even offline. Then compare again to find out whether it is still valid.
        if (chosen == ProgressionType::Server) {
            ChangeProgress(ProfileMerge::TakeServer, server.profile, ProgressOwner::Player, CurrentUser());
            RestartGame();
        } else {
            const SaveTransaction choice;
            RememberMerged(*server.profile, store.DataContainer(), Session().userID, store);
        }
    }
    Session().RetryLater();
}

Task<CloudProfileDataManager::SavedGame> CloudProfileDataManager::Download(std::string token) {
    int status = 0;
    SavedGame copy;
    const std::function<void(const std::string&)> read = [&copy](const std::string& body) {
        copy.profile = ReadProfileBody(body);
        copy.tag = ProfileTag(body);
    };
    const auto onReply = [&status](const HttpResponse& response) {
        status = response.Status;
        if (!response.IsSuccess()) LogInfo("DownloadProfileData {} {}", response.Status, response.ReasonPhrase);
    };
    const bool succeeded = AWAIT(Send({.Name = "DownloadProfileData",
                                       .Method = "GET",
                                       .Path = profilePath,
                                       .Token = token,
                                       .Proof = IsNewGuest() && token.empty() ? "" : "profile",
                                       .OnReply = onReply,
                                       .ReportsLastReply = true,
                                       .RefreshesToken = token.empty()},
                                      read));
    LogInfo("DownloadProfileData {}", copy.profile ? copy.profile->ToString() : "");
    constexpr int noContent = 204;
    copy.isKnown = succeeded || status == noContent || ReplyOf(status) == Reply::Refused;
    co_return copy;
}

void CloudProfileDataManager::ApplyMerge(ProfileMerge merge, const std::optional<DataContainer>& server) {
    ChangeProgress(merge, server, ProgressOwner::Player, CurrentUser());
    if (merge != ProfileMerge::KeepLocal) RestartGame();

    // Upload the profile at once, so that the server's copy is this device's even if the game is killed.
    Session().isProfileLoaded = true;
    CustomDataManager::Instance()->SyncAllData();
    Outbox::Instance().SendAll();
    PreviousAccount::Instance().Settle();
    if (merge == ProfileMerge::KeepLocal) ProfileKept();
}

void CloudProfileDataManager::ChangeProgress(ProfileMerge merge, const std::optional<DataContainer>& server,
                                             ProgressOwner owner, const AuthUser& account) {
    const bool isReplaced = merge != ProfileMerge::KeepLocal;
    if (isReplaced) LocalProgressDiscarded();
    {
        const SaveTransaction once;
        CustomDataManager& store = *CustomDataManager::Instance();
        const DataContainer local = store.DataContainer();
        ChangeProgressOwner(owner, account, isReplaced ? &*server : nullptr);
        if (server) {
            RememberMerged(*server, local, account.ID, store);
            store.SetString("AppVersion", Device::Facts().AppVersion);
        }
        if (server && !isReplaced) {
            DeliveredOrders::TransferFrom(*server);
            // Other players may know the account by its name on another device.
            const std::string name = Player().PlayerName;
            if (server->GetValue("PlayerName") != name) UpdatePlayerName(name, Utility::GetCountryCode());
        }
    }
    // Only now, because the game may be killed: open orders without a buyer belong to the saved progress.
    OpenOrders::ChangeBuyer(account.ID, "");
    LocalDataManager::Instance().Init();
    if (isReplaced) ProfileReplaced();
}

void CloudProfileDataManager::RestartGame() {
    // A restart would cancel what the player is doing with the account.
    if (SocialAuthInProgress) return CallLater(0, [this] { RestartGame(); });
    if (Player().QuvoUserID.Get().empty()) return;  // deleted in the meantime: a popup says so, and restarts the game
    const std::string scene = Scenes::Active()->name;
    if (scene != "splash" && scene != "splashbase") Scenes::ReplaceAll("splash");
}

}  // namespace brisklane
