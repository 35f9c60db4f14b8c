// What an answer tells besides its content.
#pragma once

namespace engine {

struct HttpResponse;

// Why an answer says nothing of what was asked, whatever its status; nullptr for a proper one. It may be a page for
// people: of a gateway whose servers are gone, a filter, the sign-in to a public network. Or it is JSON without its
// end, or no text at all.
const char* WhyVoid(const HttpResponse& answer);

}  // namespace engine
