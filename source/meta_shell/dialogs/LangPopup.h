#pragma once

#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

struct LangTextData;

// Lets the player choose the language. The game starts anew in it.
class LangPopup : public BasePopup {
public:
    void Start() override;
    void OnConfirm();

    Template langPanel;              // a row
    Ref<SceneObject> scrollContent;  // holds the rows and is their toggle group
    Ref<SceneObject> confirm, confirmDisabled;

private:
    void AddRow(const LangTextData& table);
    void OnLanguageClick(const std::string& language);

    std::string currentLang;
};
BOOST_DESCRIBE_STRUCT(LangPopup, (BasePopup), (langPanel, scrollContent, confirm, confirmDisabled, OnConfirm))

}  // namespace brisklane
