#pragma once

#include <string>

namespace engine {

struct Markup;

// The element of a content file that is being read, for log lines of those who only see its text.
class ReadingPlace {
public:
    explicit ReadingPlace(const Markup& at) : outer(current) { current = &at; }
    ~ReadingPlace() { current = outer; }
    ReadingPlace(const ReadingPlace&) = delete;
    ReadingPlace& operator=(const ReadingPlace&) = delete;

    // "templates/Popup.xml:12: "; empty while nothing is read.
    static std::string Text();

private:
    const Markup* outer;
    inline static const Markup* current = nullptr;
};

}  // namespace engine
