// Which of a fighter's moves lies on which button.
#pragma once

#include "engine/base/Heap.h"
#include "fight/input/eButton.h"

#include <string>

// At rest: no move lies anywhere.
class MoveMapBase : public HeapObject
{
public:
    /// The input that presses the button's move, such as "P1Button5"; empty when it has none.
    virtual std::string GetButtonKey(eButton button, bool saveCard, int playerNumber) { return {}; }
};
