#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Json.h"
#include "engine/core/Singleton.h"
#include "game/config/ConfigRecord.h"

namespace brisklane {

// How LoadedGameConfigurations reads the documents that it doesn't know itself.
struct DocumentOfRoom {
    std::string key;
    std::function<void(const std::string& text)> read;
    // What the record makes of the text, without keeping it.
    std::function<engine::Value(const std::string& text)> understand;

    static std::vector<DocumentOfRoom>& All();
};

// What the game would make of a document that its author can't mean. The room whose rules leave a part out says so, in
// warnings, once all documents are there:
//
//     const DocumentCheck check("STREET_SALE_CONFIG", [] { ... LogWarning("nobody sells {}", product); });
//
// It is asked before documents are published (DocumentFaults.h). Players with such a document go without that part.
class DocumentCheck {
public:
    DocumentCheck(std::string key, std::function<void()> check) { All().emplace(std::move(key), std::move(check)); }
    static std::multimap<std::string, std::function<void()>>& All();
};

// A configuration document that belongs to one room, which names it beside its record:
//
//     inline OwnDocument<StreetSaleConfigData> streetSaleConfig("STREET_SALE_CONFIG");
//
// It is read with all others; none before that.
template <class T>
class OwnDocument : public ConfigRecord<T> {
public:
    explicit OwnDocument(std::string key, engine::JsonRules rules = engine::JsonRules::General)
        : forget([this] { *this = ConfigRecord<T>(); }) {
        DocumentOfRoom::All().push_back(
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
