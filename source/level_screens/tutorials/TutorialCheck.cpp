/*
 * Checks the texts of tutorial steps one by one, and reports a bad text by throwing a
 * FormatException. Simple values are read as a trial and the result is dropped; names are compared
 * with lists that come from the content files, the boosters or the level. ReadPlaces is the shared
 * base of the checks for cells and things, and CheckSubject chooses between it and the check for
 * object names.
 */
#include "level_screens/tutorials/TutorialCheck.h"

#include <boost/algorithm/string/classification.hpp>
#include <boost/algorithm/string/split.hpp>
#include <boost/describe/enum_to_string.hpp>
#include <filesystem>
#include <set>

#include "board/level_text/LevelConfig.h"
#include "engine/core/Content.h"
#include "engine/scene/Markup.h"
#include "engine/scene/ReadText.h"
#include "game/BoostType.h"
#include "game/GamePopups.h"
#include "game/texts/TextErrors.h"
#include "level_screens/tutorials/TutorialOverlay.h"
#include "level_screens/tutorials/TutorialSubject.h"

namespace brisklane {

namespace {

using ObjectNames = std::set<std::string, std::less<>>;

// Walks the whole tree, because objects can also lie below elements of other kinds. Objects
// without a name are passed over, but their children are still visited.
void AddObjectNames(const Markup& markup, ObjectNames& names) {
    if (const std::string* name = markup.name == "object" ? markup.Find("name") : nullptr) names.insert(*name);
    for (const Markup& child : markup.children) AddObjectNames(child, names);
}

// Returns the names of all objects that a screen can have, except those that the code numbers.
ObjectNames FindObjectNames() {
    ObjectNames names;
    for (const char* folder : {"scenes", "templates", "remote", "bundles"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(Content::Root() / folder))
            if (file.path().extension() == ".xml")
                AddObjectNames(*ReadMarkup(file.path().lexically_relative(Content::Root())), names);
    // Booster names are added from the code's own list, so they are accepted even if no content
    // file has an object with such a name.
    for (const BoostKind& booster : BoostKinds()) names.insert(boost::describe::enum_to_string(booster.Type, ""));
    return names;
}

[[noreturn]] void FailPlaces(const std::string& text) {
    throw FormatException(fmt::format(
        "\"{}\" is neither cells, such as \"(3,2) (4,2)\", nor things, such as \"things WIREBLOCK\"", text));
}

// The text may be empty.
TutorialSubject ReadPlaces(const std::string& text, const LevelConfig& level) {
    const TutorialSubject subject = ReadSubject(text);
    // Each opening bracket must have produced a cell. If "(3,2) (4)" yields one cell, the count of
    // 2 brackets exposes the broken second one.
    if (!subject.object.empty() || std::ssize(subject.cells) != std::ranges::count(text, '(')) FailPlaces(text);
    const BoardData board(level.maxCols, level.maxRows);
    // Contains must come first, because the position is then used as an index into the level's
    // squares. A place inside the board still fails if its square is NONE.
    for (const Coord at : subject.cells)
        if (!board.Contains(at) || level.levelSquares[board.At(at.col, at.row)].block == SquareTypes::NONE)
            throw FormatException(fmt::format("level {} has no cell ({},{}); columns and rows are counted from 0",
                                              level.levelNumber, at.col, at.row));
    const std::set<std::string> known = ThingsIn(level);
    for (const std::string& thing : subject.things)
        if (!known.contains(thing))
            throw FormatException(fmt::format("level {} has no {}; {}", level.levelNumber, thing,
                                              Suggest(thing, {known.begin(), known.end()})));
    return subject;
}

// The comparison is exact, including upper and lower case. `known` holds only views, so the caller
// must keep the strings alive during the call.
void ExpectOneOf(const std::vector<std::string_view>& known, const std::string& text) {
    if (std::ranges::count(known, text) == 0)
        throw FormatException(fmt::format("no \"{}\"; {}", text, Suggest(text, known)));
}

}  // namespace

void CheckPosition(const std::string& text, const LevelConfig*) {
    TutorialPosition position;
    ReadText(text, position);
}

void CheckTextId(const std::string& text, const LevelConfig*) {
    if (LooksLikeTextId(text)) return;  // checked in all documents
    if (const std::string error = FindUnknownTextOrId(text); !error.empty()) throw FormatException(error);
}

void CheckSeconds(const std::string& text, const LevelConfig*) { ReadNumber(text); }

void CheckFlag(const std::string& text, const LevelConfig*) {
    bool flag = false;
    ReadText(text, flag);
}

void CheckTool(const std::string& text, const LevelConfig*) {
    std::vector<std::string_view> tools;
    for (const BoostKind& booster : BoostKinds())
        if (booster.IsInGame) tools.emplace_back(boost::describe::enum_to_string(booster.Type, ""));
    ExpectOneOf(tools, text);
}

void CheckPopup(const std::string& text, const LevelConfig*) { ReadPopupName(text); }

void CheckButton(const std::string& text, const LevelConfig*) {
    // The content files are read once, at the first call, and later calls share the names.
    static const ObjectNames known = FindObjectNames();
    std::vector<std::string> path;
    boost::split(path, text, boost::is_any_of("/"));
    // Each part of a path is looked up alone; whether one object really lies below the other isn't
    // checked. Names that end in a digit are accepted unseen, since code may number them: in
    // "Shop/Slot3" only "Shop" is looked up. The test for an empty name protects `back()`.
    for (const std::string& name : path)
        if (name.empty() || !std::isdigit(static_cast<unsigned char>(name.back())))
            ExpectOneOf({known.begin(), known.end()}, name);
}

// Needs a level, as do CheckTarget and CheckCells, because they dereference the pointer. Things
// without cells give a count of 0 and fail here too.
void CheckCell(const std::string& text, const LevelConfig* level) {
    if (ReadPlaces(text, *level).cells.size() != 1)
        throw FormatException(fmt::format("\"{}\" is not a single cell, such as \"(3,2)\"", text));
}

void CheckTarget(const std::string& text, const LevelConfig* level) {
    // ReadPlaces accepts an empty text, but a target must name something, so an empty subject is
    // refused here.
    if (ReadPlaces(text, *level) == TutorialSubject()) FailPlaces(text);
}

void CheckMovement(const std::string& text, const LevelConfig*) {
    if (text.empty()) return;
    std::vector<std::string_view> movements;
    // `movements` holds views of names inside this markup, so `hand` must live until the
    // comparison is done.
    const auto hand = ReadMarkup("figures/hand.xml");
    for (const Markup& part : hand->children)
        if (part.name == "animation") movements.push_back(*part.Find("name"));
    ExpectOneOf(movements, text);
}

void CheckCells(const std::string& text, const LevelConfig* level) { ReadPlaces(text, *level); }

void CheckObject(const std::string& text, const LevelConfig* level) {
    // Without this test, an empty text would be looked up as an object with an empty name.
    if (!text.empty()) CheckButton(text, level);
}

void CheckSubject(const std::string& text, const LevelConfig* level) {
    // A text such as "3,2", with its brackets forgotten, is read as an object. Its leading digit
    // sends it to CheckCells, whose error explains how to write cells. A real object name never
    // needs the level, so it can be checked with a null one.
    const bool isObject = !ReadSubject(text).object.empty() && !std::isdigit(static_cast<unsigned char>(text.front()));
    isObject ? CheckButton(text, level) : CheckCells(text, level);
}

}  // namespace brisklane
