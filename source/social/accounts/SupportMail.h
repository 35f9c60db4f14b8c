#pragma once

namespace brisklane {

// Begins a mail to the maker's support, with what the people there need to know.
void WriteToSupport();

// The same with nothing of the player in it, to the support or to every desk of the maker.
enum class Recipients { One, All };
void WritePlainMail(Recipients recipients);

}  // namespace brisklane
