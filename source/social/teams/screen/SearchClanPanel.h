/*
 * Declares the panel for finding a team by name, with its input, status text and list of results.
 */
#pragma once

#include <string>

#include "engine/core/Task.h"
#include "engine/ui/RecyclingList.h"

namespace brisklane {

using namespace engine;

class TextBrisklane;

class SearchClanPanel : public Component {
public:
    // Clears the search.
    void UpdatePanel();
    void SearchBtnDelegate();
    void ClearNameBtnDelegate() { UpdatePanel(); }

    WeakRef<InputField> clanNameInputField;
    WeakRef<SceneObject> searchIcon;
    WeakRef<TextBrisklane> statusTxt;
    WeakRef<RecyclingList> listContents;
    Template clanListItemPanelPrefab;

private:
    static Task<> Search(WeakRef<SearchClanPanel> panel, std::string text);
    void ShowStatus(const std::string& textId);

    // The search that is running or shown. It is empty after a reset or a failed request, so the
    // same text can then be sent again.
    std::string lastSearchText;
};
BOOST_DESCRIBE_STRUCT(SearchClanPanel, (Component),
                      (clanNameInputField, searchIcon, statusTxt, listContents, clanListItemPanelPrefab,
                       SearchBtnDelegate, ClearNameBtnDelegate))

}  // namespace brisklane
