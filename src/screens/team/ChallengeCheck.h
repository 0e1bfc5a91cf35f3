// Challenges ask for certain wrestlers in an event: the player hears whether his would do before he sets out.
#pragma once

#include "ui/framework/popups/PopupButtonClick.h"

#include <string>
#include <vector>

class CharacterDetails;
enum class eDifficulty : int;

namespace ChallengeCheck {

/// False where no challenge waits there, and nobody answers. To go on is the center or the right button.
bool TellOfTeam(const std::string& eventTag, eDifficulty difficulty, const std::vector<CharacterDetails*>& team,
                PopupManagerButtonDelegate callback);
/// Somebody of the team would do, but none of those who fight. False where there is nothing to be asked.
bool AskForFighters(const std::string& eventTag, eDifficulty difficulty, std::vector<CharacterDetails*> team,
                    const std::vector<CharacterDetails*>& fighters, PopupManagerButtonDelegate callback);

}
