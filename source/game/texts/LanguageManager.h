#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/core/Format.h"
#include "engine/core/Singleton.h"
#include "game/texts/LanguagesData.h"

namespace brisklane {

// Turns text ids into texts of the player's language. Languages go by the names that devices give them: "English",
// "French" ...; the choice is kept on the device.
class LanguageManager : public engine::Singleton<LanguageManager> {
public:
    const std::string& CurrentLanguage() const { return currentLanguage; }  // "Unknown" before the tables are set
    // "fr"; "en" for a language that came to the tables after this build.
    std::string_view CurrentLanguageShortCode() const;
    const std::optional<LanguagesData>& LanguageData() const { return languageData; }

    // Installs new tables and settles the language: the player's choice, else the device's, else English.
    // A table that repeats an id is refused with an ArgumentException, and the old ones stay.
    void SetLangData(LanguagesData data);
    // The tables that the game ships with, unless others are installed.
    void LoadBuiltInTexts();
    // Adds to the installed languages; an id that they have already gets the new text, unless that replaces another
    // one.
    void AppendLangData(const LanguagesData& data);
    void ChangeLanguage(std::string_view language);
    void LoadTranslatedText();

    bool IsLoaded() const { return translatedTextData.has_value(); }
    bool HasText(std::string_view key) const;
    // The English text if the player's language has none, and the id itself if it has no text at all; before any table
    // is loaded with a warning.
    std::string GetTextFromID(std::string_view key) const;

    // The text with its placeholders filled: GetFormattedText("strLevelNumber", 12).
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
    std::string currentLanguage = "Unknown";
    std::optional<Texts> translatedTextData;
};

}  // namespace brisklane
