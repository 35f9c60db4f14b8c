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
#include "game/texts/TextBrisklane.h"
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

Task<ProgressionType> AskPlayer(const DataContainer& server, const DataContainer& local, ProgressOwner owner) {
    const TaskSource<ProgressionType> choice;
    ChoosePlayerProgressionPopup::Show(PlayerProgress::Of(server), PlayerProgress::Of(local),
                                       [choice](ProgressionType chosen) { choice.SetResult(chosen); });
    ChoosePlayerProgressionPopup& popup = *ChoosePlayerProgressionPopup::Instance();
    popup.isLocalForeign = CanOwnerReturn(owner);
    popup.isLocalUploaded = IsUploaded(local, Device::UniqueId());
    popup.notNowButton->SetActive(IsSwitchUndecided(owner));
    if (IsNewGame(server))
        popup.OfferNewGame();
    else if (popup.isLocalForeign && popup.isLocalUploaded)
        popup.message->SetStringId("strChooseAccountProgressMsg");
    return choice.GetTask();
}

}  // namespace

void CloudProfileDataManager::Initialize() {
    Register();
    Session().serverURL = BackendSettings::Address();
    Session().Retry.Add(this, &CloudProfileDataManager::RetryUpload);
}

// --- ProfileBackend

bool CloudProfileDataManager::IsAuthenticated() const { return Session().Authenticated(); }
bool CloudProfileDataManager::IsProfileLoaded() const { return Session().isProfileLoaded; }
bool CloudProfileDataManager::OwnsProgress() const { return Session().OwnsProgress(); }
void CloudProfileDataManager::DeleteUser(std::function<void(bool)> callback) {
    AccountLinks().DeleteUser(std::move(callback));
}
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
    const WeakRef self(this);
    const auto isReady = [&self] { return self && self->IsAuthenticated() && self->IsProfileLoaded(); };
    // The first attempt fails if another device has uploaded its profile, or if an earlier reply was wrong.
    for (int attempt = 0; attempt < 2; ++attempt) {
        if (!isReady()) AWAIT(Resume());
        if (!isReady()) co_return false;
        CustomDataManager::Instance()->SyncAllData();
        if (uploading) AWAIT(*uploading);
        if (!self) co_return false;
        // The reply to the upload may be lost, or come from a broken gateway, so check what the server has stored.
        const Copy stored = AWAIT(Download());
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
    // The player is signing in to another account. Don't return to this one.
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
        const Copy server = AWAIT(Download());
        if (!self || wanted.stop_requested()) co_return;
        if (!server.isKnown || (isShown && !server.profile)) break;  // a profile can't disappear in the meantime
        serverCopy = server.tag;
        const ProgressOwner owner = FindProgressOwner();
        // Don't believe at once that an existing account has no profile, because what follows can't be undone.
        const bool isMissing = !server.profile && !IsNewGuest() && IsSwitchUndecided(owner);
        if (!RecordRefusal("profile of " + Session().userID, isMissing) && isMissing) break;
        const CustomDataManager& store = *CustomDataManager::Instance();
        ProfileMerge merge = ProfileMerge::KeepLocal;
        if (server.profile) LogOrigin(*server.profile);
        if (server.profile)
            merge =
                CompareProfiles(*server.profile, store.DataContainer(), Device::UniqueId(), Session().userID, owner);
        // Another profile restarts the game. In a level, wait until the player is at the home screen again.
        if (merge != ProfileMerge::KeepLocal && Scenes::IsLoaded("game")) break;
        if (merge != ProfileMerge::AskPlayer) co_return ApplyMerge(merge, server.profile);

        const ProgressionType chosen = AWAIT(AskPlayer(*server.profile, store.DataContainer(), owner));
        if (!self || wanted.stop_requested()) co_return;
        if (chosen == ProgressionType::Undecided) {
            LocalProgressDiscarded();
            AccountLinks().DeclineSwitch();
            RestartGame();
            co_return AWAIT(DownloadProfileData());
        }
        // The player may have taken hours to choose, while another device played on. Apply the choice to the profiles
        // that the player saw, and compare again to find out whether it is still valid.
        Choose(chosen, *server.profile);
    }
    Session().RetryLater();
}

void CloudProfileDataManager::Choose(ProgressionType chosen, const DataContainer& server) {
    if (chosen == ProgressionType::Server) {
        LocalProgressDiscarded();
        return UseServerProfile(server);
    }
    const SaveTransaction choice;
    CustomDataManager& store = *CustomDataManager::Instance();
    RememberMerged(server, store.DataContainer(), Session().userID, store);
}

Task<CloudProfileDataManager::Copy> CloudProfileDataManager::Download() {
    int status = 0;
    Copy copy;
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
                                       .Proof = IsNewGuest() ? "" : "profile",
                                       .OnReply = onReply,
                                       .ReportsLastReply = true,
                                       .ForAnyProgress = true},
                                      read));
    LogInfo("DownloadProfileData {}", copy.profile ? copy.profile->ToString() : "");
    constexpr int noContent = 204;
    copy.isKnown = succeeded || status == noContent || ReplyOf(status) == Reply::Refused;
    co_return copy;
}

void CloudProfileDataManager::ApplyMerge(ProfileMerge merge, const std::optional<DataContainer>& server) {
    if (merge == ProfileMerge::KeepLocal)
        KeepLocalProfile(server);
    else
        UseServerProfile(*server);

    // Upload the profile at once, so that the server's copy is this device's even if the game is killed.
    Session().isProfileLoaded = true;
    CustomDataManager::Instance()->SyncAllData();
    Outbox::Instance().SendAll();
    PreviousAccount::Instance().Settle();
    if (merge == ProfileMerge::KeepLocal) ProfileKept();
}

void CloudProfileDataManager::KeepLocalProfile(const std::optional<DataContainer>& server) {
    CustomDataManager& store = *CustomDataManager::Instance();
    {
        const SaveTransaction kept;
        ChangeProgressOwner(nullptr);
        if (server) {
            DeliveredOrders::TransferFrom(*server);
            RememberMerged(*server, store.DataContainer(), Session().userID, store);
            // Other players may know the account by its name on another device.
            const std::string name = Player().PlayerName;
            if (server->GetValue("PlayerName") != name) UpdatePlayerName(name, Utility::GetCountryCode());
            store.SetString("AppVersion", Device::Facts().AppVersion);
        }
    }
    LocalDataManager::Instance().Init();
}

void CloudProfileDataManager::UseServerProfile(const DataContainer& server) {
    CustomDataManager& store = *CustomDataManager::Instance();
    {
        const SaveTransaction taken;
        const DataContainer discarded = store.DataContainer();
        ChangeProgressOwner(&server);
        RememberMerged(server, discarded, Session().userID, store);
        store.SetString("AppVersion", Device::Facts().AppVersion);
    }
    LocalDataManager::Instance().Init();
    ProfileReplaced();
    RestartGame();
}

void CloudProfileDataManager::RestartGame() {
    // A restart would cancel what the player is doing with the account.
    if (SocialAuthInProgress) return CallLater(0, [this] { RestartGame(); });
    if (Player().QuvoUserID.Get().empty()) return;  // deleted in the meantime: a popup says so, and restarts the game
    const std::string scene = Scenes::Active()->name;
    if (scene != "splash" && scene != "splashbase") Scenes::ReplaceAll("splash");
}

}  // namespace brisklane
