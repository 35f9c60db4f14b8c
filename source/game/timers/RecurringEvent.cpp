#include "game/timers/RecurringEvent.h"

#include <map>

#include "engine/core/Log.h"
#include "game/profile/CustomDataManager.h"
#include "game/utilities/Utility.h"

namespace brisklane {

using namespace engine;

namespace {

struct Turning {
    bool& flag;
    ~Turning() { flag = false; }
};

}  // namespace

bool RecurringEvent::IsRunning() {
    if (isTurning || !IsOpen()) return false;
    const bool hasRound = HasRound();
    if (hasRound && IsOfNow()) return true;
    if (!hasRound && !RoundAt(Utility::PstNow())) return false;

    std::optional<EventRound> next;
    {
        const SavedTogether turn;
        const Turning turning{isTurning = true};
        if (hasRound) {
            Close();
            window.Leave();
            Clear();
        }
        next = RoundAt(Utility::PstNow());
        if (next) Begin(*next, window.Enter(next->end));
    }
    Turned();
    return next.has_value();
}

namespace {

std::map<std::string, NamedEvent::Find, std::less<>>& NamedEvents() {
    static std::map<std::string, NamedEvent::Find, std::less<>> events;
    return events;
}

}  // namespace

NamedEvent::NamedEvent(std::string_view name, Find find) { NamedEvents().emplace(name, find); }

RecurringEvent* NamedEvent::At(std::string_view name) {
    const auto found = NamedEvents().find(name);
    if (found != NamedEvents().end()) return &found->second();
    LogError("There is no event \"{}\"", name);
    return nullptr;
}

}  // namespace brisklane
