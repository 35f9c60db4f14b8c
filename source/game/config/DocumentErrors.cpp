#include "game/config/DocumentErrors.h"

#include <algorithm>
#include <boost/algorithm/string/classification.hpp>
#include <boost/algorithm/string/predicate.hpp>
#include <boost/algorithm/string/split.hpp>
#include <fmt/ranges.h>
#include <iterator>
#include <optional>
#include <set>
#include <sstream>

#include "engine/core/Content.h"
#include "engine/core/Records.h"
#include "engine/core/SourceFiles.h"
#include "engine/core/Suggest.h"
#include "engine/core/WarningCollector.h"
#include "engine/data/Files.h"
#include "engine/draw/Sprite.h"
#include "game/config/ConfigManager.h"
#include "game/config/Documents.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"
#include "game/texts/Languages.h"
#include "game/texts/TextErrors.h"

namespace brisklane {

namespace {

using Errors = std::vector<std::string>;
using Texts = std::map<std::string, std::string>;

// Returns what the game reads from the text, or no value if the game doesn't know the document.
std::optional<Value> ParseDocument(const std::string& key, const std::string& text) {
    std::optional<Value> parsed;
    const auto read = [&](const auto& document) {
        if (key == document.key) parsed = ToValue(document.Read(text));
    };
    std::apply([&](const auto&... document) { (read(document), ...); }, allDocuments);
    for (const DocumentLoader& document : DocumentLoader::All())
        if (key == document.key) parsed = document.parse(text);
    return parsed;
}

// Calls `inspect` for each part of a document, with its path and the same part of `other` (`nullptr` if missing).
// Visits the members of a part only if `inspect` returns true.
template <class Inspect>
void Compare(const Value& part, const Value* other, const std::string& path, const Inspect& inspect) {
    if (!inspect(path, part, other)) return;
    const std::string begin = path.empty() ? "" : path + ".";
    if (const auto* members = part.As<Value::Map>()) {
        const auto* others = other->As<Value::Map>();
        for (const auto& [name, member] : *members)
            Compare(member, others ? others->Find(name) : nullptr, begin + name, inspect);
    } else if (const auto* items = part.As<Value::List>()) {
        const auto* others = other->As<Value::List>();
        for (std::size_t index = 0; index < items->size(); ++index)
            Compare((*items)[index], others && index < others->size() ? &(*others)[index] : nullptr,
                    begin + std::to_string(index), inspect);
    }
}

// These members may be missing, because 0 or an empty value means that there is none. Everything else would count as 0
// or "off" without anybody noticing.
constexpr std::string_view optionalMembers[] = {
    // rewards
    "CoinReward", "Boosters", "InfiniteBoosters", "SuppliesReward", "InfiniteLivesDuration",
    // products and offers
    "ItemContent", "ComboRewardData", "PackTag", "AddressableKey", "StrikeProductIDAndroid", "StrikeProductIDIos",
    "BannerText",
    // boosters that players choose before a level
    "Tooltip",
    // help, news, campaigns
    "Scale", "RewardList", "TopicSubTitle", "button"};

// Returns the path without the indexes of list items: "BoosterList.Cost" for "BoosterList.3.Cost".
std::string WithoutIndexes(const std::string& path) {
    std::string names;
    std::istringstream parts(path);
    for (std::string part; std::getline(parts, part, '.');)
        if (part.find_first_not_of("0123456789") != part.npos) names += (names.empty() ? "" : ".") + part;
    return names;
}

// Finds members that the game reads, but that are not in the document. Items of a list may lack a member if all of them
// do, because documents for older releases don't have all members.
Errors FindMissingMembers(const Value& given, const Value& read) {
    std::set<std::string> known;
    Compare(given, &given, "", [&known](const std::string& path, const Value&, const Value*) {
        known.insert(WithoutIndexes(path));
        return true;
    });
    std::map<std::string, std::vector<std::string>> missing;  // by the object that lacks them
    Compare(read, &given, "", [&](const std::string& path, const Value& part, const Value* there) {
        if (there || part.IsNone()) return there != nullptr;
        const std::size_t dot = path.rfind('.');
        const std::string name = path.substr(dot + 1), general = WithoutIndexes(path);
        const bool isOptional = std::ranges::count(optionalMembers, name) > 0;
        if (!isOptional && (general == path || known.contains(general)))
            missing[dot == path.npos ? "" : path.substr(0, dot)].push_back(name);
        return false;
    });
    Errors errors;
    for (const auto& [object, names] : missing)
        errors.push_back(
            fmt::format("{} is incomplete: add {}", object.empty() ? "the document" : object, fmt::join(names, ", ")));
    return errors;
}

// `read` returns what the game reads from the text.
Errors FindFormatErrors(const std::string& text, const std::function<Value(const std::string& text)>& read) {
    try {
        const Value given = ParseObject(text);
        WarningCollector warnings;
        const Value parsed = read(text);
        Errors errors = std::move(warnings.messages);
        std::set<std::string_view> known;
        Compare(parsed, &parsed, "", [&known](const std::string&, const Value& part, const Value*) {
            if (const auto* members = part.As<Value::Map>())
                for (const auto& [name, member] : *members) known.insert(name);
            return true;
        });
        Compare(given, &parsed, "", [&](const std::string& path, const Value& part, const Value* there) {
            if (!there)
                errors.push_back(fmt::format("{}: the game doesn't read this; {}", path,
                                             Suggest(path.substr(path.rfind('.') + 1), {known.begin(), known.end()})));
            if (there && part.IsNone() && !there->IsNone()) errors.push_back(path + ": null is not allowed here");
            return there != nullptr;
        });
        std::ranges::move(FindMissingMembers(given, parsed), std::back_inserter(errors));
        return errors;
    } catch (const Exception& error) {
        return {error.what()};
    }
}

Errors FindErrorsInDocument(const std::string& key, const std::string& text) {
    if (!Content::Exists("configs/" + key + ".json")) return {"the game has no such document"};
    Errors errors = FindFormatErrors(text, [&key](const std::string& whole) {
        std::optional<Value> parsed = ParseDocument(key, whole);
        return parsed ? std::move(*parsed) : throw FormatException("the game has no such document");
    });
    if (key == documentOf<LanguagesData>.key && errors.empty()) errors = FindTextErrors(FromJson<LanguagesData>(text));
    return errors;
}

// --- values that are wrong in any document

std::optional<double> NumberIn(const Value& value) {
    if (const auto* whole = value.As<std::int64_t>()) return static_cast<double>(*whole);
    if (const auto* real = value.As<double>()) return *real;
    return {};
}

// True if the value is in seconds. "Duration" at the top level is the length of a season, in days.
bool IsDuration(const std::string& path) {
    return path != "Duration" && (path.ends_with("Duration") || path.ends_with("Duartion"));
}

// Members with the id of a text, or with the text itself.
constexpr std::string_view textMembers[] = {"BoosterList.Title",    "BoosterList.Description",
                                            "BoosterList.Tooltip",  "IAPItemsList.TitleStringId",
                                            "IAPItemsList.PackTag", "Tasks.TextId",
                                            "SpeechTextId",         "Quests.TitleTextId",
                                            "Quests.InfoTextId",    "Topics.TopicTitle",
                                            "Topics.TopicSubTitle", "ItemList.ItemValue"};

std::string FindUnknownCountry(const std::string& code) {
    std::string expected = "GB";
    std::istringstream countries(Content::Text("countries/CountryCSV").value_or(""));
    for (std::string line; std::getline(countries, line);) {
        std::vector<std::string> names;  // the code first
        boost::split(names, line, boost::is_any_of(","));
        if (names.front() == code) return "";
        if (std::ranges::any_of(names, [&code](const auto& name) { return boost::iequals(name, code); }))
            expected = names.front();
    }
    return fmt::format("expected the code of a country, such as {}", expected);
}

// Returns an error if a member only allows certain words, and this isn't one of them.
std::string FindUnknownWord(std::string_view member, const std::string& word) {
    std::vector<std::string_view> words;
    if (member.ends_with("Language") || member.ends_with("Langauge")) {
        for (const Language& language : languages) words.push_back(language.name);
    } else if (word.empty()) {
        return "";  // for all players
    } else if (member.ends_with("SpenderBrackets")) {
        words = {"spender", "non_spender", "low_spender", "medium_spender", "high_spender"};
    } else if (member.ends_with("UserSegment")) {
        boost::mp11::mp_for_each<boost::describe::describe_enumerators<eUserSegment>>(
            [&words](auto segment) { words.push_back(segment.name); });
    }
    return words.empty() || std::ranges::count(words, word) > 0 ? "" : Suggest(word, words);
}

// Returns an error if players wouldn't get a booster of a reward, or could never use it.
std::string FindUselessBooster(const Value::Map& booster, bool isFreeForATime) {
    const char* amount = isFreeForATime ? "Duration" : "Count";
    const Value* given = booster.Find(amount);
    if (!given || NumberIn(*given) < 1) return fmt::format("players would get nothing; {} must be at least 1", amount);
    BoostType type{};
    if (const Value* named = booster.Find("BoosterType")) ReadInto(type, *named, JsonRules::Settings);
    std::set<int> useful;
    for (const BoostKind& kind : BoostKinds())
        if (LoadedGameConfigurations::Instance().boosterConfig->Find(kind.Type) && !(isFreeForATime && kind.IsInGame))
            useful.insert(static_cast<int>(kind.Type));
    if (useful.contains(static_cast<int>(type))) return "";
    return fmt::format("players could never use this; the BoosterType must be one of {}", fmt::join(useful, ", "));
}

std::string FindInvalidValue(const std::string& path, const Value& value) {
    constexpr double minute = 60, year = 366 * 86400;
    const double number = NumberIn(value).value_or(0);
    if (number < -1) return "the value can't be negative";  // -1 means "no value" in some documents
    if (IsDuration(path) && number > 0 && (number < minute || number > year))
        return "durations are in seconds, from a minute to a year";
    const std::string name = WithoutIndexes(path);
    const auto* booster = value.As<Value::Map>();
    if (booster && name.ends_with("Boosters")) return FindUselessBooster(*booster, name.ends_with("InfiniteBoosters"));
    const auto* text = value.As<std::string>();
    if (!text) return "";
    const auto isName = [&name](std::string_view end) { return name.ends_with(end); };
    if (name.ends_with("Countries")) return FindUnknownCountry(*text);
    if (const std::string error = FindUnknownWord(name, *text); !error.empty()) return error;
    if (std::ranges::any_of(textMembers, isName) && !(text->empty() && std::ranges::any_of(optionalMembers, isName)))
        return FindUnknownTextOrId(*text);
    return LooksLikeTextId(*text) ? FindUnknownText(*text) : "";
}

Errors FindInvalidValues(const Value& document) {
    Errors errors;
    Compare(document, &document, "", [&errors](const std::string& path, const Value& part, const Value*) {
        if (const std::string problem = FindInvalidValue(path, part); !problem.empty())
            errors.push_back(fmt::format("{} is {}: {}", path, WriteJson(part), problem));
        return true;
    });
    return errors;
}

// Finds new texts that players would never see, because neither the game nor a document uses their ids. An id also
// counts as used if it starts with a string in a document, because the game builds some ids by adding a suffix.
Errors FindUnusedTexts(const std::string& texts, const Texts& documents) {
    const std::string key = documentOf<LanguagesData>.key;
    const auto ofGame = BuiltInTexts();
    std::set<std::string> hidden;
    std::vector<std::string> named;
    for (const auto& [name, text] : documents) {
        if (name == key) continue;
        const Value document = ParseJson(text);
        Compare(document, &document, "", [&named](const std::string&, const Value& part, const Value*) {
            if (const auto* id = part.As<std::string>(); id && !id->empty()) named.push_back(*id);
            return true;
        });
    }
    for (const LangTextData& table : FromJson<LanguagesData>(texts).languages)
        for (const TranslationData& text : table.keys)
            if (!ofGame.contains(text.text_id) &&
                std::ranges::none_of(named, [&text](const auto& begin) { return text.text_id.starts_with(begin); }))
                hidden.insert(text.text_id);
    if (hidden.empty()) return {};
    return {fmt::format("{}.json: the game never shows {}", key, fmt::join(hidden, ", "))};
}

// Returns the bundle that players would get: the published files of a folder and the documents next to it, or the
// built-in files of the folder.
ConfigManager::TextAssets BundleOf(const std::string& folder, const Texts& published) {
    return [folder, published](std::string_view name) {
        for (const std::string& path : {fmt::format("{}/{}.txt", folder, name), fmt::format("{}.json", name)})
            if (const auto text = published.find(path); text != published.end()) return std::optional(text->second);
        return Content::Text(fmt::format("{}/{}", folder, name));
    };
}

// Loads everything that players would have, and returns all warnings.
Errors FindLoadWarnings(const Texts& documents, const Texts& published) {
    Errors errors;
    const auto inspect = [&errors](const std::string& prefix, const auto& work) {
        WarningCollector warnings;
        CatchAndLog("checking the document", work);
        for (const std::string& problem : warnings.messages) errors.push_back(prefix + problem);
    };
    ConfigManager& manager = ConfigManager::Instance();
    manager.ClearGameData();
    for (const auto& [key, text] : documents) manager.AddGameData(key, std::make_unique<std::istringstream>(text));
    manager.SetAssetBundle(BundleOf("levels", published));
    LocalDataManager::Instance().LoadLevelAssets(BundleOf("levels", published));
    LocalDataManager::Instance().LoadStageAssets(BundleOf("stages", published));
    inspect("", [&manager] {
        manager.InitConfigManager();
        LanguageManager::Instance().ChangeLanguage("English");  // the only language that must have all texts
    });
    for (const auto& [key, text] : documents) {
        if (key == documentOf<LanguagesData>.key) continue;  // also has texts for other versions of the game
        inspect(key + ".json: ", [&text = text] {
            for (const std::string& problem : FindInvalidValues(ParseJson(text))) LogWarning("{}", problem);
        });
    }
    for (const auto& [key, check] : DocumentCheck::All()) inspect(key + ".json: ", check);
    return errors;
}

}  // namespace

void CheckText(const std::string& id) {
    if (const std::string error = FindUnknownText(id); !error.empty()) LogWarning("{}", error);
}

void CheckImage(const std::string& name) { engine::Sprite{name}; }  // logs a warning if the image is missing

bool CheckLevels(int first, int last, bool mainProgression) {
    for (int level = first; level <= last; ++level)
        if (!LocalDataManager::Instance().GetLevelTextAsset(level, mainProgression)) {
            LogWarning("{}/{}.txt is missing", mainProgression ? "levels" : "stages", level);
            return false;
        }
    return true;
}

std::vector<std::string> FindUnreachableFeatures(const std::filesystem::path& folder) {
    const int last = LoadedGameConfigurations::Instance().miscellaneousConfigs->MaxLevels;
    std::vector<std::string> places;
    for (const auto& entry : SourceFiles(folder)) {
        if (entry.path().extension() != ".json") continue;
        const JsonSource source(entry.path().filename(), ReadFile(entry.path()).value_or(""));
        Compare(source.value, &source.value, "", [&](const std::string& path, const Value& part, const Value*) {
            // A feature can also open after the last level.
            if ((path.ends_with("UnlockLevel") || path.ends_with("MinLevel")) && NumberIn(part) > last + 1)
                places.push_back(
                    source.Locate(fmt::format("{} is {}, but the last level is {}", path, WriteJson(part), last)));
            return true;
        });
    }
    return places;
}

std::vector<std::string> FindErrorsInOtherFiles(const std::filesystem::path& content) {
    Errors all;
    for (const auto& [path, read] : FileCheck::All()) {
        const auto text = ReadFile(content / path);
        if (!text) continue;
        try {
            const JsonSource source(path, *text);
            Errors errors = FindFormatErrors(*text, read);
            std::ranges::move(FindInvalidValues(source.value), std::back_inserter(errors));
            for (const std::string& error : errors) all.push_back(source.Locate(error));
        } catch (const JsonError& error) {
            all.emplace_back(error.what());
        }
    }
    return all;
}

std::vector<std::string> FindDocumentErrors(const std::filesystem::path& folder, const Texts& published) {
    Errors all;
    std::string newTexts;
    Texts documents;  // without ".json" in the keys
    std::map<std::string, JsonSource> sources;
    std::vector<std::filesystem::directory_entry> entries;
    if (!folder.empty()) entries = SourceFiles(folder);
    for (const auto& entry : entries) {
        const std::string name = entry.path().filename(), key = entry.path().stem();
        Errors errors;
        if (entry.is_directory()) {
            if (name != "levels" && name != "stages" && name != "season_pass")
                errors.push_back("unknown folder: the game only reads levels, stages and season_pass");
        } else if (entry.path().extension() == ".json") {
            const std::string text = ReadFile(entry.path()).value_or("");
            documents[key] = text;
            try {
                JsonSource source(name, text);
                errors = FindErrorsInDocument(key, text);
                if (key == documentOf<LanguagesData>.key)
                    newTexts = text;  // errors name the text, but not its place
                else
                    sources.emplace(name, std::move(source));
            } catch (const JsonError& error) {
                all.emplace_back(error.what());
            }
        } else if (entry.path().extension() != ".md") {
            errors.push_back("unknown file type: expected a .json document, or a level in a folder named levels");
        }
        for (const std::string& problem : errors) all.push_back(name + ": " + problem);
    }
    for (const auto& [path, text] : published)
        if (path.ends_with(".json")) documents[path.substr(0, path.rfind('.'))] = text;
    if (all.empty() && !(documents.empty() && published.empty())) {
        all = FindLoadWarnings(documents, published);
        if (!newTexts.empty()) std::ranges::move(FindUnusedTexts(newTexts, documents), std::back_inserter(all));
    }
    for (std::string& error : all) {
        const std::string name = error.substr(0, error.find(": "));
        if (const auto source = sources.find(name); source != sources.end())
            error = source->second.Locate(error.substr(name.size() + 2));
    }
    std::ranges::sort(all);
    return all;
}

}  // namespace brisklane
