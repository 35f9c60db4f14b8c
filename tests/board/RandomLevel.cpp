/*
 * Puts a level text together from random rolls. Write rolls the board size and the two densities
 * first, because the helpers for places, squares and pieces read them. It then adds the header,
 * the optional features, a grid of squares and a grid of pieces, and sometimes damages the result.
 * The rolls come from the generator that the caller passed in, so a roll that is added or moved
 * changes the texts that follow.
 */
#include "tests/board/RandomLevel.h"

#include <fmt/core.h>

#include "board/features/SpecialItemPrefab.h"

namespace brisklane {

std::string RandomLevel::Write() {
    // The upper bound of Range is exclusive: usually 5 to 9 columns, otherwise 1 to 11.
    cols = Chance(80) ? random.Range(5, 10) : random.Range(1, 12);
    // Needs `cols`, which is at least 1. The bound keeps the board to 121 cells: 11 columns allow
    // up to 11 rows, and a single column up to 121.
    rows = Chance(80) ? random.Range(5, 10) : random.Range(1, 121 / cols + 1);
    // Both densities are percentages that Square and Piece pass to Chance for each cell.
    obstacles = Chance(80) ? random.Range(0, 20) : random.Range(20, 90);
    ownPieces = Chance(80) ? random.Range(0, 15) : random.Range(15, 100);
    const bool timed = Chance(20);
    std::string text =
        fmt::format("DIFFICULTY {}\nTARGETS {}\nSIZE {}/{}\nLIMIT {}/{}\nCOLOR LIMIT {}\nSTARS 100/2000/5000\n",
                    Any({"EASY", "MEDIUM", "HARD", "VERYHARD"}), Goals(), cols, rows, timed ? 1 : 0,
                    random.Range(1, 40), Chance(90) ? random.Range(3, 7) : random.Range(0, 9));
    text += Features();
    // Goes through the whole board twice, as the text holds the rows of all squares before the
    // rows of pieces.
    for (const auto token : {&RandomLevel::Square, &RandomLevel::Piece})
        for (int row = 0; row < rows; ++row) {
            for (int col = 0; col < cols; ++col) text += (this->*token)() + " ";
            text += "\n";
        }
    // Comes last, so that the damage can fall on any part of the text, the grids included.
    if (Chance(10)) Damage(text);
    return text;
}

std::string RandomLevel::Goals() {
    std::string goals;
    for (int count = random.Range(1, 5); count > 0; --count) {
        const std::string kind = Any({"SCORE",
                                      "ITEM1",
                                      "ITEM2",
                                      "ITEM3",
                                      "ITEM6",
                                      "INGREDIENT1",
                                      "INGREDIENT2",
                                      "SOLID_BLOCK",
                                      "WIRE_BLOCK",
                                      "DOUBLE_BLOCK",
                                      "THRIVING",
                                      "PWR_RAINBOW",
                                      "PWR_PROPELLER",
                                      "HIDDEN_OBJECT",
                                      "SI_MULTISTAGE",
                                      "SI_SINGLESTAGE_COLORED",
                                      "LO_MULTILAYER",
                                      "LO_MULTISTAGE",
                                      "LO_MULTILAYER_COLORED",
                                      "LO_SHRINKING_OBSTACLE",
                                      "DC_01",
                                      "DC_05",
                                      "DC_09",
                                      "SI_SINGLESTAGE_V2"});
        // Texts that list a goal twice are refused, so create them only rarely.
        if (goals.find(kind) != std::string::npos && !Chance(1)) continue;
        // The first pass finds `goals` empty and can't be skipped, so there is at least one goal.
        // Later passes can be, which is why the comma depends on the text so far and not on
        // `count`.
        if (!goals.empty()) goals += ",";
        goals += fmt::format("{}:{}:{}", kind, Chance(90) ? random.Range(1, 30) : random.Range(-5, 2000),
                             random.Range(0, 4));
    }
    return goals;
}

std::string RandomLevel::Place() {
    // Only the column is shifted, by -20 to 19, so a shifted place may still lie on the board.
    const int beside = Chance(3) ? random.Range(-20, 20) : 0;
    return fmt::format("{},{}", Col() + beside, Row());
}

std::string RandomLevel::Pair(char separator) {
    const int col = Col(), row = Row();
    const bool across = Chance(50);
    // `across` counts as 0 or 1, which makes the second cell the neighbour to the right or below:
    // 3,4 goes with 4,4 or 3,5. In the last column or row, it can lie just outside the board.
    return fmt::format("({},{}){}({},{})", col, row, separator, col + across, row + !across);
}

std::string RandomLevel::Features() {
    std::string text;
    // Finishes a line that the caller has begun. `most` is exclusive, so list(4, ...) writes one
    // to three entries, and `one` is called anew for each.
    const auto list = [&](int most, auto one) {
        for (int count = random.Range(1, most); count > 0; --count) text += " " + one();
        text += "\n";
    };
    if (Chance(30)) {
        text += "Item Prob Data ";
        for (int number = 0; number < 60; ++number) text += fmt::format("{},", Chance(20) ? 0 : random.Range(0, 100));
        // Replaces the comma after the last of the 60 numbers.
        text.back() = '\n';
    }
    // Both kinds share one template: {0} is the kind, {1} the matching prefix for the limits by
    // type, and {2} a number from 0 to 100.
    if (Chance(40))
        for (const char* kind : {"autoPow", "autoPowPattern"})
            text += fmt::format(
                "{0}GenProbMakeEasy 100\n{0}GenProbMakeNeutral {2}\n{0}GenProbLastMovOrTm 100\n"
                "{0}GenMaxTotalOnGrid2 9,9,9,9,9\n{0}GenPerMove2 3,3,3,3,3\n"
                "{1}UniqueTypeMaxOnGrid2 PROPELLER:2,2,2,2,2 EXPLOSIVE:2,2,2,2,2 RAINBOW:2,2,2,2,2 "
                "VERTICAL_STRIPPED:2,2,2,2,2\n",
                kind, kind == std::string("autoPow") ? "powup" : "powupPattern", random.Range(0, 101));
    if (Chance(15)) text += fmt::format("Disabled Powerups {}-NONE,TNT-{}\n", Any({"RAINBOW", "PACKAGE"}), "EXPLOSIVE");
    if (Chance(20)) text += fmt::format("Item Gen Cols {},{}\n", Col(), Col());
    if (Chance(20)) text += fmt::format("Ingerdient Cols {},{}\n", Col(), Col());
    if (Chance(30)) text += fmt::format("ItemPlusNOneIn {}\nMaxPlusNItems 5\n", random.Range(-2, 10));
    if (Chance(25)) {
        text += "Portals";
        list(4, [&] { return fmt::format("[({})-({})-{}]", Place(), Place(), Chance(50) ? "true" : "false"); });
    }
    if (Chance(30)) {
        text += "Collectors";
        // Seven in ten collectors are in the last row, where falling pieces end up; the others can
        // be anywhere.
        list(4, [&] { return fmt::format("[{}]", Chance(70) ? fmt::format("{},{}", Col(), rows - 1) : Place()); });
    }
    if (Chance(25)) {
        text += fmt::format("TotalPartitionSets 1\nPartitionSet 0 {} |", random.Range(-1, 4));
        list(9, [&] { return fmt::format("[{}]", Pair('-')); });
    }
    if (Chance(25)) {
        // The conveyor runs around a block of four cells, which may be partly outside the board.
        const int col = Col(), row = Row();
        // The order closes the ring: from 2,3 it goes to 3,3, then 3,4, then 2,4, which is next to
        // the start again.
        text +=
            fmt::format("TotalConveyors 1\nConveyor 0 {}, .{} | [{},{}] [{},{}] [{},{}] [{},{}]\n", random.Range(-1, 4),
                        random.Range(0, 9), col, row, col + 1, row, col + 1, row + 1, col, row + 1);
    }
    if (Chance(25)) {
        text += "Hidden Objects";
        list(5, [&] { return fmt::format("[{},{}]", Place(), random.Range(0, 3)); });
    }
    if (Chance(30)) {
        text += fmt::format("Large Obstacles hidden={},hiddenAt=[0-{}]|", random.Range(-1, 4), random.Range(0, 3));
        list(5, [&] {
            return fmt::format("[{},{},{},{},{}]", Place(), random.Range(0, 18), random.Range(0, 11),
                               random.Range(-1, 7), random.Range(0, 7));
        });
    }
    if (Chance(30)) {
        text += "Item Generators configCSV|";
        list(4, [&] {
            return fmt::format("[{},{},{},{}]", Place(), random.Range(0, 11), random.Range(1, 11), random.Range(0, 4));
        });
    }
    if (Chance(25)) {
        text += "Special Item Config";
        list(4, [&] {
            // In about half of the entries, nothing follows the last dash.
            return fmt::format(
                "[{}:{}-{}-{}-{}-{}-{}-{}]",
                Any({"SingleStage", "MultiStage", "SingleStageColorChanging", "MultiStageHidden", "MultiStageColored"}),
                random.Range(0, 60), random.Range(0, 5), random.Range(0, 9), random.Range(0, 19), random.Range(0, 4),
                random.Range(0, 6), Chance(50) ? std::to_string(Col()) : "");
        });
    }
    return text;
}

std::string RandomLevel::Square() {
    if (!Chance(obstacles)) return "10";
    // Repeated codes act as weights: 00 and 17 each come up 2 times in 15, the others once.
    return Any({"00", "00", "20", "50", "13", "131", "130", "14", "142", "140", "16", "17", "17", "234", "540"});
}

std::string RandomLevel::Piece() {
    if (!Chance(ownPieces)) return "9,0";
    const int type = random.Range(0, 11);
    // An exclusive bound for the second number: 0 or 1 for ingredients, 0 to 5 for ordinary types,
    // and an index into the prefab list for special items.
    const int kinds = type == static_cast<int>(ItemsTypes::INGREDIENT) ? 2
                      : type == static_cast<int>(ItemsTypes::SPECIAL)  ? static_cast<int>(SpecialItemPrefabs().size())
                                                                       : 6;
    return fmt::format("{},{},{},{}", type, random.Range(0, kinds), random.Range(0, 3), random.Range(0, 6));
}

void RandomLevel::Damage(std::string& text) {
    for (int count = random.Range(1, 6); count > 0; --count) {
        // Always the index of an existing character, provided that the text isn't empty.
        const std::size_t place = random.Range(0, static_cast<int>(text.size()));
        switch (random.Range(0, 4)) {
            case 0:
                // Any byte, including zero and those outside ASCII.
                text[place] = static_cast<char>(random.Range(0, 256));
                break;
            case 1:
                // Near the end, erase stops at the last character, so the count needs no check.
                text.erase(place, random.Range(1, 30));
                break;
            case 2:
                text.insert(place, Any({"-", "2147483647", "99999999999", "\n", " ", "\r\n", "[(", "0", "SIZE 3/3\n"}));
                break;
            default:
                // substr makes a copy, so the text can be inserted into itself; up to 40
                // characters are repeated elsewhere.
                text.insert(place, text.substr(random.Range(0, static_cast<int>(text.size())), 40));
        }
        // An erase can remove all that is left, and the next pass needs a character to choose.
        if (text.empty()) return;
    }
}

}  // namespace brisklane
