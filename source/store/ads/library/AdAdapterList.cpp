#include "store/ads/library/AdAdapterList.h"

#include "engine/core/Content.h"
#include "engine/core/Json.h"

namespace brisklane {

using namespace engine;

AdAdapterList::AdAdapterList() {
    const Value list = ParseJson(Content::Text("AdSystem/AdAdapterList").value());
    for (const Value& id : *list.As<Value::Map>()->Find("Adapters")->As<Value::List>())
        Adapters.push_back({*id.As<std::string>()});
}

}  // namespace brisklane
