/*
 * Counts stars in the profile until a post has delivered them. `Post` moves them from `unsent` to
 * `sent` and lets one post finish before the next begins.
 */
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
    // Deleted only after the profile has the stars, so that they aren't lost in between.
    Preferences::Delete(key);
    Preferences::Save();
}

int UnpostedStars::Count() const {
    MigrateOldStars();
    // With 2 stars unsent and 3 in a waiting post, this gives 5. Once the post is done, `sent` is
    // out of date and ignored.
    return unsent + (IsPosting() ? sent : 0);
}

void UnpostedStars::Add(int stars) {
    if (stars == 0) return;
    const SaveTransaction now;
    unsent.Add(stars);
}

void UnpostedStars::Clear() {
    Preferences::Delete(key);
    // A post of 0 stars leaves the count at 0 but must still be forgotten.
    if (Count() == 0 && !IsPosting()) return;
    const SaveTransaction now;
    unsent = 0;
    Outbox::Instance().Forget(post);
}

Task<bool> UnpostedStars::Post(Send send, bool evenIfZero) {
    while (IsPosting()) {
        const std::vector<std::string> last = Outbox::Instance().Bodies(post);
        AWAIT(Outbox::Instance().SendAll());
        if (Outbox::Instance().Bodies(post) == last) co_return false;  // no reply
    }
    MigrateOldStars();
    const int stars = unsent;
    if (stars == 0 && !evenIfZero) co_return false;
    // One transaction covers the reset and the new post, and ends before the wait for the reply.
    const Task<bool> posting = [&] {
        const SaveTransaction now;
        unsent = 0;  // the post contains them now
        sent = stars;
        return send(stars);
    }();
    const bool accepted = co_await posting;
    if (!accepted && stars == 0) Outbox::Instance().Forget(post);  // let the player try to join again
    co_return accepted;
}

}  // namespace brisklane
