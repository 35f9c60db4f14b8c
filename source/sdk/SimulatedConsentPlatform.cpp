#include "engine/core/Singleton.h"
#include "engine/data/Preferences.h"
#include "sdk/ConsentPlatform.h"
#include "sdk/ServiceSheet.h"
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

constexpr const char* answerKey = "SimulatedConsentAnswer";

ConsentPlatform& ConsentPlatform::Instance() { return SimulatedConsentPlatform::Instance(); }

void SimulatedConsentPlatform::InitModule(bool isDebug, const std::string& testDeviceHashId) {
    Note("initModule", {{"isDebug", isDebug}, {"testDeviceHashId", testDeviceHashId}});
}

Task<> SimulatedConsentPlatform::Connect() {
    AWAIT(Delay(0.3));
    if (Answer() == "failed") throw Exception("Can't connect to the consent service");
}

Task<std::optional<std::string>> SimulatedConsentPlatform::LoadConsent() {
    Note("loadConsent");
    AWAIT(Connect());
    if (!Preferences::Has(answerKey)) co_return std::nullopt;
    co_return Preferences::GetText(answerKey);
}

Task<std::string> SimulatedConsentPlatform::PresentScreen(bool userAction) {
    Note("presentScreen", {{"userAction", userAction}});
    AWAIT(Connect());
    const std::string purposes =
        AWAIT(
            ServiceSheet::Ask("CONSENT SERVICE (SIMULATED)",
                              "Brisklane and its partners would like to use your data to choose adverts for you and to "
                              "measure how well they work.",
                              "Consent", "Do not consent"))
            ? "1111111111"
            : "0000000000";
    Preferences::SetText(answerKey, purposes);
    Preferences::Save();
    co_return purposes;
}

}  // namespace brisklane
