#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Exception.h"

namespace engine {

// An element of a scene, template or other content file, with the place where it stands for messages.
struct Markup {
    std::string name;
    std::vector<std::pair<std::string, std::string>> attributes;
    std::vector<Markup> children;
    std::shared_ptr<const std::string> file;
    int line = 0;

    // None when missing.
    const std::string* Find(std::string_view attribute) const;
};

// "templates/Popup.xml:12: …"
class MarkupError : public Exception {
public:
    MarkupError(const Markup& at, const std::string& message);
};

// Reads a content file. Missing: none. Not well-formed: a MarkupError.
std::shared_ptr<const Markup> ReadMarkup(const std::string& path);
Markup ParseMarkup(std::string_view text, const std::string& file);

// "did you mean …" of the names that would have been right.
std::string Suggest(std::string_view wrong, const std::vector<std::string_view>& right);

}  // namespace engine
