/*
 * Simulates the phone's prompt for tracking. The reply decides what kind of device it is, and
 * Preferences keeps the player's choice. CurrentStatus combines the two, and RequestAuthorization
 * asks only while the status is still undetermined, so later requests return the stored choice.
 */
#include "engine/core/Singleton.h"
#include "engine/data/Preferences.h"
#include "sdk/MessageDialog.h"
#include "sdk/Simulation.h"
#include "sdk/TrackingPrompt.h"

namespace brisklane {

// The simulation "tracking". By default, the device has no tracking prompt. Any reply adds one: "ask" shows a dialog,
// "restricted" means that nobody may be asked, and "authorized" and "denied" are the player's choice. The choice is
// stored.
class SimulatedTrackingPrompt : public TrackingPrompt, public Simulation, public Singleton<SimulatedTrackingPrompt> {
public:
    using Singleton::Instance;
    SimulatedTrackingPrompt() : Simulation("tracking") {}

    bool Exists() const override { return !Reply().empty(); }
    Status CurrentStatus() const override;
    Task<Status> RequestAuthorization(std::stop_token stop) override;

private:
    Task<bool> PromptPlayer() const;
};

using enum ATTrackingManagerAuthorizationStatus;
constexpr const char* statusKey = "SimulatedTrackingStatus";

TrackingPrompt& TrackingPrompt::Instance() { return SimulatedTrackingPrompt::Instance(); }

TrackingPrompt::Status SimulatedTrackingPrompt::CurrentStatus() const {
    if (!Exists()) return ATTrackingManagerAuthorizationNotSupported;
    if (Reply() == "restricted") return ATTrackingManagerAuthorizationStatusRestricted;
    // The replies "authorized" and "denied" have no effect here until a request has stored them.
    // Once a choice is stored, changing between them doesn't alter it.
    return static_cast<Status>(Preferences::GetInt(statusKey));
}

Task<TrackingPrompt::Status> SimulatedTrackingPrompt::RequestAuthorization(std::stop_token stop) {
    RecordCall("request authorization");
    // Checked only before the prompt. A stop that's requested while the dialog is open doesn't
    // discard the player's answer.
    if (stop.stop_requested()) throw TaskCanceledException();
    if (CurrentStatus() != ATTrackingManagerAuthorizationStatusNotDetermined) co_return CurrentStatus();
    // Also raised if the reply decides without a dialog, so listeners get the same two events in
    // both cases.
    OnUserInputShow();
    const bool allowed = AWAIT(PromptPlayer());
    Preferences::SetInt(statusKey, static_cast<int>(allowed ? ATTrackingManagerAuthorizationStatusAuthorized
                                                            : ATTrackingManagerAuthorizationStatusDenied));
    Preferences::Save();
    // Raised after the choice is stored, because CurrentStatus reads it from there.
    OnUserInputReceived(CurrentStatus());
    co_return CurrentStatus();
}

Task<bool> SimulatedTrackingPrompt::PromptPlayer() const {
    // "restricted" doesn't get this far, because RequestAuthorization has already returned. Any
    // reply other than "ask" and "authorized" counts as a refusal.
    if (Reply() != "ask") return FinishedTask(Reply() == "authorized");
    return MessageDialog::Show("THE PHONE (SIMULATED)",
                               "May Brisklane track your activity across other companies' apps and websites?", "Allow",
                               "Ask app not to track");
}

}  // namespace brisklane
