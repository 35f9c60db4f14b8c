#include "social/tournament/UnpostedStars.h"

#include <utility>

#include "engine/data/Preferences.h"
#include "game/profile/CustomDataManager.h"

namespace brisklane {

void UnpostedStars::MigrateOldStars() const {
    const int older = Preferences::GetInt(key);
    if (older == 0) return;
    {
        const SaveTransaction now;
        unsent.Add(older);
    }
    Preferences::Delete(key);
    Preferences::Save();
}

int UnpostedStars::Count() const {
    MigrateOldStars();
    return unsent + (IsPosting() ? sent : 0);
}

void UnpostedStars::Add(int stars) {
    if (stars == 0) return;
    const SaveTransaction now;
    unsent.Add(stars);
}

void UnpostedStars::Clear() {
    Preferences::Delete(key);
    if (Count() == 0 && !IsPosting()) return;
    const SaveTransaction now;
    unsent = 0;
    Outbox::Instance().Forget(post);
}

void UnpostedStars::Post(Send send, Done done, bool evenIfZero) {
    if (auto last = Outbox::Instance().Bodies(post); !last.empty()) {
        Outbox::Instance().SendAll().WhenDone(
            [this, last = std::move(last), send = std::move(send), done = std::move(done), evenIfZero] {
                if (Outbox::Instance().Bodies(post) == last) return done(false);  // no reply
                Post(send, done, evenIfZero);
            });
        return;
    }
    MigrateOldStars();
    const int stars = unsent;
    if (stars == 0 && !evenIfZero) return done(false);
    const SaveTransaction now;
    unsent = 0;  // the post contains them now
    sent = stars;
    send(stars, [this, stars, done = std::move(done)](bool accepted) {
        if (!accepted && stars == 0) Outbox::Instance().Forget(post);  // let the player try to join again
        done(accepted);
    });
}

}  // namespace brisklane
