/*
 * Merges JSON files of translations into one document with a table for each language. BakeTexts()
 * collects the files, MergeTexts() feeds them to a single TextTables object, and that checks each
 * id before it adds the text to all tables. The tables therefore have the same ids in the same
 * order. The first problem ends the merge with an exception, so nothing is written.
 */
#include "bake/TextBaker.h"

#include <algorithm>
#include <array>
#include <map>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <vector>

#include "bake/Output.h"
#include "engine/core/Json.h"
#include "engine/core/SourceFiles.h"
#include "game/texts/Languages.h"

namespace {

namespace files = std::filesystem;
using Json = nlohmann::ordered_json;

using brisklane::Language;
using brisklane::languages;

class TextTables {
public:
    void Add(const files::path& file) {
        const std::string text = ReadWholeFile(file);
        const engine::JsonSource source(file.string(), text);
        const Json texts = Json::parse(text);
        // Json is the ordered variant, so the tables keep the order of the files instead of
        // sorting by id.
        for (const auto& [id, translations] : texts.items()) {
            const auto [owner, isNew] = owners.emplace(id, file.filename().string());
            if (!isNew) Fail(source, id, "is defined in " + owner->second + " already");
            Add(source, id, translations);
        }
    }

    Json Result() const {
        Json result;
        for (std::size_t index = 0; index < languages.size(); ++index)
            result["languages"].push_back({{"language", languages[index].name}, {"keys", tables[index]}});
        return result;
    }

private:
    // Maps each id to the name of the file that defined it first, for the error message about a
    // second one.
    std::map<std::string, std::string> owners;
    std::array<Json, languages.size()> tables;

    void Add(const engine::JsonSource& source, const std::string& id, const Json& translations) {
        if (!translations.contains("en")) Fail(source, id, "has no English text");
        // An unknown code would otherwise go unnoticed, because the loop below only looks up known
        // languages.
        for (const auto& [code, text] : translations.items())
            if (std::ranges::find(languages, std::string_view(code), &Language::code) == languages.end())
                Fail(source, id + "." + code, "is in an unknown language");

        const std::string english = translations["en"];
        for (std::size_t index = 0; index < languages.size(); ++index) {
            const std::string text = translations.value(std::string(languages[index].code), english);
            tables[index].push_back({{"text_id", id}, {"text_val", text}});
        }
    }

    [[noreturn]] static void Fail(const engine::JsonSource& source, const std::string& part,
                                  const std::string& problem) {
        throw std::runtime_error(source.Locate(part + " " + problem));
    }
};

}  // namespace

std::string MergeTexts(const std::vector<files::path>& paths) {
    TextTables tables;
    for (const files::path& path : paths) {
        try {
            // Errors from the JSON library don't name the file, so it is added here. Those from
            // Fail() have another type and pass through unchanged.
            tables.Add(path);
        } catch (const Json::exception& error) {
            throw std::runtime_error(path.string() + ": " + error.what());
        }
    }
    return tables.Result().dump();
}

void BakeTexts(const files::path& content, const files::path& output) {
    std::vector<files::path> paths;
    for (const auto& file : engine::SourceFiles(content / "texts"))
        if (file.path().extension() == ".json") paths.push_back(file.path());
    WriteIfChanged(output / "configs/LANGUAGES_CONFIG.json", MergeTexts(paths));
}
