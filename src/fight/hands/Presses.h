// The effect of a button in the step in which it is pressed, by a person, the computer or an ability.
#pragma once

#include "fight/kinds/eButton.h"

class AbilityBase;
class ControlsScript;
enum class eMyButton : int;

namespace Presses {

/// Whether the fighter is in a special, during which buttons have no effect.
bool IsBusy(const ControlsScript& fighter);
bool CanPay(const ControlsScript& fighter, eButton button);
/// The opponent's ability that forbids that special; null if there is none.
AbilityBase* ForbiddenBy(const ControlsScript& fighter, eButton special);
/// Reverses the opponent's special if possible, and otherwise plays the button's card.
void ReverseOrPlay(int player, eButton button);
/// Requests a card of this button, which is played as soon as the fighter can. Returns false if the button has no card,
/// if it is forbidden, or if `mustPay` is set and the energy isn't enough. `seen` is the card that the player of
/// another device saw on the button: then exactly this card is requested.
bool Play(int player, eButton button, bool mustPay = true, eMyButton seen = {});

}
