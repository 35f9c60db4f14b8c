#pragma once

#include "game/profile/DataContainer.h"

namespace brisklane {

// Creates the profile of a new player who has chosen an age, accepted the terms and the use of data, and finished all
// tutorials of the home screens but the last. Values in `more` are added, or replace these. Returns false and changes
// nothing if the data folder already has a profile.
bool CreateNewProfile(int age, const std::vector<DataItem>& more = {});

}  // namespace brisklane
