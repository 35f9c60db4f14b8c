#include "startup/BootstrapHandler.h"

#include "engine/data/Preferences.h"
#include "engine/data/RemoteContent.h"
#include "engine/data/SavedFiles.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "foundation/logging/LogChannels.h"
#include "foundation/startup/Bootstrapper.h"
#include "game/config/ConfigManager.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/reminders/NotificationManager.h"
#include "game/sessions/PlayerSession.h"
#include "game/texts/LanguageManager.h"
#include "startup/SplashBase.h"
#include "store/adverts/AdsManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(BootstrapHandler);

namespace {

void ThrowIfOver(const std::stop_token& stop) {
    if (stop.stop_requested()) throw TaskCanceledException();
}

class Step : public IBootstrapExecutable {
public:
    using Function = Task<> (*)(std::stop_token);
    explicit Step(Function run) : run(run) {}
    Task<> Execute(const IBootstrapContext& context) override {
        ThrowIfOver(context.Token());
        return run(context.Token());
    }

private:
    const Function run;
};

Task<> LoadConfiguration(std::stop_token) {
    ConfigManager::Instance().InitConfigManager();
    LocalDataManager::Instance().Init();
    SplashBase::Instance()->SetProgress(0.6f);
    return FinishedTask();
}

Task<> StartAdverts(std::stop_token) { return AdsManager::Instance()->StartAds(); }

Task<> LoadRemoteContent(std::stop_token) { return RemoteContent::Initialise(); }

Task<> NextTurn(std::stop_token stop) {
    co_await Yield();
    ThrowIfOver(stop);
}

Task<> LoadMainMenu(std::stop_token stop) {
    NotificationManager::Init();
    PlayerSession::Init();
    AdsManager::Instance()->OnConfigsLoaded();
    SplashBase::Instance()->SetProgress(1);
    SplashBase::Instance()->loadingPanel->SetActive(true);
    while (!SplashBase::Instance()->IsBarFull()) co_await NextTurn(stop);

    const auto home = Scenes::LoadInBackground("mainui");
    while (!home->done) co_await NextTurn(stop);
    SplashBase::Instance()->loadingPanel->SetActive(false);
    Scenes::Unload("splash");
}

std::unique_ptr<const BootstrapSequence> BuildTree() {
    const auto step = [](Step::Function run) { return std::make_shared<Step>(run); };
    return BootstrapBuilder::BuildSequential([&step](BootstrapSequenceBuilder& root) {
        BootstrapSequenceBuilder& data = root.AddStage("init").AddSequence("pylon_data_and_bundle");
        data.AddItem("config_update_load", step(LoadConfiguration));
        data.AddItem("ads_init", step(StartAdverts));
        BootstrapSequenceBuilder& menu = root.AddStage("load").AddSequence("addressable_and_menu");
        menu.AddItem("addressable", step(LoadRemoteContent), 1, true);
        menu.AddItem("load_main_menu", step(LoadMainMenu));
    });
}

}  // namespace

// A start without the player's own progress would make a new player of an old one, here and on the servers.
void BootstrapHandler::Start() {
    if (SavedFiles::Instance().AreAllRead())
        Begin();
    else
        AskAboutUnreadProgress();
}

void BootstrapHandler::AskAboutUnreadProgress() {
    const auto text = [](const char* id) { return LanguageManager::Instance().GetTextFromID(id); };
    const auto answer = [self = Ref(this)](bool again) {
        if (!again) {
            if (self) self->Begin();
            return;
        }
        Preferences::Reload();
        CustomDataManager::Instance()->Load();
        Scenes::LoadAlone("presplash");
    };
    ConfirmationPopup::OpenLocked(
        {text("strProgressUnread"), text("strProgressUnreadMsg"), text("strTryAgain"), text("strPlayWithout")}, answer);
}

void BootstrapHandler::Begin() {
    AdsManager::CreateObject();
    constexpr auto allButDebug = static_cast<LogLevel>(7);
    Bootstrapper runner(Log(LogChannels::Console("bootstrap", allButDebug)));
    // The runner logs what fails; the game then stands still behind the splash overlay.
    runner.Execute(*BuildTree(), scene.get_token()).WhenDone([] {});
}

// The last step unloads the scene itself. Whoever loads another one earlier begins anew.
void BootstrapHandler::Destroyed() { scene.request_stop(); }

}  // namespace brisklane
