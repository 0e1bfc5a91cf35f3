// Some events have challenges, which ask for certain wrestlers. Before the fight, the player is told whether the team
// has them.
#pragma once

#include "ui/framework/popups/PopupButtonClick.h"

#include <string>
#include <vector>

class CharacterDetails;
enum class eDifficulty : int;

namespace ChallengeCheck {

/// Tells the player whether the team suits the challenge of this difficulty. The callback gets the button: the centre
/// and the right one mean that the player goes on. False if there is no challenge; the callback isn't called then.
bool TellOfTeam(const std::string& eventTag, eDifficulty difficulty, const std::vector<CharacterDetails*>& team,
                PopupManagerButtonDelegate callback);
/// If a member of the team suits the challenge, but none of the chosen fighters does, asks whether to go on. False if
/// there is nothing to ask.
bool AskForFighters(const std::string& eventTag, eDifficulty difficulty, std::vector<CharacterDetails*> team,
                    const std::vector<CharacterDetails*>& fighters, PopupManagerButtonDelegate callback);

}
