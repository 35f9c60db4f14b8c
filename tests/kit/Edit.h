#pragma once

#include "game/config/ConfigRecord.h"

namespace kit {

// Lets a test change a loaded document, which the game never does. Call it before the game uses the document.
template <class T>
T& Edit(const brisklane::ConfigRecord<T>& document) {
    return const_cast<T&>(*document);
}

}  // namespace kit
