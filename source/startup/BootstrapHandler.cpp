/*
 * Runs the start-up as a tree of steps while the splash overlay covers the screen. Start holds the
 * tree back until unreadable or unsaved progress has been dealt with, and then Begin builds it and
 * hands it to a Bootstrapper. The root runs the player's steps and the game data before the area
 * content and the menu. A step that relies on the result of another depends on its place in the
 * tree. Progress flows back through SplashProgress to the overlay's bar.
 */
#include "engine/data/Preferences.h"
#include "engine/data/SavedFiles.h"
#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "foundation/logging/LogChannels.h"
#include "foundation/startup/Bootstrapper.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/profile/CustomDataManager.h"
#include "game/texts/LanguageManager.h"
#include "meta_shell/UnsavedNotice.h"
#include "startup/GameDataSteps.h"
#include "startup/LoadMenuBootstrapper.h"
#include "startup/PlayerSteps.h"
#include "startup/SplashBase.h"
#include "store/ads/AdsManager.h"

namespace brisklane {

// Runs all steps of the start-up behind the splash overlay. The last one loads the home screen.
class BootstrapHandler : public Component {
public:
    void Start() override;

private:
    void Begin();
    void OpenUnreadProgressDialog();
};
BOOST_DESCRIBE_STRUCT(BootstrapHandler, (Component), ())

DESCRIBE_COMPONENT(BootstrapHandler);

namespace {

class SplashProgress : public IBootstrapWatcher {
public:
    void OnBootstrapProgress(const BootstrapProgress& progress) override {
        // Looks the overlay up for each report instead of keeping it, so a report that comes while
        // there is none is dropped.
        if (const auto splash = SplashBase::Instance()) splash->SetProgress(progress.TotalProgress);
    }
    void OnBootstrapFailure(const BootstrapFailure&) override {}
};

constexpr bool waitsForPlayer = true;

// Creates the step while the tree is being built, not when its turn comes. The time that
// StartUpStep logs therefore includes the wait for earlier steps.
template <class Step>
void Add(BootstrapListBuilder& list, const char* id, bool waits = false) {
    list.AddItem(id, std::make_shared<Step>(), 1, waits);
}

void AddPlayerSteps(BootstrapSequenceBuilder& player) {
    Add<AuthBootstrapper>(player, "user_authentication");
    Add<ProfileBootstrapper>(player, "user_profile_sync", waitsForPlayer);
    // Must come before terms and consent, because both of those steps skip a child by the age in
    // ConsentManager.
    Add<AgeGateBootstrapper>(player, "age_gate", waitsForPlayer);
    Add<TermsConditionsBootstrapper>(player, "terms_and_conditions", waitsForPlayer);
    Add<GDPRBootstrapper>(player, "gdpr", waitsForPlayer);
    // The steps below need the player's age and consent.
    Add<AdsBootstrapper>(player, "ads_init");
    Add<AttributionBootstrapper>(player, "attribution_init");
    Add<CrossPromoBootstrapper>(player, "cross_promo_init");
    Add<HelpShiftSDKBootstrap>(player, "help_shift_init");
}

void AddGameDataSteps(BootstrapSequenceBuilder& data) {
    Add<FirebaseBootstrapper>(data, "firebase_init");
    // This step and the next two call the same PylonConfigDataManager, so their order here is the
    // order of its calls.
    Add<RemoteConfigBootstrapper>(data, "remote_config_fetch");
    Add<PylonInitBootstrapper>(data, "pylon_init");
    Add<ConfigUpdateLoadBootstrapper>(data, "config_update_load");
    BootstrapStageBuilder& bundles = data.AddStage("bundles");
    Add<LoadLevelsBundleBootstrapper>(bundles, "levels_bundle");
    Add<LoadStagesBundleBootstrapper>(bundles, "stages_bundle");
}

std::unique_ptr<const BootstrapSequence> BuildTree() {
    return BootstrapBuilder::BuildSequential([](BootstrapSequenceBuilder& root) {
        BootstrapStageBuilder& init = root.AddStage("init");
        AddPlayerSteps(init.AddSequence("auth_and_profile"));
        AddGameDataSteps(init.AddSequence("pylon_data_and_bundle"));
        // The load stage must stay behind init, because the menu step tells AdsManager that the
        // configs are loaded and reports the version of the loaded game data.
        BootstrapSequenceBuilder& menu = root.AddStage("load").AddSequence("addressable_and_menu");
        Add<AddressableBootstrapper>(menu, "addressable", waitsForPlayer);
        Add<LoadMenuBootstrapper>(menu, "load_main_menu");
    });
}

}  // namespace

// Asks the player what to do if saved progress can't be read. Starting without it would turn an old player into a new
// one, here and on the game server.
void BootstrapHandler::Start() {
    if (!SavedFiles::Instance().AreAllRead()) return OpenUnreadProgressDialog();
    UnsavedNotice::WarnIfUnsaved([self = WeakRef(this)] {
        if (self) self->Begin();
    });
}

void BootstrapHandler::OpenUnreadProgressDialog() {
    const auto text = [](const char* id) { return LanguageManager::Instance().GetTextFromID(id); };
    const auto answer = [self = WeakRef(this)](bool again) {
        if (!again) {
            if (self) self->Begin();
            return;
        }
        // Read the saved data again before the scenes are replaced, because presplash leads back
        // to Start, which checks it.
        Preferences::Reload();
        CustomDataManager::Instance()->Load();
        Scenes::ReplaceAll("presplash");
    };
    ConfirmationPopup::OpenLocked(
        {text("strProgressUnread"), text("strProgressUnreadMsg"), text("strTryAgain"), text("strPlayWithout")}, answer);
}

void BootstrapHandler::Begin() {
    // Must exist before the tree runs, because the ads step and the menu step use its instance.
    AdsManager::CreateObject();
    constexpr auto allButDebug = static_cast<LogLevel>(7);
    Bootstrapper runner(Log(LogChannels::Console("bootstrap", allButDebug)), std::make_shared<SplashProgress>());
    // If a step fails, the runner logs the error itself, and the game stays behind the splash overlay.
    runner.Execute(*BuildTree(), Scenes::StopToken()).Error();
}

}  // namespace brisklane
