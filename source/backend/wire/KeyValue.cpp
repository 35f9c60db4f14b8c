/*
 * Looks up metadata by a linear search, and sets up the JSON conversion of its entries.
 */
#include "backend/wire/KeyValue.h"

#include <algorithm>

#include "engine/core/Records.h"

namespace brisklane {

// The result points into `metadata`, so it must not be used after that vector has changed or gone.
const std::string* FindMetaData(const std::vector<KeyValue>& metadata, std::string_view key) {
    const auto entry = std::ranges::find(metadata, key, &KeyValue::key);
    return entry == metadata.end() ? nullptr : &entry->value;
}

}  // namespace brisklane

RECORD_JSON(brisklane::KeyValue)
