/*
 * Hands the six members that make up an input to Fields.
 */
#include "fight/hands/InputReferences.h"

#include "engine/base/Fields.h"

void InputReferences::Describe(Fields& f)
{
    MEMBERS(f, inputType, inputButtonName, engineRelatedButton, joystickAxisName, heldDown, bufferIndex);
}
