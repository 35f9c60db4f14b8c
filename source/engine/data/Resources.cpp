/*
 * Returns the first shipped file that exists for a path, trying .json, then .txt, then .xml.
 */
#include "engine/data/Resources.h"

#include "engine/core/Content.h"

namespace engine {

std::optional<std::string> Resources::Text(std::string_view path) {
    for (const char* extension : {".json", ".txt", ".xml"})
        if (auto text = Content::Read(std::string(path) + extension)) return text;
    return std::nullopt;
}

}  // namespace engine
