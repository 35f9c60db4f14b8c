#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Exception.h"
#include "engine/core/Suggest.h"

namespace engine {

// An element of a scene, template or other content file. It knows its position, for error messages.
struct Markup {
    std::string name;
    std::vector<std::pair<std::string, std::string>> attributes;
    std::vector<Markup> children;
    std::shared_ptr<const std::string> file;
    int line = 0;

    const std::string* Find(std::string_view attribute) const;
};

// The message starts with the position, such as "templates/Popup.xml:12: ".
class MarkupError : public Exception {
public:
    MarkupError(const Markup& at, const std::string& message);
};

// Reads a content file. Returns `nullptr` if it is missing. Throws MarkupError if it is not well-formed.
std::shared_ptr<const Markup> ReadMarkup(const std::string& path);
Markup ParseMarkup(std::string_view text, const std::string& file);

}  // namespace engine
