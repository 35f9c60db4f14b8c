/*
 * Declares the form for founding a team: its inputs, badge, terms and button handlers, plus the
 * private state of a request.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <string>

#include "engine/scene/Component.h"

namespace engine {
class Image;
class InputField;
}  // namespace engine

namespace brisklane {

using namespace engine;

class TeamTerms;
class TextBrisklane;

// Where the player founds a team.
class CreateClanPanel : public Component {
public:
    void SetClanBadge(const std::string& name);
    void BrowseClanBadgeBtnDelegate();
    void CreateBtnDelegate();

    Ref<InputField> clanNameInputField, clanDescInputField;
    Ref<Image> clanBadge;
    Ref<TeamTerms> terms;
    Ref<TextBrisklane> createBtnTxt;

    void Start() override;

private:
    void Create(const std::string& name);
    void Clear();

    std::string badgeName;
    bool isCreating = false;
};
// Boost.Describe knows only the members listed here, so a new field or handler that must be found
// by name has to be added. The private state is left out.
BOOST_DESCRIBE_STRUCT(CreateClanPanel, (Component),
                      (clanNameInputField, clanDescInputField, clanBadge, terms, createBtnTxt,
                       BrowseClanBadgeBtnDelegate, CreateBtnDelegate))

}  // namespace brisklane
