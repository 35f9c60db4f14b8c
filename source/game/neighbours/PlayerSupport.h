#pragma once

#include "engine/core/Neighbour.h"

namespace brisklane {

// Where players find answers, and the maker's people.
class PlayerSupport : public engine::Neighbour<PlayerSupport> {
public:
    virtual void ShowHelp() {}
};

}  // namespace brisklane
