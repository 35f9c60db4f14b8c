#pragma once

#include <fmt/core.h>
#include <string>

#include "backend/session/Outbox.h"
#include "game/profile/Saved.h"

namespace brisklane {

// Stars won in a contest that the backend hasn't confirmed yet, because they haven't been posted or the post got no
// reply. Saved in the profile.
class UnpostedStars {
public:
    using Send = Task<bool> (*)(int stars);

    // `key` is the stars' key in the profile, and `post` the kind of message that posts them.
    UnpostedStars(const char* key, OutboxKind post)
        : key(key),
          post(post),
          unsent(key, 0, {.lowest = 0}),
          sentKey(fmt::format("{}Sent", key)),
          sent(sentKey.c_str(), 0, {.lowest = 0}) {}

    int Count() const;
    void Add(int stars);
    void Clear();
    // Posts all stars, and returns true if the backend has accepted them. If there are none, posts only if `evenIfZero`
    // is true. If an earlier post got no reply, sends that one again first.
    Task<bool> Post(Send send, bool evenIfZero = false);

private:
    bool IsPosting() const { return !Outbox::Instance().Bodies(post).empty(); }
    // Takes over stars that an older version of the game saved outside the profile.
    void MigrateOldStars() const;

    const char* key;
    OutboxKind post;
    mutable Saved<int> unsent;
    const std::string sentKey;
    Saved<int> sent;  // stars in the last post, with or without a reply
};

}  // namespace brisklane
