#pragma once

#include <array>
#include <boost/intrusive/list.hpp>
#include <string>
#include <vector>

#include "engine/core/Routine.h"

namespace brisklane {

// Kinds of work on the board. They delay different things, and nearly every new mechanic can use one of them. The
// player can't move during any work that is listed before `Flight`.
enum class Work {
    // A swap, the start of the level or a reshuffle.
    Move,
    // A tool is being used. It starts the fall itself, and stops the clock of a timed level.
    Tool,
    Fall,
    // Pieces or layers are breaking. No piece falls until they are gone.
    Destruction,
    // Hits on obstacles and generators are being collected or carried out. The cascade continues until they are done.
    Hits,
    // A generator is putting something on the board, or leaving it, after the fall.
    Generator,
    // A propeller is in the air. The cascade can't end before it has landed.
    Propeller,
    // Collected things are flying to their goal or counter. The player can go on, but the level can't be won or lost
    // yet.
    Flight,
    count
};

class BoardActivity;

// Marks the board as busy for as long as this object exists. Create one in the scope of the work, so that the mark also
// goes away if the coroutine ends early.
class Busy : public boost::intrusive::list_base_hook<boost::intrusive::link_mode<boost::intrusive::auto_unlink>> {
public:
    // `what` describes the work for logs, for example "a piece breaks".
    Busy(BoardActivity& activity, Work kind, const char* what);
    Busy(const Busy&) = delete;

    const char* const what;
};

// Keeps track of all work on the board, so that the parts of a level don't need to ask each other.
class BoardActivity {
public:
    // True if no work is left, so that the level can be won or lost.
    bool IsSettled() const { return CanPlayerMove() && !Has(Work::Flight); }
    bool CanPlayerMove() const;
    bool Has(Work kind) const { return !busy[static_cast<std::size_t>(kind)].empty(); }
    int Count(Work kind) const;
    engine::Routine EndOf(Work kind) const;
    std::vector<std::string> DescribeWork() const;

    // Forgets all work. Call it before building a new board.
    void Clear();

private:
    friend class Busy;
    using Entries = boost::intrusive::list<Busy, boost::intrusive::constant_time_size<false>>;
    std::array<Entries, static_cast<std::size_t>(Work::count)> busy;
};

}  // namespace brisklane
