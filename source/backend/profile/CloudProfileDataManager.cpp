#include "backend/profile/CloudProfileDataManager.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/clients/QuvoTeamManager.h"
#include "backend/profile/ChoosePlayerProgressionPopup.h"
#include "backend/profile/ProfileMerge.h"
#include "backend/session/BackendCall.h"
#include "backend/session/QuvoBackendService.h"
#include "backend/wire/ProfileBody.h"
#include "engine/device/Device.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(CloudProfileDataManager);

namespace {

constexpr const char* profilePath = "/v1.0/profile";

QuvoBackendService& Session() { return QuvoBackendService::Instance(); }

// Whether the answer tells that the account has no profile; other refusals tell nothing about it.
bool SaysThereIsNone(int status) {
    constexpr int noContent = 204, unauthorized = 401, requestTimeout = 408, tooManyRequests = 429;
    if (status == unauthorized || status == requestTimeout || status == tooManyRequests) return false;
    return status == noContent || (status >= 400 && status <= 499);
}

// Who wrote the server's profile, beside who reads it.
void LogOrigin(const DataContainer& server) {
    const auto text = [&server](const char* key) { return server.GetValue(key).value_or(""); };
    LogInfo("CheckServerData Last Device Id: {} This Device Id: {}", text("LastDataSyncDeviceId"), Device::UniqueId());
    LogInfo("CheckServerData Last UserId: {} This UserId: {}", text("QuvoUserID"), Session().userID);
}

Task<ProgressionType> AskPlayer(const DataContainer& server, const DataContainer& local) {
    const TaskSource<ProgressionType> choice;
    ChoosePlayerProgressionPopup::Show(PlayerProgress::Of(server), PlayerProgress::Of(local),
                                       [choice](ProgressionType chosen) { choice.SetResult(chosen); });
    return choice.GetTask();
}

}  // namespace

void CloudProfileDataManager::Initialize() { Register(); }

// --- what the player's state asks

bool CloudProfileDataManager::IsAuthenticated() const { return Session().Authenticated(); }
bool CloudProfileDataManager::IsProfileLoaded() const { return Session().isProfileLoaded; }
void CloudProfileDataManager::DeleteUser(std::function<void(bool)> callback) {
    QuvoAuthenticationManager::Instance().DeleteUser(std::move(callback));
}
void CloudProfileDataManager::UpdatePlayerName(const std::string& name, const std::string& countryCode) {
    QuvoAuthenticationManager::Instance().UpdatePlayerName(name, countryCode);
}

// --- up

void CloudProfileDataManager::UploadProfileData(const DataContainer& profile) {
    if (!IsProfileLoaded()) {
        LogInfo("UploadProfileData waits until the server's profile has been looked at");
        return;
    }
    nextUpload = Upload{Session().account, WriteProfileBody(profile)};
    if (!uploading || uploading->IsDone()) uploading = SendUploads();
}

// One after the other, so that an older one never arrives last.
Task<> CloudProfileDataManager::SendUploads() {
    const Ref self(this);
    while (self && nextUpload) {
        const Upload upload = *std::exchange(nextUpload, std::nullopt);
        if (upload.account != Session().account) continue;
        const Task<bool> sent = Send({.Name = "UploadProfileData",
                                      .Method = "POST",
                                      .Path = profilePath,
                                      .Body = upload.body,
                                      .Answered = [](const HttpResponse& answer) {
                                          LogInfo("UploadProfileData {} {}", answer.Status, answer.ReasonPhrase);
                                      }});
        co_await sent;
    }
}

void CloudProfileDataManager::FinishUploads() {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(2);
    while (uploading && !uploading->IsDone() && std::chrono::steady_clock::now() < end) {
        MainQueue::WaitForOutsideWork(std::chrono::milliseconds(50));
        MainQueue::Run();
    }
}

// --- down

void CloudProfileDataManager::AppPaused(bool paused) {
    if (paused || !Session().authService || SocialAuthInProgress) return;
    Resume();
}

Task<> CloudProfileDataManager::Resume() {
    const Task<AuthIdentityToken> renewed = Session().RefreshIdentityToken();
    co_await renewed;
    const Task<> synchronised = DownloadProfileData();
    co_await synchronised;
}

Task<> CloudProfileDataManager::DownloadProfileData() {
    if (!synchronising || synchronising->IsDone() || synchronisedAccount != Session().account) {
        synchronisedAccount = Session().account;
        synchronising = Synchronise();
    }
    return *synchronising;
}

Task<> CloudProfileDataManager::Synchronise() {
    try {
        const Task<> merged = Download();
        co_await merged;
    } catch (...) {
        LogCaught("DownloadProfileData");
    }
}

Task<> CloudProfileDataManager::Download() {
    const int account = Session().account;
    // The device may have slept since these were asked for, and another one may have played on.
    Session().isProfileLoaded = false;
    nextUpload.reset();
    if (uploading) {
        const Task<> last = *uploading;
        co_await last;
    }

    int status = 0;
    std::optional<DataContainer> server;
    const std::function<void(const std::string&)> read = [&server](const std::string& body) {
        server = ReadProfileBody(body);
    };
    const auto answered = [&status](const HttpResponse& answer) {
        status = answer.Status;
        if (!answer.IsSuccess()) LogInfo("DownloadProfileData {} {}", answer.Status, answer.ReasonPhrase);
    };
    const Task<bool> download =
        Send({.Name = "DownloadProfileData", .Method = "GET", .Path = profilePath, .Answered = answered}, read);
    const Ref self(this);
    const bool understood = co_await download;
    if (!self) co_return;
    LogInfo("DownloadProfileData {}", server ? server->ToString() : "");
    if (account != Session().account || (!understood && !SaysThereIsNone(status))) co_return;

    const Task<> merged = Merge(std::move(server));
    co_await merged;
}

Task<> CloudProfileDataManager::Merge(std::optional<DataContainer> server) {
    const CustomDataManager& store = *CustomDataManager::Instance();
    ProfileMerge merge = ProfileMerge::KeepLocal;
    if (server) LogOrigin(*server);
    if (server) merge = CompareProfiles(*server, store.DataContainer(), Device::UniqueId(), Session().userID);

    if (merge == ProfileMerge::AskPlayer) {
        const int account = Session().account;
        const Task<ProgressionType> choice = AskPlayer(*server, store.DataContainer());
        const Ref self(this);
        const ProgressionType chosen = co_await choice;
        if (!self || account != Session().account) co_return;
        if (chosen == ProgressionType::Local) {
            merge = ProfileMerge::KeepLocal;
            QuvoTeamManager::Instance().ReplaceUser();
        } else {
            merge = ProfileMerge::TakeServer;
            LocalProgressGivenUp();
        }
    }
    Settle(merge, server ? &*server : nullptr);

    const std::string scene = Scenes::Active()->name;
    // What is on screen, even a new player's home, was made from the profile that is gone.
    if (merge != ProfileMerge::KeepLocal && scene != "splash" && scene != "splashbase") Scenes::LoadAlone("splash");
}

void CloudProfileDataManager::Settle(ProfileMerge merge, const DataContainer* server) {
    CustomDataManager& store = *CustomDataManager::Instance();
    const bool replaced = merge != ProfileMerge::KeepLocal;
    if (replaced) store.LoadData(*server);
    if (server) RememberMerged(*server, store);
    store.SetString("QuvoUserID", Session().userID);
    if (server) store.SetString("AppVersion", Device::Facts().AppVersion);
    CustomAnalyticsEvent::SetUserId(Session().userID);
    LocalDataManager::Instance().Init();
    if (replaced) ProfileReplaced();

    // From now on the server's copy is this device's, also if the game is killed before the next change.
    Session().isProfileLoaded = true;
    store.SyncAllData();
    store.SyncPendingData();
}

}  // namespace brisklane
