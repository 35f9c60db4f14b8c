#pragma once

#include "app/Options.h"

namespace brisklane {

// Runs the maker's services without a game, until the process is asked to end.
void RunServicesAlone(const Options& options);
// Gives them new game data, whether they run or not.
void Publish(const Options& options);

}  // namespace brisklane
