#pragma once

#include <string>

namespace engine {

struct Markup;

// The element of a content file that is being read. Warnings can name its position, even if the code that logs them
// only has a text.
class ReadingPlace {
public:
    explicit ReadingPlace(const Markup& at) : outer(current) { current = &at; }
    ~ReadingPlace() { current = outer; }
    ReadingPlace(const ReadingPlace&) = delete;
    ReadingPlace& operator=(const ReadingPlace&) = delete;

    // Returns a position such as "templates/Popup.xml:12: ", or an empty string if no file is being read.
    static std::string Text();

private:
    const Markup* outer;
    inline static const Markup* current = nullptr;
};

}  // namespace engine
