// How a fighter reverses the opponent's special: which special buttons can do it, and their effect.
#pragma once

#include "engine/base/Heap.h"
#include "fight/kinds/eButton.h"

#include <vector>

class Card;
class ControlsScript;

namespace Reversals {

/// Whether an ability of the attacker, which stuns the opponent, prevents reversals.
bool AreForbiddenBy(const ControlsScript& attacker);
enum class Obstacle
{
    None,
    NoWindow, // no special can be reversed now
    Stun,     // an ability of the attacker prevents reversals
    Energy,   // the energy isn't enough
    NoSpecial // none of the fighter's specials can reverse the opponent's, or an ability forbids those that can
};
struct Chance
{
    Obstacle obstacle = Obstacle::None;
    std::vector<eButton> buttons; // the buttons that reverse the opponent's special
};
/// Whether and how the fighter can reverse the opponent's special now.
Chance ChanceOf(const ControlsScript& fighter);
/// Whether the fighter could reverse this special if the opponent began it now.
bool CouldReverse(const ControlsScript& fighter, const Ptr<Card>& special);
/// The buttons that reverse the opponent's special. Empty outside the time window for it, and once the special has been
/// reversed.
std::vector<eButton> Offered(const ControlsScript& fighter);
/// Called in a step. Reverses the special with that button; false if the button can't do it.
bool Answer(ControlsScript& fighter, eButton button);

}
