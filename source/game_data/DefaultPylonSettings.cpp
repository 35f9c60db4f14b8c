#include "game_data/DefaultPylonSettings.h"

#include <boost/algorithm/string/classification.hpp>
#include <boost/algorithm/string/predicate.hpp>

#include "engine/core/Records.h"

namespace brisklane {
namespace {

bool IsBlank(const std::string& text) { return boost::algorithm::all(text, boost::algorithm::is_space()); }

}  // namespace

void DefaultPylonSettings::MergeSettings(const DefaultPylonSettings& other) {
    using Members = boost::describe::describe_members<DefaultPylonSettings, boost::describe::mod_public>;
    boost::mp11::mp_for_each<Members>([&](auto member) {
        const auto& given = other.*member.pointer;
        if constexpr (std::is_same_v<decltype(given), const std::string&>)
            if (IsBlank(given)) return;
        this->*member.pointer = given;
    });
}

GamedataIdentifier DefaultPylonSettings::MakeForcedGamedataIdentifier() const {
    return IsBlank(ForcedGamedataReference) ? GamedataIdentifier() : GamedataIdentifier{Game, ForcedGamedataReference};
}

}  // namespace brisklane

RECORD_JSON(brisklane::DefaultPylonSettings)
