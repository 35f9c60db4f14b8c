/*
 * Throws a JSON error as a `ParseException`, without what the parser quotes from the text.
 */
#include "backend/identity/AuthJson.h"

namespace brisklane {

void ThrowParseException(const JsonError& error) {
    std::string message = error.what();
    for (const char* quotation : {"; last read", ", not "})
        message.erase(std::min(message.find(quotation), message.size()));
    throw ParseException(message);
}

}  // namespace brisklane
