/*
 * Shortens the message of a JSON error to the part before any quoted text.
 */
#include "backend/identity/AuthErrors.h"

#include <algorithm>

namespace brisklane {
namespace {

std::string WithoutQuotation(std::string message) {
    // `erase` throws for `npos`, so a missing mark becomes the message's end.
    for (const char* quotation : {"; last read", ", not "})
        message.erase(std::min(message.find(quotation), message.size()));
    return message;
}

}  // namespace

ParseException::ParseException(const JsonError& error) : AuthException(WithoutQuotation(error.what())) {}

}  // namespace brisklane
