// Checks before a fight whether the team suits the event's challenge, and tells the player. Challenges ask for certain
// wrestlers; only some events have one.
#pragma once

#include "ui/framework/popups/PopupButtonClick.h"

#include <string>
#include <vector>

class CharacterDetails;
enum class eDifficulty : int;

namespace ChallengeCheck {

/// Tells the player whether the team suits the challenge of this difficulty. The callback gets the button that was
/// pressed: the centre or the right one to go on. If there is no challenge, returns false and doesn't call the
/// callback.
bool TellOfTeam(const std::string& eventTag, eDifficulty difficulty, const std::vector<CharacterDetails*>& team,
                PopupManagerButtonDelegate callback);
/// If a member of the team suits the challenge, but none of the chosen fighters does, asks whether to go on. False if
/// there is nothing to ask.
bool AskForFighters(const std::string& eventTag, eDifficulty difficulty, std::vector<CharacterDetails*> team,
                    const std::vector<CharacterDetails*>& fighters, PopupManagerButtonDelegate callback);

}
