// For testers: a file among the logs, with "card=" and a card's name in it, deals that special to both fighters of a
// match in lockstep. Both devices need it.
#pragma once

class Deck;
class Heap;

namespace LocalMpLockstepTestCards {

inline constexpr const char* SwitchFileName = "localmp-lockstep-testcard.on";

void Apply(Heap& heap, Deck& deck);

}
