// Says which special a player should begin now. All hints of a fight ask here, so that none contradicts another.
#pragma once

#include "fight/kinds/eButton.h"

class ControlsScript;

struct SpecialAdvice
{
    enum class What
    {
        Begin, // begin `special`, which the opponent can't reverse
        Wait,  // the opponent has the energy to reverse every special that the fighter could begin; `special`, the
               // smallest of them, costs the fighter least and makes the opponent spend that energy
        Gather // the energy isn't enough for any special
    };

    What what = What::Gather;
    eButton special = eButton::MAX;

    static SpecialAdvice AdviceFor(const ControlsScript& fighter);
    /// Considers only specials that can end the match once the opponent is worn: holds if holds decide it, otherwise
    /// those that lead to a pin.
    static SpecialAdvice ToEndMatch(const ControlsScript& fighter);
};
