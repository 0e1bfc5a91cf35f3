// Checks before a fight whether the team suits the event's challenge, and tells the player. Challenges ask for certain
// wrestlers; only some events have one.
#pragma once

#include "ui/framework/popups/PopupButtonClick.h"

#include <string>
#include <vector>

class CharacterDetails;
enum class eDifficulty : int;

namespace ChallengeCheck {

/// Tells the player whether the team suits the challenge of this difficulty. The callback gets the button that the
/// player presses. If the team suits, there is only the centre button. If not, the right one begins the fight anyway,
/// and the left one leads back to the team. If there is no challenge, returns false and doesn't call the callback.
bool ShowWhetherTeamSuits(const std::string& eventTag, eDifficulty difficulty,
                          const std::vector<CharacterDetails*>& team, PopupManagerButtonDelegate callback);
/// If a member of the team suits the challenge, but none of the chosen fighters does, asks whether to go on. False if
/// there is nothing to ask.
bool AskForFighters(const std::string& eventTag, eDifficulty difficulty, std::vector<CharacterDetails*> team,
                    const std::vector<CharacterDetails*>& fighters, PopupManagerButtonDelegate callback);

}
