// A press that is remembered, since some moves need several presses in a row.
#pragma once

#include "fight/kinds/ButtonPress.h"

class Fields;

struct ButtonSequenceRecord
{
    ButtonPress buttonPress = ButtonPress::NONE;
    float chargeTime = 0.0f; // seconds for which the button was held; 0: a plain press

    void Describe(Fields& f);
};
