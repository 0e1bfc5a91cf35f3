// Partners who come into the ring for the length of one move, to do it together with their team mate. Who is there is
// seen by who stands there, so that a fight that is put back needs nothing more.
#pragma once

#include <string>

class Card;
class ControlsScript;
class TagTeam;

namespace TagAnimController {

/// Everybody learns what the cards of his team mates want of him.
void Initialize(const TagTeam& team);
/// The partner whom the card asks for: anybody, one of those for whom it was made, or the one who is about to come in.
void StartTandemAction(const Card& card, const ControlsScript& fighter);
/// The one who would fight better now, whatever is on the cards; nobody where none would.
void StartTandemAction(const std::string& clip, const ControlsScript& fighter);
/// The one who is about to come in does so, and takes the fighter's place at the end of his clip.
void ComeIn(const ControlsScript& fighter);
/// The helping partner goes out again.
void StopTandemAction(const ControlsScript& fighter);

/// The helping partner's place in the fighter's team; -1: nobody helps.
int TandemMateIndex(const ControlsScript& fighter);
/// The fighter's partner; himself, where he is alone.
const ControlsScript& PartnerOf(const ControlsScript& fighter);
/// One step of the fight.
void Step(const ControlsScript& fighter);

}
