#pragma once

#include "game/config/ConfigRecord.h"

namespace kit {

// The game never changes a document that it has read. A test may, before the game looks.
template <class T>
T& Edit(const brisklane::ConfigRecord<T>& document) {
    return const_cast<T&>(*document);
}

}  // namespace kit
