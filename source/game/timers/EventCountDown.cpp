#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"
#include "game/popups/BasePopup.h"
#include "game/timers/CountDownTimer.h"
#include "game/timers/RecurringEvent.h"

namespace brisklane {

// Shows how long an event is still running, using the CountDownTimer of its object. If it's in a popup, the popup
// closes when the round is over.
class EventCountDown : public engine::Component {
public:
    std::string event = "SeasonPass";  // the name of a NamedEvent
    void Wake() override;
    void Enabled() override;

private:
    void OnRoundChanged();
};
BOOST_DESCRIBE_STRUCT(EventCountDown, (engine::Component), (event))

DESCRIBE_COMPONENT(EventCountDown);

void EventCountDown::Wake() {
    RecurringEvent* const shown = NamedEvent::At(event);
    if (!shown) return;
    shown->UpdateRound();  // show the current round
    shown->RoundChanged.Add(this, &EventCountDown::OnRoundChanged);
}

void EventCountDown::Enabled() {
    RecurringEvent* const shown = NamedEvent::At(event);
    auto* const timer = Object().Get<CountDownTimer>();  // a downloaded template may lack it
    if (!shown || !timer) return;
    timer->AddListner([event = event] { NamedEvent::At(event)->UpdateRound(); });
    timer->SetPstTime(shown->ExpiresAt());
}

void EventCountDown::OnRoundChanged() {
    if (!Object().IsActive()) return;
    if (auto* const popup = Object().GetInParents<BasePopup>())
        popup->CloseAsOutdated();
    else
        Enabled();
}

}  // namespace brisklane
