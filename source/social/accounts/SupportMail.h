#pragma once

namespace brisklane {

// Opens a new mail to player support that describes the player, the device and the game's version.
void WriteToSupport();

// Opens a new mail without any data about the player, to player support or to all of the publisher's addresses.
enum class Recipients { One, All };
void WritePlainMail(Recipients recipients);

}  // namespace brisklane
