// Partners who come into the ring for one move, together with their team mate. Which partners are there follows from
// the figures in the ring, so a rewind needs no additional state.
#pragma once

#include <string>

class Card;
class ControlsScript;
class TagTeam;

namespace TagAnimController {

/// Loads the clips that the members need for the cards of their team mates.
void Initialize(const TagTeam& team);
/// Brings in a partner for the card. The card decides who can help: any partner, only those for whom the card was made,
/// or the one who is about to come in.
void StartTandemAction(const Card& card, const ControlsScript& fighter);
/// Brings in the partner who would fight better now, regardless of the cards; does nothing if there is none.
void StartTandemAction(const std::string& clip, const ControlsScript& fighter);
/// Brings in the chosen partner, who takes the fighter's place at the end of the clip.
void ComeIn(const ControlsScript& fighter);
/// Makes the helping partner leave the ring.
void StopTandemAction(const ControlsScript& fighter);

/// The index in the fighter's team of the partner who is in the ring to help the fighter with a move; -1: there is
/// none.
int TandemMateIndex(const ControlsScript& fighter);
/// The fighter's helping partner; the fighter, if nobody helps.
const ControlsScript& PartnerOf(const ControlsScript& fighter);
/// Moves the helping partner's clip on by one step of the fight.
void Step(const ControlsScript& fighter);

}
