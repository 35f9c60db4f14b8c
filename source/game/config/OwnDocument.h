#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Json.h"
#include "engine/core/Singleton.h"
#include "game/config/ConfigRecord.h"

namespace brisklane {

// How LoadedGameConfigurations reads the documents that it doesn't know itself.
struct DocumentOfFeature {
    std::string key;
    std::function<void(const std::string& text)> read;
    // What the record makes of the text, without keeping it.
    std::function<engine::Value(const std::string& text)> understand;

    static std::vector<DocumentOfFeature>& All();
};

// A configuration document that belongs to one feature, which names it beside its record:
//
//     inline OwnDocument<StreetSaleConfigData> streetSaleConfig("STREET_SALE_CONFIG");
//
// It is read with all others; none before that.
template <class T>
class OwnDocument {
public:
    explicit OwnDocument(std::string key) : forget([this] { record = {}; }) {
        DocumentOfFeature::All().push_back(
            {std::move(key), [this](const std::string& text) { record = ConfigRecord(engine::FromJson<T>(text)); },
             [](const std::string& text) { return engine::ToValue(engine::FromJson<T>(text)); }});
    }
    OwnDocument(const OwnDocument&) = delete;

    explicit operator bool() const { return static_cast<bool>(record); }
    const T* operator->() const { return record.operator->(); }
    const T& operator*() const { return *record; }

private:
    ConfigRecord<T> record;
    engine::AtForgetting forget;
};

}  // namespace brisklane
