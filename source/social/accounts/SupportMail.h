#pragma once

namespace brisklane {

// True if player support has an address.
bool CanWriteToSupport();
// Opens a new mail to player support that describes the player, the device and the game's version.
void WriteToSupport();

enum class Recipients { One, All };
// Opens a new mail without any data about the player, to player support or to all of the publisher's addresses.
void WritePlainMail(Recipients recipients);

}  // namespace brisklane
