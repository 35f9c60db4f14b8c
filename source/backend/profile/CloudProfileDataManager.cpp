#include "backend/profile/CloudProfileDataManager.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "backend/accounts/PreviousAccount.h"
#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/profile/ChoosePlayerProgressionPopup.h"
#include "backend/profile/ProfileMerge.h"
#include "backend/session/BackendCall.h"
#include "backend/session/Debts.h"
#include "backend/session/QuvoBackendService.h"
#include "backend/wire/ProfileBody.h"
#include "engine/device/Device.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "foundation/network/BackendSettings.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/DeliveredOrders.h"
#include "game/profile/LocalDataManager.h"
#include "game/utilities/Utility.h"

namespace brisklane {

DESCRIBE_COMPONENT(CloudProfileDataManager);

namespace {

constexpr const char* profilePath = "/v1.0/profile";

QuvoBackendService& Session() { return QuvoBackendService::Instance(); }

// Whether the answer tells that the account has no profile; other refusals tell nothing about it.
bool SaysThereIsNone(int status) {
    constexpr int noContent = 204;
    return status == noContent || ReplyOf(status) == Reply::Refused;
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

void CloudProfileDataManager::Initialize() {
    Register();
    Session().serverURL = BackendSettings::Address();
    Session().AskAgain.Add(this, &CloudProfileDataManager::TryUploadAgain);
}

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
    LogInfo("BackendServiceManager UploadProfileData called {}", profile.ToString());
    if (!IsProfileLoaded()) {
        LogInfo("UploadProfileData waits until the server's profile has been looked at");
        return;
    }
    nextUpload = Upload{Session().account.Wanted(), WriteProfileBody(profile)};
    if (!uploading || uploading->IsDone()) uploading = SendUploads();
}

// One after the other, so that an older one never arrives last.
Task<> CloudProfileDataManager::SendUploads() {
    const Ref self(this);
    while (self && nextUpload) {
        const Upload upload = *std::exchange(nextUpload, std::nullopt);
        if (upload.wanted.stop_requested()) continue;
        const auto answered = [](const HttpResponse& answer) {
            LogInfo("UploadProfileData {} {}", answer.Status, answer.ReasonPhrase);
        };
        const Task<Reply> sent = Converse({.Name = "UploadProfileData",
                                           .Method = "POST",
                                           .Path = profilePath,
                                           .Body = upload.body,
                                           .Answered = answered,
                                           .HearsLast = true});
        const Reply reply = co_await sent;
        if (!self) co_return;
        isUploadDue = reply == Reply::None;
    }
    if (self && isUploadDue) Session().AskAgainLater();
}

// As the profile is now.
void CloudProfileDataManager::TryUploadAgain() {
    if (isUploadDue && IsProfileLoaded() && CustomDataManager::Instance()) CustomDataManager::Instance()->SyncAllData();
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
    if (paused) return TryUploadAgain();
    if (Session().authService && !SocialAuthInProgress) Resume();
}

Task<> CloudProfileDataManager::Resume() {
    const Task<AuthIdentityToken> renewed = Session().RefreshIdentityToken();
    co_await renewed;
    if (!Session().Authenticated()) {
        const Task<> found = QuvoAuthenticationManager::Instance().LoadUserIdentity();
        co_await found;
    }
    const Task<> synchronised = DownloadProfileData();
    co_await synchronised;
}

Task<> CloudProfileDataManager::DownloadProfileData() {
    if (!synchronising || synchronising->IsDone() || synchronised.stop_requested()) {
        synchronised = Session().account.Wanted();
        synchronising = Synchronise();
    }
    return *synchronising;
}

Task<> CloudProfileDataManager::Synchronise() {
    try {
        const Task<> compared = Compare();
        co_await compared;
    } catch (...) {
        LogCaught("DownloadProfileData");
    }
}

Task<> CloudProfileDataManager::Compare() {
    const std::stop_token wanted = Session().account.Wanted();
    const Ref self(this);
    // The device may have slept since these were asked for, and another one may have played on.
    Session().isProfileLoaded = false;
    nextUpload.reset();
    if (uploading) {
        const Task<> last = *uploading;
        co_await last;
    }

    std::optional<ProgressionType> chosen;
    std::optional<PlayerProgress> shown;
    while (true) {
        if (!self) co_return;
        const Task<Copy> download = Download();
        const Copy server = co_await download;
        if (!self || wanted.stop_requested() || !server.isKnown) co_return;
        const CustomDataManager& store = *CustomDataManager::Instance();
        ProfileMerge merge = ProfileMerge::KeepLocal;
        if (server.profile) LogOrigin(*server.profile);
        if (server.profile)
            merge = CompareProfiles(*server.profile, store.DataContainer(), Device::UniqueId(), Session().userID);
        if (merge != ProfileMerge::AskPlayer) co_return Settle(merge, server.profile);

        const PlayerProgress there = PlayerProgress::Of(*server.profile);
        // The question may have stood there for hours, while another device played on: the choice counts for what it
        // was made of.
        if (chosen && shown == there) {
            const bool keepsLocal = chosen == ProgressionType::Local;
            if (keepsLocal)
                DeliveredOrders::BringFrom(*server.profile);
            else
                LocalProgressGivenUp();
            co_return Settle(keepsLocal ? ProfileMerge::KeepLocal : ProfileMerge::TakeServer, server.profile);
        }
        shown = there;
        const Task<ProgressionType> choice = AskPlayer(*server.profile, store.DataContainer());
        chosen = co_await choice;
        if (!self || wanted.stop_requested()) co_return;
    }
}

Task<CloudProfileDataManager::Copy> CloudProfileDataManager::Download() {
    int status = 0;
    Copy copy;
    const std::function<void(const std::string&)> read = [&copy](const std::string& body) {
        copy.profile = ReadProfileBody(body);
    };
    const auto answered = [&status](const HttpResponse& answer) {
        status = answer.Status;
        if (!answer.IsSuccess()) LogInfo("DownloadProfileData {} {}", answer.Status, answer.ReasonPhrase);
    };
    const Task<bool> download = Send(
        {.Name = "DownloadProfileData", .Method = "GET", .Path = profilePath, .Answered = answered, .HearsLast = true},
        read);
    const bool understood = co_await download;
    LogInfo("DownloadProfileData {}", copy.profile ? copy.profile->ToString() : "");
    copy.isKnown = understood || SaysThereIsNone(status);
    co_return copy;
}

void CloudProfileDataManager::Settle(ProfileMerge merge, const std::optional<DataContainer>& server) {
    CustomDataManager& store = *CustomDataManager::Instance();
    const bool replaced = merge != ProfileMerge::KeepLocal;
    PreviousAccount& previous = PreviousAccount::Instance();
    const bool hasSwitched = previous.IsThere() && store.GetString("QuvoUserID", "") != Session().userID;
    {
        const SavedTogether merged;
        if (replaced) {
            const DataContainer givenUp = store.DataContainer();
            store.LoadData(*server);
            DeliveredOrders::BringFrom(givenUp);
        }
        if (server) RememberMerged(*server, store);
        if (hasSwitched) previous.ComesAlong = !replaced;
        // Others know the account by its former name.
        if (hasSwitched && !replaced) UpdatePlayerName(store.GetString("PlayerName", ""), Utility::GetCountryCode());
        store.SetString("QuvoUserID", Session().userID);
        if (server) store.SetString("AppVersion", Device::Facts().AppVersion);
    }
    CustomAnalyticsEvent::SetUserId(Session().userID);
    LocalDataManager::Instance().Init();
    if (replaced) ProfileReplaced();

    // From now on the server's copy is this device's, also if the game is killed before the next change.
    Session().isProfileLoaded = true;
    store.SyncAllData();
    store.SyncPendingData();
    Debts::Instance().Pay();
    previous.Settle();

    const std::string scene = Scenes::Active()->name;
    // What is on screen, even a new player's home, was made from the profile that is gone.
    if (replaced && scene != "splash" && scene != "splashbase") Scenes::LoadAlone("splash");
}

}  // namespace brisklane
