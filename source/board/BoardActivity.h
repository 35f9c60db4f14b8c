#pragma once

#include <array>
#include <boost/intrusive/list.hpp>
#include <string>
#include <vector>

#include "engine/core/Routine.h"

namespace brisklane {

// What somebody does to the board. They hold each other up in different ways; a new mechanic nearly always finds its
// own here.
enum class Work {
    // Something that the player waits for: a swap, the start, a reshuffle.
    Move,
    // A tool at its work. It lets the board fall itself, and the time of a timed level stands still.
    Tool,
    // Pieces fall, or are about to.
    Fall,
    // Pieces and layers that break: nothing falls before they have gone.
    Destruction,
    // Hits on obstacles and generators that are gathered or worked off: the fall goes on until they are done.
    Hits,
    // A generator puts something on the board or leaves it, after the fall.
    Gift,
    // A propeller in the air: the fall ends only after it has landed.
    Propeller,
    // What was collected, on its way to where it counts. The player goes on meanwhile, but nothing is decided.
    Flight,
    count
};

class BoardActivity;

// Held by whoever works on the board, while it lasts. It ends with its scope, also when its routine ends early.
class Busy : public boost::intrusive::list_base_hook<boost::intrusive::link_mode<boost::intrusive::auto_unlink>> {
public:
    // `what` tells it in plain words: "a piece breaks".
    Busy(BoardActivity& activity, Work kind, const char* what);
    Busy(const Busy&) = delete;

    const char* const what;
};

// Knows who is busy on the board. Parts ask it, and not each other.
class BoardActivity {
public:
    // Nobody does anything: the level may be judged.
    bool IsAtRest() const { return MayMove() && !Has(Work::Flight); }
    // The player may begin something new.
    bool MayMove() const;
    bool Has(Work kind) const { return !busy[static_cast<std::size_t>(kind)].empty(); }
    int Count(Work kind) const;
    // Waits until nobody does any such work.
    engine::Routine EndOf(Work kind) const;
    // What they do, for the log and the remote hand.
    std::vector<std::string> WhoIsBusy() const;

    // For a new board: what was busy on an older one counts no more.
    void Clear();

private:
    friend class Busy;
    using Entries = boost::intrusive::list<Busy, boost::intrusive::constant_time_size<false>>;
    std::array<Entries, static_cast<std::size_t>(Work::count)> busy;
};

}  // namespace brisklane
