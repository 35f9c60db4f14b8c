/*
 * Translates between popup names and numbers. Names in the enum keep their fixed numbers; any
 * other name gets the next free number when PopupNamed first sees it, and a list shared by these
 * functions remembers it for the life of the process. The templates on the disk only matter for
 * listing names and checking user input.
 */
#include "game/GamePopups.h"

#include <algorithm>
#include <boost/describe/enum_from_string.hpp>
#include <boost/describe/enum_to_string.hpp>
#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>
#include <filesystem>

#include "engine/core/Content.h"
#include "engine/core/Exception.h"
#include "engine/scene/Markup.h"

namespace brisklane {

namespace {

// The enum counts from 0 without gaps, so its size is also the first free number.
constexpr int firstNumber = boost::mp11::mp_size<boost::describe::describe_enumerators<eGamePopups>>::value;
static_assert(firstNumber == 76,
              "The numbers of these popups are fixed. Don't add names: open a new popup as PopupNamed(\"NAME\"), "
              "with a template content/templates/popups/NAME.xml.");

// Names of the other popups, in the order of their first use. Their numbers are only valid in this process: never store
// or send them.
std::vector<std::string>& Others() {
    static std::vector<std::string> names;
    return names;
}

}  // namespace

eGamePopups PopupNamed(std::string_view name) {
    eGamePopups popup = eGamePopups::NONE;
    if (boost::describe::enum_from_string(std::string(name).c_str(), popup)) return popup;
    std::vector<std::string>& others = Others();
    const auto found = std::ranges::find(others, name);
    // Taken before the insertion, which may invalidate `found`. For a new name it's the old size
    // of the list, which is the index the name is about to get: the first one becomes 76, the next
    // 77.
    const auto place = found - others.begin();
    if (found == others.end()) others.emplace_back(name);
    return static_cast<eGamePopups>(firstNumber + place);
}

std::string NameOf(eGamePopups popup) {
    // For a popup from the enum the difference is negative and wraps to a huge value, so one
    // comparison sends it to the enum's names. A number that belongs to neither gives "?".
    const auto other = static_cast<std::size_t>(static_cast<int>(popup) - firstNumber);
    return other < Others().size() ? Others()[other] : boost::describe::enum_to_string(popup, "?");
}

std::vector<std::string> PopupNames() {
    std::vector<std::string> names;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<eGamePopups>>([&names](auto popup) {
        if (popup.value != eGamePopups::NONE) names.emplace_back(popup.name);
    });
    // With an error code, a missing folder yields no files instead of throwing.
    std::error_code missing;
    std::vector<std::string> others;
    for (const auto& file :
         std::filesystem::directory_iterator(engine::Content::Root() / "templates" / "popups", missing))
        if (std::string name = file.path().stem().string(); std::ranges::find(names, name) == names.end())
            others.push_back(std::move(name));
    // Directories are listed in no particular order, so sorting makes the result repeatable.
    std::ranges::sort(others);
    names.insert(names.end(), others.begin(), others.end());
    return names;
}

eGamePopups ReadPopupName(std::string_view name) {
    // Checks the name first, because PopupNamed would accept a typing error and give it a number.
    const std::vector<std::string> names = PopupNames();
    if (std::ranges::find(names, name) == names.end())
        throw engine::FormatException("there is no popup \"" + std::string(name) + "\"; " +
                                      engine::Suggest(name, {names.begin(), names.end()}));
    return PopupNamed(name);
}

}  // namespace brisklane
