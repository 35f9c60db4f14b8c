#pragma once

#include "app/Options.h"

namespace brisklane {

// Runs a game server without a game, until the process is asked to end.
void RunGameServer(const Options& options);
// Sends a command to the game server that is running with this data folder, and prints the reply.
void ControlGameServer(const Options& options);
// Publishes or withdraws game data, whether the game server is running or not. Throws a list of errors and changes
// nothing if the game couldn't use the new data.
void Publish(const Options& options);

}  // namespace brisklane
