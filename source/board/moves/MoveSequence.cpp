/*
 * Writes moves as one line of text and reads them back, throwing a `FormatException` at the first
 * entry that lacks its brackets.
 */
#include "board/moves/MoveSequence.h"

#include <fmt/core.h>

#include "board/level_text/Fields.h"
#include "engine/core/Exception.h"

namespace brisklane {

namespace {

Coord ReadPlace(std::string_view text) {
    if (!text.starts_with('[') || !text.ends_with(']')) throw engine::FormatException("expected a cell like [COL,ROW]");
    return ReadCoord(Unwrap(text));
}

}  // namespace

std::string Move::ToText() const {
    const std::string start = fmt::format("[{},{}]", from.col, from.row);
    return type == MoveType::DoubleTap ? start : fmt::format("{}-[{},{}]", start, to.col, to.row);
}

std::string MoveSequence::ToText() const {
    std::string text;
    for (const Move& move : moves) text += fmt::format("{}({})", text.empty() ? "" : ";", move.ToText());
    return text;
}

MoveSequence MoveSequence::FromText(std::string_view text) {
    MoveSequence sequence;
    for (std::string_view entry : Split(Trim(text), ';')) {
        if (!entry.starts_with('(') || !entry.ends_with(')'))
            throw engine::FormatException("expected a move like ([COL,ROW]-[COL,ROW]) or ([COL,ROW])");
        const std::string_view move = Unwrap(entry);
        // For `[2,3]-[3,3]` this is 4: the first cell takes the text up to and including the `]`
        // at 4, and the second one starts at the `[` at 6.
        const std::size_t between = move.find("]-[");
        // Without a second cell the entry is a tap, whose `to` keeps its default of {-1,-1}.
        if (between == std::string_view::npos)
            sequence.moves.push_back({.type = MoveType::DoubleTap, .from = ReadPlace(move)});
        else
            sequence.moves.push_back(
                {.from = ReadPlace(move.substr(0, between + 1)), .to = ReadPlace(move.substr(between + 2))});
    }
    return sequence;
}

}  // namespace brisklane
