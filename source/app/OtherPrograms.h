#pragma once

namespace brisklane {

// From now on the desktop's browser and mail program open what a phone's would.
void UseOtherPrograms();

}  // namespace brisklane
