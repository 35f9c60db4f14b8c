#include "board/level_text/SaveBoard.h"

#include "board/LevelManager.h"
#include "board/features/SpecialItemPrefab.h"
#include "board/level_text/Fields.h"
#include "engine/core/Exception.h"

namespace brisklane {

namespace {

int Number(SquareTypes type) { return static_cast<int>(type); }

std::string CellToken(const Square& square) {
    const CellKind& kind = KindOf(square.Type());
    if (kind.object != CellKind::Object::None)
        throw engine::Exception("a board with objects on several cells can't be saved");
    const char* const apart = Number(square.Type()) > 9 ? ":" : "";
    if (kind.laid == CellKind::Laid::AsGround)
        return fmt::format("{}{}0", Number(square.Blocks() > 1 ? SquareTypes::DOUBLEBLOCK : square.Type()), apart);
    const std::string token = fmt::format("{}{}{}", Number(SquareTypes::EMPTY), apart, Number(square.Type()));
    return kind.usualLayers ? fmt::format("{}{}{}", token, apart, square.Blocks() - 1) : token;
}

std::string PieceToken(const Item* item) {
    if (!item) return fmt::format("{},0", static_cast<int>(ItemsTypes::EMPTY));
    const int type = static_cast<int>(item->currentType);
    if (item->currentType == ItemsTypes::INGREDIENT)
        return fmt::format("{},{}", type, item->COLOR - GetIngredientColor(TargetType::INGREDIENT1));
    if (const SpecialItemPrefab* special = item->siInst.get())
        return fmt::format("{},{},{},{}", type, special->prefabIndx, special->TopLayer(),
                           std::max(special->layers.back().matchColor, 0));
    return fmt::format("{},{}", type, std::max(item->COLOR, 0));
}

std::string OpenGoals(const LevelConfig& text) {
    LevelConfig open(false);
    for (TargetData goal : text.targets) {
        goal.count = goal.left;
        if (goal.count > 0) open.targets.push_back(goal);
    }
    return (open.targets.empty() ? text : open).GetTargetsCSV();
}

}  // namespace

std::string SaveBoard(const LevelManager& level) {
    std::string saved;
    const std::string source = level.FetchLevelText().value_or("");
    for (std::string_view line : Split(source, '\n')) {
        line = Trim(line);
        if (line.empty()) continue;
        if (line.front() >= '0' && line.front() <= '9') break;  // the first row of the board
        if (line.starts_with("LIMIT "))
            saved += fmt::format("LIMIT {}/{}\n", static_cast<int>(level.LC.limitType), level.Limit);
        else if (line.starts_with("TARGETS "))
            saved += fmt::format("TARGETS {}\n", OpenGoals(level.LC));
        else
            saved += fmt::format("{}\n", line);
    }
    const auto addRows = [&](auto token) {
        for (int row = 0; row < level.LC.maxRows; ++row)
            for (int col = 0; col < level.LC.maxCols; ++col)
                saved += token(*level.GetSquare(col, row)) + (col + 1 < level.LC.maxCols ? " " : "\n");
    };
    addRows(CellToken);
    addRows([](const Square& square) { return PieceToken(square.item.Get()); });
    return saved;
}

}  // namespace brisklane
