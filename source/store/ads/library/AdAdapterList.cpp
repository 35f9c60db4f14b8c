/*
 * Fills the list of ad networks from a JSON content file, keeping the file's order because the
 * first entry has a special meaning.
 */
#include "store/ads/library/AdAdapterList.h"

#include "engine/core/Content.h"
#include "engine/core/Records.h"
#include "game/config/DocumentErrors.h"

namespace brisklane {

using namespace engine;

namespace {

struct AdapterDocument {
    std::vector<std::string> Adapters;
};
BOOST_DESCRIBE_STRUCT(AdapterDocument, (), (Adapters))

const FileCheck check("AdSystem/AdAdapterList.json",
                      [](const std::string& text) { return ToValue(FromJson<AdapterDocument>(text)); });

}  // namespace

AdAdapterList::AdAdapterList() {
    // A missing file is treated as an empty JSON object.
    const auto document = FromJson<AdapterDocument>(Content::Text("AdSystem/AdAdapterList").value_or("{}"));
    for (const std::string& id : document.Adapters) Adapters.push_back({id});
}

}  // namespace brisklane
