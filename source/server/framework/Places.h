#pragma once

#include <memory>
#include <mutex>
#include <set>
#include <string>

#include "engine/core/Finally.h"

namespace server {

// The requests of one kind that wait for workers or are handled by them.
class Places {
public:
    Places(std::size_t most, std::size_t mostOfOnePlayer) : most(most), mostOfOnePlayer(mostOfOnePlayer) {}

    bool AreLeft() {
        const std::lock_guard guard(lock);
        return players.size() < most;
    }
    // Takes a place until the result is destroyed. Returns `nullptr` if there is none, or if the player has too many.
    // An empty id stands for unknown players, who can have all.
    std::unique_ptr<engine::Finally> Take(const std::string& player) {
        const std::lock_guard guard(lock);
        if (players.size() >= most || (!player.empty() && players.count(player) >= mostOfOnePlayer)) return nullptr;
        return std::make_unique<engine::Finally>([this, place = players.insert(player)] {
            const std::lock_guard ownGuard(lock);
            players.erase(place);
        });
    }

private:
    const std::size_t most, mostOfOnePlayer;
    std::mutex lock;  // guards the member below
    std::multiset<std::string> players;
};

}  // namespace server
