#include "social/tournament/UnpostedStars.h"

#include <algorithm>
#include <utility>

#include "engine/data/Preferences.h"

namespace brisklane {

using namespace engine;

int UnpostedStars::Count() const { return Preferences::GetInt(key); }

void UnpostedStars::Add(int stars) {
    if (stars == 0) return;
    Preferences::SetInt(key, std::max(0, Count() + stars));
    Preferences::Save();
}

void UnpostedStars::Clear() {
    underWay = 0;
    Preferences::Delete(key);
}

void UnpostedStars::Post(Send send, Done done, bool evenNone) {
    if (isPosting) return waiting.push_back({std::move(send), std::move(done), evenNone});
    if (Count() == 0 && !evenNone) return done(false);
    isPosting = true;
    underWay = Count();
    send(underWay, [this, done = std::move(done)](bool accepted) {
        Answered(accepted);
        done(accepted);
        for (Request& next : std::exchange(waiting, {}))
            Post(std::move(next.send), std::move(next.done), next.evenNone);
    });
}

void UnpostedStars::Answered(bool accepted) {
    isPosting = false;
    if (accepted) Add(-std::exchange(underWay, 0));
}

}  // namespace brisklane
