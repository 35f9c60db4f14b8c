#pragma once

namespace brisklane {

// Begins a mail to the maker's support, with what the people there need to know.
void WriteToSupport();

}  // namespace brisklane
