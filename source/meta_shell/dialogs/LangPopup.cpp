/*
 * Lists the languages of the loaded text data and switches the game to the chosen one. Start
 * builds a row for each language, a click only notes the choice, and OnConfirm applies it while
 * the game goes back to its splash scene.
 */
#include <algorithm>

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Toggle.h"
#include "game/MetaIngameDataBridge.h"
#include "game/interfaces/LiveEvents.h"
#include "game/popups/BasePopup.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

// Lets the player choose a language, and restarts the game in it.
class LangPopup : public BasePopup {
public:
    void Start() override;
    void OnConfirm();

    Template langPanel;
    WeakRef<SceneObject> scrollContent;  // contains the rows, and is their toggle group
    WeakRef<SceneObject> confirm, confirmDisabled;

private:
    void AddRow(const LangTextData& table);
    void OnLanguageClick(const std::string& language);

    // The language ticked in the list: at first the one in use, then the last one clicked. Nothing
    // else changes until OnConfirm.
    std::string currentLang;
};
BOOST_DESCRIBE_STRUCT(LangPopup, (BasePopup), (langPanel, scrollContent, confirm, confirmDisabled, OnConfirm))

DESCRIBE_COMPONENT(LangPopup);

namespace {

// Returns the language's name in the language itself.
std::string NativeName(const LangTextData& table) {
    // A table without this text appears under its language field instead.
    const auto entry = std::ranges::find(table.keys, "strLanguageName", &TranslationData::text_id);
    return entry == table.keys.end() ? table.language : entry->text_val;
}

}  // namespace

void LangPopup::Start() {
    currentLang = LanguageManager::Instance().CurrentLanguage();
    // Without language data the list stays empty.
    if (const auto& texts = LanguageManager::Instance().LanguageData())
        for (const LangTextData& table : texts->languages) AddRow(table);
    confirm->SetActive(false);
}

void LangPopup::AddRow(const LangTextData& table) {
    SceneObject& row = *langPanel.Create(scrollContent.Get());
    row.NeedInChildren<Label>().text = NativeName(table);
    auto& toggle = row.Need<Toggle>();
    toggle.group = scrollContent->Get<ToggleGroup>();
    // Ticks the row of the language in use. This is silent and comes before the handler is added,
    // so that filling the list doesn't count as a click.
    toggle.SetOnSilently(table.language == currentLang);
    // The language is copied into the handler, which runs long after the reference to the table
    // has gone out of scope. A row that goes off because another was chosen is ignored.
    toggle.changed.Add(this, [this, language = table.language](bool on) {
        if (on) OnLanguageClick(language);
    });
}

void LangPopup::OnLanguageClick(const std::string& language) {
    if (language == currentLang) return;
    currentLang = language;
    // Compares with the language in use, not with the previous click: if the game runs in A,
    // choosing B enables the button and going back to A disables it again.
    const bool isNew = language != LanguageManager::Instance().CurrentLanguage();
    confirm->SetActive(isNew);
    confirmDisabled->SetActive(!isNew);
}

void LangPopup::OnConfirm() {
    // Set before the scenes are replaced, so that it is already true when they load.
    MetaIngameDataBridge::Instance().LangChanged = true;
    Team::Get().Reset();
    Scenes::ReplaceAll("splash");
    ClosePopup(true);
    LanguageManager::Instance().ChangeLanguage(currentLang);
}

}  // namespace brisklane
