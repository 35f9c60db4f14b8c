#include "bake/TextBaker.h"

#include <algorithm>
#include <array>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <vector>

#include "bake/Output.h"
#include "game/texts/Languages.h"
#include "game/texts/Placeholders.h"

namespace {

namespace files = std::filesystem;
using Json = nlohmann::ordered_json;

using brisklane::Language;
using brisklane::languages;

class TextTables {
public:
    void Add(const files::path& file) {
        // The parser silently keeps the last of two equal keys. So check the keys while it reads them.
        const auto claimIds = [&](int depth, Json::parse_event_t event, Json& key) {
            if (depth != 1 || event != Json::parse_event_t::key) return true;
            const auto [owner, isNew] = owners.emplace(key, file.filename().string());
            if (!isNew) Fail(file, key, "is defined in " + owner->second + " already");
            return true;
        };
        std::ifstream stream(file);
        const Json texts = Json::parse(stream, claimIds);
        for (const auto& [id, translations] : texts.items()) Add(file, id, translations);
    }

    Json Result() const {
        Json result;
        for (std::size_t index = 0; index < languages.size(); ++index)
            result["languages"].push_back({{"language", languages[index].name}, {"keys", tables[index]}});
        return result;
    }

private:
    std::map<std::string, std::string> owners;
    std::array<Json, languages.size()> tables;

    void Add(const files::path& file, const std::string& id, const Json& translations) {
        if (!translations.contains("en")) Fail(file, id, "has no English text");
        for (const auto& [code, text] : translations.items())
            if (std::ranges::find(languages, std::string_view(code), &Language::code) == languages.end())
                Fail(file, id, "has a text in the unknown language " + code);

        const std::string english = translations["en"];
        for (std::size_t index = 0; index < languages.size(); ++index) {
            const std::string text = translations.value(std::string(languages[index].code), english);
            if (brisklane::PlaceholdersIn(text) != brisklane::PlaceholdersIn(english))
                Fail(file, id, "needs the same placeholders in " + std::string(languages[index].name));
            tables[index].push_back({{"text_id", id}, {"text_val", text}});
        }
    }

    [[noreturn]] static void Fail(const files::path& file, const std::string& id, const std::string& problem) {
        throw std::runtime_error(file.string() + ": " + id + " " + problem);
    }
};

}  // namespace

std::string MergeTexts(const std::vector<files::path>& paths) {
    TextTables tables;
    for (const files::path& path : paths) {
        try {
            tables.Add(path);
        } catch (const Json::exception& error) {
            throw std::runtime_error(path.string() + ": " + error.what());
        }
    }
    return tables.Result().dump();
}

void BakeTexts(const files::path& content, const files::path& output) {
    std::vector<files::path> paths;
    for (const auto& file : files::directory_iterator(content / "texts"))
        if (file.path().extension() == ".json") paths.push_back(file.path());
    std::ranges::sort(paths);
    WriteIfChanged(output / "configs/LANGUAGES_CONFIG.json", MergeTexts(paths));
}
