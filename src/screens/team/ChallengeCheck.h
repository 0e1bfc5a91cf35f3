// Challenges ask for certain wrestlers in an event: the player is told before the fight whether the team has them.
#pragma once

#include "ui/framework/popups/PopupButtonClick.h"

#include <string>
#include <vector>

class CharacterDetails;
enum class eDifficulty : int;

namespace ChallengeCheck {

/// Tells the player whether the team suits the challenge of this difficulty; the centre and the right button mean to go
/// on. False if there is no challenge, in which case the callback isn't called.
bool TellOfTeam(const std::string& eventTag, eDifficulty difficulty, const std::vector<CharacterDetails*>& team,
                PopupManagerButtonDelegate callback);
/// Asks whether to go on if a member of the team suits the challenge, but none of the fighters. False if there is
/// nothing to ask.
bool AskForFighters(const std::string& eventTag, eDifficulty difficulty, std::vector<CharacterDetails*> team,
                    const std::vector<CharacterDetails*>& fighters, PopupManagerButtonDelegate callback);

}
