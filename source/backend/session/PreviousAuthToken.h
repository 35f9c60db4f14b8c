#pragma once

#include <string>

namespace brisklane {

// The identity token of the account that the player left for another one, kept until the new account has taken over
// its team. In a file that only its owner can read.
class PreviousAuthToken {
public:
    static std::string Get();  // "" when there is none
    static void Set(const std::string& token);
    static void Delete();
};

}  // namespace brisklane
