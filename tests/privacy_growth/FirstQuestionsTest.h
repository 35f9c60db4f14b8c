/*
 * Brings the whole game from a scene to the hub by running it frame by frame and answering the
 * popup on top and the system dialog. Start() drives this loop with AnswerPopup() and
 * AnswerDialog(). The remaining helpers read the stored consent or search the calls that the
 * simulated services recorded.
 */
#pragma once

#include <algorithm>
#include <optional>
#include <string>

#include "analytics/mirror/FirebaseApplication.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/ui/Slider.h"
#include "game/popups/PopupManager.h"
#include "meta_shell/dialogs/AgeGatePopup.h"
#include "meta_shell/dialogs/GDPRConsentPopup.h"
#include "privacy_growth/consent/ConsentManager.h"
#include "privacy_growth/consent/TermsConditionsPopup.h"
#include "sdk/MessageDialog.h"
#include "sdk/Simulation.h"
#include "sdk/SystemDialog.h"
#include "tests/kit/RealBackend.h"
#include "tests/kit/UiTest.h"

namespace brisklane {

using Consented = std::optional<bool>;

// Starts the whole game and answers its questions.
class FirstQuestionsTest : public kit::UiTest {
protected:
    FirstQuestionsTest() {
        FirebaseApplication::Init();
        waitsForOutsideWork = true;
    }

    // Returns the questions that were asked before the hub appeared.
    std::string Start(const char* scene, int age, bool yes) {
        std::string asked;
        Scenes::ReplaceAll(scene);
        // The loop below ends as soon as neither scene is loaded, so the new scene gets a few
        // frames to appear first.
        RunFrames(3);
        for (int frame = 0; Scenes::IsLoaded(scene) || Scenes::IsLoaded("splash"); ++frame) {
            // Stops a test that would otherwise hang, and names the questions answered so far,
            // such as "age terms ".
            if (frame > 3000) throw Exception("The hub doesn't open after the questions " + asked);
            RunFrame();
            asked += AnswerPopup(age, yes) + AnswerDialog(yes);
        }
        Run(1);
        return asked;
    }
    static std::string AnswerPopup(int age, bool yes) {
        // There may be no manager or popup yet. The casts below then give null, and the result is
        // empty.
        BasePopup* top = PopupManager::Instance() ? PopupManager::Instance()->TopPopup() : nullptr;
        if (auto* ages = dynamic_cast<AgeGatePopup*>(top)) {
            ages->AgeSlider->SetValue(static_cast<float>(age));
            ages->OnOK();
            return "age ";
        }
        // The player's yes or no plays no part here: the terms are accepted in either case.
        if (auto* terms = dynamic_cast<TermsConditionsPopup*>(top)) {
            terms->OnOK();
            return "terms ";
        }
        if (auto* consent = dynamic_cast<GDPRConsentPopup*>(top)) {
            yes ? consent->OnYes() : consent->OnNo();
            return "game ";
        }
        return "";
    }
    static std::string AnswerDialog(bool yes) {
        const WeakRef<SystemDialog> dialog = SystemDialog::Instance();
        if (!dialog) return "";
        auto& question = *dialog->Object().Get<MessageDialog>();
        yes ? question.OnFirst() : question.OnSecond();
        return "service ";
    }

    static Consented Stored() { return ConsentManager::Instance().GetData().gdprConsent; }
    // Returns the consent of the latest session_data event, or an empty value without one. Such an
    // event must carry parameters with a consent, because both are read without a check.
    static Value ReportedConsent() {
        Value reported;
        for (const Simulation::Call& call : Simulation::Calls())
            if (const Value* name = call.arguments.Find("name"); name && *name == Value("session_data"))
                reported = *call.arguments.Find("parameters")->As<Value::Map>()->Find("consent");
        return reported;
    }
    static long CountCalls(const std::string& service) {
        return std::ranges::count(Simulation::Calls(), service, &Simulation::Call::service);
    }
    // The latest setConsent call decides, and without one the result is false.
    static bool ReportedToAds() {
        bool given = false;
        for (const Simulation::Call& call : Simulation::Calls())
            if (call.name == "setConsent") given = *call.arguments.Find("given") == Value(true);
        return given;
    }

    kit::RealBackend services;
};

}  // namespace brisklane
