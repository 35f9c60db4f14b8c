#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"
#include "game/popups/BasePopup.h"
#include "game/timers/CountDownTimer.h"
#include "game/timers/RecurringEvent.h"

namespace brisklane {

// Lets the CountDownTimer of its object tell how long an event is still running. A popup in which it stands closes when
// that round is over.
class EventCountDown : public engine::Component {
public:
    std::string event = "SeasonPass";  // as a NamedEvent
    void Wake() override;
    void Enabled() override;

private:
    void Turn();
};
BOOST_DESCRIBE_STRUCT(EventCountDown, (engine::Component), (event))

DESCRIBE_COMPONENT(EventCountDown);

void EventCountDown::Wake() {
    RecurringEvent* const shown = NamedEvent::At(event);
    if (!shown) return;
    shown->UpdateRound();  // what opens now tells of the round of now
    shown->RoundChanged.Add(this, &EventCountDown::Turn);
}

void EventCountDown::Enabled() {
    RecurringEvent* const shown = NamedEvent::At(event);
    auto* const timer = Object().Get<CountDownTimer>();  // a template that came from outside may lack it
    if (!shown || !timer) return;
    timer->AddListner([event = event] { NamedEvent::At(event)->UpdateRound(); });
    timer->SetPstTime(shown->OverAt());
}

void EventCountDown::Turn() {
    if (!Object().IsActive()) return;
    if (auto* const popup = Object().GetInParents<BasePopup>())
        popup->CloseAsOutdated();
    else
        Enabled();
}

}  // namespace brisklane
