#pragma once

namespace brisklane {

// Opens web pages and emails in the desktop's own programs from now on.
void UseDesktopPrograms();

}  // namespace brisklane
