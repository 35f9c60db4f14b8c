#pragma once

#include <string>

namespace engine {

struct Markup;

// The element of a content file that is being read. Warnings can name its position, even if the code that logs them
// only has a text.
class ParseLocation {
public:
    explicit ParseLocation(const Markup& at) : outer(current) { current = &at; }
    ~ParseLocation() { current = outer; }
    ParseLocation(const ParseLocation&) = delete;
    ParseLocation& operator=(const ParseLocation&) = delete;

    // Returns a position such as "templates/Popup.xml:12: ", or an empty string if no file is being read.
    static std::string Text();

private:
    const Markup* outer;
    inline static const Markup* current = nullptr;
};

}  // namespace engine
