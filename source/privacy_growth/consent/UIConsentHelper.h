#pragma once

#include "engine/draw/Label.h"

namespace brisklane {

using namespace engine;

// Reports a question to analytics when its screen opens, and the answer when the screen closes.
class UIConsentHelper : public Component {
public:
    void Enabled() override;
    void Disabled() override;

protected:
    virtual void TriggerDataReqEvent() = 0;
    virtual void TriggerDataRespEvent(int milliseconds) = 0;

private:
    double shownAt = 0;  // real time
};
BOOST_DESCRIBE_STRUCT(UIConsentHelper, (Component), ())

// Changes the player's age at any time, with buttons such as `press="SetAge(30)"`. Everything that depends on the age
// is notified.
class UIConsentAgeHelper : public UIConsentHelper {
public:
    WeakRef<Label> shown;

    void SetAge(int years);

protected:
    void TriggerDataReqEvent() override;
    void TriggerDataRespEvent(int milliseconds) override;

private:
    int age = 0;
};
BOOST_DESCRIBE_STRUCT(UIConsentAgeHelper, (UIConsentHelper), (shown, SetAge))

}  // namespace brisklane
