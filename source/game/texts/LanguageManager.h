#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

#include "engine/core/Format.h"
#include "engine/core/Singleton.h"
#include "game/texts/LanguagesData.h"

namespace brisklane {

// Translates text ids into the player's language. Languages are named as on the device: "English", "French" and so on.
// The player's choice is stored on the device.
class LanguageManager : public engine::Singleton<LanguageManager> {
public:
    static constexpr const char* chosenLanguage = "UserLanguage";  // in the preferences

    const std::string& CurrentLanguage() const { return currentLanguage; }  // "Unknown" until texts are loaded
    // For example "fr". Returns "en" if the language was added after this version of the game.
    std::string_view CurrentLanguageShortCode() const;
    const std::optional<LanguagesData>& LanguageData() const { return languageData; }

    // Replaces all texts. Then selects the language that the player has chosen, or the device's language, or English.
    // Throws ArgumentException and keeps the old texts if an id occurs twice.
    void SetLangData(LanguagesData data);
    // Loads the built-in texts if no texts are loaded yet.
    void LoadBuiltInTexts();
    // True if nothing has changed since `LoadBuiltInTexts`.
    bool HasOnlyBuiltInTexts() const { return hasOnlyBuiltInTexts; }
    // Adds texts to the loaded languages, and replaces texts with the same id, unless the `replaces` of the new text
    // differs from the current one.
    void AppendLangData(const LanguagesData& data);
    void ChangeLanguage(std::string_view language);
    // Until the process ends or the player chooses another language, this one replaces the stored choice.
    void OverrideLanguage(std::string language) { override = std::move(language); }
    bool IsOverridden() const { return override.has_value(); }
    void LoadTranslatedText();

    bool IsLoaded() const { return translatedTextData.has_value(); }
    bool HasText(std::string_view key) const;
    // Returns the text in the player's language. If there is none, returns the English text or the id. Logs a warning
    // if no texts are loaded yet.
    std::string GetTextFromID(std::string_view key) const;

    template <class... Args>
    std::string GetFormattedText(std::string_view key, const Args&... args) const {
        return engine::Format(GetTextFromID(key), args...);
    }

private:
    struct TextHash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    using Texts = std::unordered_map<std::string, std::string, TextHash, std::equal_to<>>;

    static const LangTextData* FindTable(const LanguagesData& data, std::string_view language);
    static Texts ReadTable(const LangTextData& table);

    std::optional<LanguagesData> languageData;
    bool hasOnlyBuiltInTexts = false;
    std::string currentLanguage = "Unknown";
    std::optional<std::string> override;
    std::optional<Texts> translatedTextData;
};

}  // namespace brisklane
