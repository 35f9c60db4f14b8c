#pragma once

#include <string>

#include "engine/ui/RecyclingList.h"

namespace brisklane {

using namespace engine;

class TextBrisklane;

// Finds teams by a part of their names.
class SearchClanPanel : public Component {
public:
    // Begins with an empty search.
    void UpdatePanel();
    void SearchBtnDelegate();
    void ClearNameBtnDelegate() { UpdatePanel(); }

    WeakRef<InputField> clanNameInputField;
    WeakRef<SceneObject> searchIcon;  // while there is nothing else to see
    WeakRef<TextBrisklane> statusTxt;
    WeakRef<RecyclingList> listContents;
    Template clanListItemPanelPrefab;

private:
    void Tell(const std::string& textId);

    std::string lastSearchText;
};
BOOST_DESCRIBE_STRUCT(SearchClanPanel, (Component),
                      (clanNameInputField, searchIcon, statusTxt, listContents, clanListItemPanelPrefab,
                       SearchBtnDelegate, ClearNameBtnDelegate))

}  // namespace brisklane
