/*
 * Simulates a consent service inside the game, with Preferences as its storage. LoadConsent
 * returns the stored answer, and PresentScreen asks for a new one, stores it and returns it. Both
 * record the call and then go through Connect, which waits and may throw, so a failed connection
 * reaches the caller before an answer is read, asked for or stored.
 */
#include "engine/core/Singleton.h"
#include "engine/data/Preferences.h"
#include "sdk/ConsentPlatform.h"
#include "sdk/MessageDialog.h"
#include "sdk/Simulation.h"

namespace brisklane {

// The simulation "consent". It shows a dialog with two buttons and stores the choice. With the reply "failed", it has
// no connection.
class SimulatedConsentPlatform : public ConsentPlatform, public Simulation, public Singleton<SimulatedConsentPlatform> {
public:
    using Singleton::Instance;
    SimulatedConsentPlatform() : Simulation("consent") {}

    void InitModule(bool isDebug, const std::string& testDeviceHashId) override;
    Task<std::optional<std::string>> LoadConsent() override;
    Task<std::string> PresentScreen(bool userAction) override;

private:
    Task<> Connect();
};

constexpr const char* consentKey = "SimulatedConsentAnswer";

ConsentPlatform& ConsentPlatform::Instance() { return SimulatedConsentPlatform::Instance(); }

void SimulatedConsentPlatform::InitModule(bool isDebug, const std::string& testDeviceHashId) {
    RecordCall("initModule", {{"isDebug", isDebug}, {"testDeviceHashId", testDeviceHashId}});
}

Task<> SimulatedConsentPlatform::Connect() {
    AWAIT(Delay(startDelay));
    // The reply is read after the delay, so a change made during the wait still counts.
    if (Reply() == "failed") throw Exception("Can't connect to the consent service");
}

Task<std::optional<std::string>> SimulatedConsentPlatform::LoadConsent() {
    RecordCall("loadConsent");
    AWAIT(Connect());
    // No value means that the player hasn't answered yet. A stored refusal is different: it's
    // returned as text.
    if (!Preferences::Has(consentKey)) co_return std::nullopt;
    co_return Preferences::GetText(consentKey);
}

Task<std::string> SimulatedConsentPlatform::PresentScreen(bool userAction) {
    RecordCall("presentScreen", {{"userAction", userAction}});
    AWAIT(Connect());
    const std::string purposes =
        AWAIT(MessageDialog::Show(
            "CONSENT SERVICE (SIMULATED)",
            "May Brisklane send a random number to its server, so that adverts recognise your device? All adverts "
            "are only simulated.",
            "Consent", "Do not consent"))
            ? "1111111111"
            : "0000000000";
    // Stored only once the dialog is answered, so a failed connection leaves the earlier answer in
    // place.
    Preferences::SetText(consentKey, purposes);
    Preferences::Save();
    co_return purposes;
}

}  // namespace brisklane
