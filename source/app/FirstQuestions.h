#pragma once

#include "game/profile/DataContainer.h"

namespace brisklane {

// Makes the profile of a new player who has answered what the game asks before it begins: the age, the terms, and yes
// to the use of data; and who has had the lessons on the home screens. `more` is added or takes the place of that. A
// data folder that has a profile keeps it: then the answer is no.
bool AnswerFirstQuestions(int age, const std::vector<DataItem>& more = {});

}  // namespace brisklane
