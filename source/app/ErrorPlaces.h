#pragma once

#include <string>

namespace brisklane {

// Finds the files behind errors that a running game logs. Most of them only name an object or a popup.
class ErrorPlaces {
public:
    // Call this before the game starts. From then on, remembers where each object is described.
    static void Record();

    // Adds the file and line of the object that the message names last, or else of the popup that it names. If there is
    // neither, adds the name of the popup that is open. If the code needs a reference that was never set, also names
    // the component that lacks it.
    static std::string Locate(const std::string& message, std::string popup);
};

}  // namespace brisklane
