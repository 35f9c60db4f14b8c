// What an answer tells besides its content.
#pragma once

#include <optional>

namespace engine {

struct HttpResponse;

// A page for people, whatever its status: of a gateway whose servers are gone, a filter, the sign-in to a public
// network. Nobody whom a game asks for data writes one.
bool IsPage(const HttpResponse& answer);

// JSON without its end, or no text at all: what was answered is not known.
bool IsCut(const HttpResponse& answer);

// For how many seconds the server wants to be left alone; none when it doesn't say.
std::optional<double> RetryAfter(const HttpResponse& answer);

}  // namespace engine
