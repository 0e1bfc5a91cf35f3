// What a button does in the step in which it is pressed, whoever pressed it: a person, the computer or an ability.
#pragma once

#include "fight/kinds/eButton.h"

class AbilityBase;
class ControlsScript;
enum class eMyButton : int;

namespace Presses {

/// A special goes its way, whatever its fighter presses.
bool IsBusy(const ControlsScript& fighter);
bool CanPay(const ControlsScript& fighter, eButton button);
/// The opponent's ability that keeps him from that special; null without one.
AbilityBase* ForbiddenBy(const ControlsScript& fighter, eButton special);
/// Turns the opponent's special round where it can, and otherwise plays what lies on the button.
void Press(int player, eButton button);
/// The card on it, or any of its cards, is asked for and played as soon as the fighter can. False where there is none,
/// it is forbidden, or he can't pay for it and has to. The player at another device says which card he saw on it.
bool Play(int player, eButton button, bool mustPay = true, eMyButton seen = {});

}
