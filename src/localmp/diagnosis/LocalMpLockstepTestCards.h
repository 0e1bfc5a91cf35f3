// For testers: a file among the logs that contains "card=" and a card's name deals that special to both fighters of a
// lockstep match. Both devices need the file.
#pragma once

class Deck;
class Heap;

namespace LocalMpLockstepTestCards {

inline constexpr const char* SwitchFileName = "localmp-lockstep-testcard.on";

void Apply(Heap& heap, Deck& deck);

}
