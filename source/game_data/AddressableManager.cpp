/*
 * Fetches the content stored under one key, either silently in the background or with a progress
 * bar, a status text and a retry button. The background task asks for the remaining size first and
 * only logs its errors. The visible path runs as a routine that ends in the idle or the failed
 * display, and the stored callback survives a failure so that a retry can still call it. When the
 * app resumes in an area that needs the content, its presence is checked again.
 */
#include "game_data/AddressableManager.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"
#include "engine/core/Clock.h"
#include "engine/data/RemoteContent.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Slider.h"
#include "game/interfaces/LiveEvents.h"
#include "game/texts/TextBrisklane.h"
#include "game/utilities/Utility.h"

namespace brisklane {

DESCRIBE_COMPONENT(AddressableManager);

namespace {

constexpr const char* contentKey = "arcade_parlour";
constexpr float longestDownload = 10;  // seconds; a later attempt continues the download

// Sends the same step through two channels, once as a generic event for Firebase and once as a
// typed event. `step_no` is 1 for both download paths, so only `steps` tells them apart: 1 for the
// background, 2 for the progress bar.
void ReportDownloaded(int steps) {
    constexpr const char* type = "addressable_downloaded";
    CustomAnalyticsEvent::LogEvent("app_step",
                                   {{"type", type}, {"sub_type", contentKey}, {"step_no", 1}, {"steps", steps}},
                                   eAnalyticsEventReportingType::Firebase);
    AppStepParameters step;
    step.Type = type;
    step.SubType = contentKey;
    step.StepNo = 1;
    step.Steps = steps;
    AnalyticsPostEventHelper::PostAppStepEvent(step);
}

// Nothing left to download means that the content is on the device. An error counts as "not on the
// device", so callers get false instead of an exception, and `caller` only labels the warning.
Task<bool> IsOnDevice(std::string key, const char* caller) {
    try {
        co_return AWAIT(RemoteContent::DownloadSize(std::move(key))) <= 0;
    } catch (const std::exception& error) {
        LogWarning("{} {}", caller, error.what());
        co_return false;
    }
}

}  // namespace

Task<bool> AddressableManager::AddressableResourceReadyToLoad(std::string key) {
    return RemoteContent::IsInitialised() ? IsOnDevice(std::move(key), "AddressableResourceReadyToLoad")
                                          : FinishedTask(false);
}

Task<bool> AddressableManager::CheckAddressableDownloaded() {
    LogInfo("CheckAddressableDownloaded {}", contentKey);
    const bool isDownloaded = AWAIT(IsOnDevice(contentKey, "CheckAddressableDownloaded"));
    LogInfo("CheckAddressableDownloaded {}", ToText(isDownloaded));
    co_return isDownloaded;
}

Task<> AddressableManager::DownloadAddressable() {
    if (!Utility::CheckInternet()) co_return;
    try {
        const std::int64_t size = AWAIT(RemoteContent::DownloadSize(contentKey));
        LogInfo("DownloadAddressable {} {}", contentKey, size);
        // Leaves before the report, so content that is already complete isn't counted as another
        // download.
        if (size <= 0) co_return;
        AWAIT(RemoteContent::DownloadKey(contentKey).Done);
        ReportDownloaded(1);
    } catch (const std::exception& error) {
        LogWarning("DownloadAddressable {}", error.what());
    }
}

void AddressableManager::Initialize() { Show(Display::Idle); }
void AddressableManager::Start() { RemoteContent::Initialise(); }

void AddressableManager::DownloadAddressable(std::function<void()> whenDownloaded) {
    // Kept in a member because a retry goes through `DownloadContents`, which has no parameter for
    // it.
    callback = std::move(whenDownloaded);
    DownloadContents();
}

void AddressableManager::DownloadContents() {
    // Ends an earlier attempt first, so that two routines don't drive the same progress bar.
    StopRoutines();
    Show(Display::Downloading);
    StartRoutine(ForceDownloadAddressable());
}

Routine AddressableManager::ForceDownloadAddressable() {
    try {
        if (!Utility::CheckInternet()) throw Exception("No internet connection");
        const RemoteContent::Download download = RemoteContent::DownloadKey(contentKey);
        // Counts down once per frame. With frames of 0.5 s, `left` reaches 0 after 20 frames and
        // the attempt fails. Completion is tested before the time, so a download that finishes in
        // the last frame still succeeds.
        for (float left = longestDownload; !download.Done.IsDone(); left -= Clock::UnscaledFrameTime()) {
            if (left <= 0) throw Exception("The download takes too long");
            progress->SetValue(download.Fraction());
            co_await NextFrame();
        }
        // Inside the `try`, so that an error thrown here leads to the failed display and not to
        // the callback.
        download.Done.Result();
    } catch (const std::exception& error) {
        LogWarning("ForceDownloadAddressable {}", error.what());
        Show(Display::Failed);
        co_return;
    }
    ReportDownloaded(2);
    Show(Display::Idle);
    // Empty if `DownloadContents` was called without a callback having been set before.
    if (callback) callback();
}

// The bar is visible only while downloading, the button only after a failure, and the text in both
// cases. The bar returns to 0 on each change, so a retry doesn't start with the old progress.
void AddressableManager::Show(Display display) {
    progress->SetValue(0);
    progress->Object().SetActive(display == Display::Downloading);
    statusText->Object().SetActive(display != Display::Idle);
    statusText->SetStringId(display == Display::Failed ? "strDownloadFailed" : "strDownloadContents");
    retyBtn->SetActive(display == Display::Failed);
}

void AddressableManager::AppPaused(bool paused) {
    // Acts only on resuming, and only from area index 11 on. Before that, missing content is
    // normal and must not restart the game.
    if (!paused && CurrentArea::Get().Index() >= FirstAreaWithContent) StartRoutine(RestartIfMissing());
}

// Restarts the game if the system has deleted the downloaded content to free space.
Routine AddressableManager::RestartIfMissing() {
    if (AWAIT(CheckAddressableDownloaded())) co_return;
    StopRoutines();
    Show(Display::Idle);
    Scenes::ReplaceAll("splash");
}

}  // namespace brisklane
