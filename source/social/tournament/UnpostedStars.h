#pragma once

#include <fmt/format.h>
#include <functional>
#include <string>

#include "backend/session/Outbox.h"
#include "game/profile/Saved.h"

namespace brisklane {

// Stars that were won for a contest and that the backend has not confirmed yet: those that no post has taken along, and
// those of posts without an answer. They stand in the profile.
class UnpostedStars {
public:
    using Done = std::function<void(bool accepted)>;
    using Send = std::function<void(int stars, Done)>;

    // Where the profile keeps them, and what their posts are.
    UnpostedStars(const char* key, OutboxKind post)
        : key(key),
          post(post),
          unsent(key, 0, {.lowest = 0}),
          sentKey(fmt::format("{}Sent", key)),
          sent(sentKey.c_str(), 0, {.lowest = 0}) {}

    int Count() const;
    void Add(int stars);
    void Clear();
    // Sends all stars; without any it posts only if `evenNone`. Waits for the answer to the last post, which may have
    // to go out once more.
    void Post(Send send, Done done, bool evenNone = false);

private:
    bool IsPosting() const { return !Outbox::Instance().Bodies(post).empty(); }
    // Takes over the stars that an older version of the game has left on this device.
    void TakeOverOlder() const;

    const char* key;
    OutboxKind post;
    mutable Saved<int> unsent;
    const std::string sentKey;
    Saved<int> sent;  // with the last post, whether it was answered or not
};

}  // namespace brisklane
