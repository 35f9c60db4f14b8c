#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Json.h"
#include "engine/core/Singleton.h"
#include "game/config/ConfigRecord.h"

namespace brisklane {

// Tells LoadedGameConfigurations how to read a document that belongs to another module.
struct DocumentLoader {
    std::string key;
    std::function<void(const std::string& text)> read;
    // Parses the text and returns the result without storing it.
    std::function<engine::Value(const std::string& text)> parse;

    static std::vector<DocumentLoader>& All();
};

// A check that runs before documents are published (see DocumentErrors.h). It logs a warning for each part of a
// document that the game would ignore, because such a part is probably a mistake:
//
//     const DocumentCheck check("STREET_SALE_CONFIG", [] { ... LogWarning("unknown product {}", product); });
//
// The check runs when all documents are loaded, so it may compare them with each other.
class DocumentCheck {
public:
    DocumentCheck(std::string key, std::function<void()> check) { All().emplace(std::move(key), std::move(check)); }
    static std::multimap<std::string, std::function<void()>>& All();
};

// A configuration document that only one module uses. Declare it next to its struct, and define it in the source file:
//
//     OwnDocument<StreetSaleConfigData> streetSaleConfig("STREET_SALE_CONFIG");
//
// It is empty until LoadedGameConfigurations loads all documents.
template <class T>
class OwnDocument : public ConfigRecord<T> {
public:
    explicit OwnDocument(std::string key, engine::JsonRules rules = engine::JsonRules::General)
        : forget([this] { *this = ConfigRecord<T>(); }) {
        DocumentLoader::All().push_back(
            {std::move(key),
             [this, rules](const std::string& text) { *this = ConfigRecord(engine::FromJson<T>(text, rules)); },
             [rules](const std::string& text) { return engine::ToValue(engine::FromJson<T>(text, rules)); }});
    }
    OwnDocument(const OwnDocument&) = delete;
    using ConfigRecord<T>::operator=;

private:
    engine::OnProcessReset forget;
};

}  // namespace brisklane
