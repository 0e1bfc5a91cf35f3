// How a fighter turns his opponent's special round: which of his special buttons can, and what one of them does.
#pragma once

#include "fight/kinds/eButton.h"

#include <vector>

class ControlsScript;

namespace Reversals {

/// While an ability of his stuns the other one, nothing can be turned round.
bool AreForbiddenBy(const ControlsScript& attacker);
/// The buttons that turn the opponent's special round; none outside the window that it opens, nor after an answer.
std::vector<eButton> Offered(const ControlsScript& fighter);
/// In a step. False where the button isn't on offer.
bool Answer(ControlsScript& fighter, eButton button);

}
