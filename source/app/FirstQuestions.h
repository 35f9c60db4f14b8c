#pragma once

namespace brisklane {

// Makes the profile of a new player who has answered what the game asks before it begins: the age, the terms, and yes
// to the use of data; and who has had the lessons on the home screens. A data folder that has a profile keeps it.
void AnswerFirstQuestions(int age);

}  // namespace brisklane
