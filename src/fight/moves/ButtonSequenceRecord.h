// A press that a fighter remembers: moves may want several, one after the other.
#pragma once

#include "fight/kinds/ButtonPress.h"

class Fields;

struct ButtonSequenceRecord
{
    ButtonPress buttonPress = ButtonPress::NONE;
    float chargeTime = 0.0f; // seconds that it was held; 0: a plain press

    void Describe(Fields& f);
};
