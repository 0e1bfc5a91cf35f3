#include "fight/hands/InputReferences.h"

#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"

const EnumTable& NamesOf(InputType)
{
    static const EnumTable names{{"HorizontalAxis", 0}, {"VerticalAxis", 1}, {"Button", 2}};
    return names;
}

void InputReferences::Describe(Fields& f)
{
    MEMBERS(f, inputType, inputButtonName, engineRelatedButton, joystickAxisName, heldDown, bufferIndex);
}
