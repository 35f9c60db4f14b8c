/*
 * Judges a drag of one piece onto a neighbouring cell in two separate steps that share no state.
 * TestSwap decides whether the swap is accepted: it counts the matches that would follow, adds
 * counts for special types and then applies the reasons to refuse. ChooseCombination names the
 * power-up effect, by turning both types into bits and taking the first fitting row of an ordered
 * table.
 */
#include "board/matching/Swaps.h"

#include "board/matching/Matches.h"

namespace brisklane {

namespace {

// Sets of piece types. EMPTY means that there is no piece.
using Types = std::uint32_t;
// Gives each type the bit at its enum value, so values must lie between 0 and 31. A type with the
// value 3 becomes 8. At least one type is needed, because a fold over | has no result for an empty
// pack.
template <class... T>
constexpr Types Set(T... types) {
    return ((Types{1} << static_cast<int>(types)) | ...);
}

using enum ItemsTypes;
constexpr Types nothing = Set(EMPTY);
constexpr Types harmless = Set(NONE, INGREDIENT, SPECIAL);
constexpr Types rockets = Set(VERTICAL_STRIPPED, HORIZONTAL_STRIPPED);
constexpr Types powerups = rockets | Set(EXPLOSIVE, RAINBOW, PROPELLER, ItemsTypes::TNT, DIRECT_COLLECT);

// Rules with `switchedFirst` leave out `nothing`, because their second piece is the dragged one,
// which always exists.
struct Rule {
    SwapCombination combination;
    Types first;
    Types second;
    // True if `first` applies to the switched piece, and `second` to the dragged one.
    bool switchedFirst = false;
};

// The first rule that fits wins.
constexpr Rule rules[] = {
    {SwapCombination::ChocoRainbow, Set(RAINBOW), nothing | Set(NONE) | powerups},
    {SwapCombination::ChocoRainbow, Set(RAINBOW), Set(NONE) | powerups, true},
    {SwapCombination::FirecrackerAndFirecracker, Set(PROPELLER), Set(PROPELLER)},
    {SwapCombination::FirecrackerSwitch, Set(PROPELLER), nothing | harmless | rockets | Set(EXPLOSIVE)},
    {SwapCombination::FirecrackerSwitch, Set(PROPELLER), harmless | rockets | Set(EXPLOSIVE), true},
    {SwapCombination::TNTSwitch, Set(ItemsTypes::TNT), nothing | harmless | rockets | Set(EXPLOSIVE, PROPELLER)},
    {SwapCombination::TNTSwitch, Set(ItemsTypes::TNT), harmless | rockets | Set(EXPLOSIVE, PROPELLER), true},
    {SwapCombination::TNTAndTNT, Set(ItemsTypes::TNT), Set(ItemsTypes::TNT)},
    {SwapCombination::StrippedAndStripped, rockets, rockets},
    {SwapCombination::SwitchStripped, rockets, nothing | harmless},
    {SwapCombination::SwitchStripped, rockets, harmless, true},
    {SwapCombination::ExplosiveAndExplosive, Set(EXPLOSIVE), Set(EXPLOSIVE), true},
    {SwapCombination::SwitchExplosive, Set(EXPLOSIVE), nothing | harmless | rockets},
    {SwapCombination::SwitchExplosive, Set(EXPLOSIVE), harmless | rockets, true},
};

}  // namespace

SwapEffect ChooseCombination(ItemsTypes dragged, std::optional<ItemsTypes> switched) {
    const Types draggedType = Set(dragged);
    const Types switchedType = Set(switched.value_or(EMPTY));
    for (const Rule& rule : rules) {
        const Types first = rule.switchedFirst ? switchedType : draggedType;
        const Types second = rule.switchedFirst ? draggedType : switchedType;
        // A plain piece dragged onto a RAINBOW fails the first rule, but fits the second, where
        // the roles are exchanged. The result is ChocoRainbow with `switchedFirst` set.
        if ((rule.first & first) && (rule.second & second)) return {rule.combination, rule.switchedFirst};
    }
    return {};
}

// `from` must hold a piece, while `to` may be empty.
SwapTest TestSwap(const BoardData& board, Cell from, Cell to, bool handBooster, bool alwaysDetonateRainbowOnSwitch) {
    const int around = CountMatchesAfterSwap(board, to, from, to);
    const int behind = CountMatchesAfterSwap(board, from, from, to);
    SwapTest test{.matchesHere = around + behind, .matchesInNeighbour = behind};

    const PieceData& dragged = *board[from].piece;
    const PieceData* switched = board[to].piece;
    const ItemsTypes type = dragged.currentType;
    const ItemsTypes otherType = switched ? switched->currentType : EMPTY;
    const bool bound = IsIngredientOrSpecial(type);
    const bool otherBound = IsIngredientOrSpecial(otherType);
    const bool anyRainbow = type == RAINBOW || otherType == RAINBOW;

    if (anyRainbow && !bound && !otherBound) ++test.matchesHere;
    // EMPTY differs from NONE, so dragging a power-up onto an empty cell counts here too.
    if (type != NONE && otherType != NONE && !bound) ++test.matchesHere;
    if (bound && otherBound) test.matchesHere = 0;
    if (IsTypePowerup(type) || IsTypePowerup(otherType)) ++test.matchesHere;

    const bool nothingHappens = test.matchesHere <= 0 && test.matchesInNeighbour <= 0;
    // A rainbow dragged onto a bound piece gets at most two extra counts above. Without a real
    // match the sum therefore stays within 2, and the swap is refused.
    const bool rainbowMeetsBound =
        anyRainbow && (bound || otherBound) && test.matchesHere + test.matchesInNeighbour <= 2;
    const bool rainbowMeetsOtherColor = !alwaysDetonateRainbowOnSwitch && anyRainbow && switched &&
                                        (type == NONE || otherType == NONE) && dragged.COLOR != switched->COLOR;
    // The hand overrides the first two reasons to refuse, but not the rule about colours.
    test.accepted = (handBooster || (!nothingHappens && !rainbowMeetsBound)) && !rainbowMeetsOtherColor;
    return test;
}

}  // namespace brisklane
